/*
 * Drives the application with simulated key presses and expects the keyboard to be enough to reach
 * things, choose them and leave again. Next() presses Tab and reports where the focus went; GoTo()
 * repeats that until a predicate accepts the control, Enter() adds Return, and ReachAll() walks
 * until the focus repeats. The predicates know a control by its words, its command, its type or
 * its parent. The tests log in first, because the pages they want come after that dialog, and they
 * share the window and the stage of the base fixture.
 */
#include "ActivityTest.h"
#include "controls/KeyNavigation.h"
#include "controls/KeyboardKey.h"
#include "controls/TextBox.h"
#include "framework/Text.h"
#include "lumbrey/CoinHolder.h"
#include "lumbrey/LuCoin.h"
#include "lumbrey/LuPreferences.h"
#include "lumbrey/NextButton.h"
#include "lumbrey/VendingGenerator.h"
#include "suite/Screens.h"

namespace Kopari {

namespace {

/// Somebody has a keyboard and nothing else.
class KeysAloneTest : public ActivityTest {
public:
    using Wanted = std::function<bool(const NativeControl&)>;

    KopWindow::Activities Activities() const override { return AllActivities(); }

    /// A control that is spoken or reads so.
    static Wanted Named(const QString& name) {
        // The name is captured by copy, because the predicate is called after Named() has
        // returned.
        return [name](const NativeControl& control) {
            const auto* button = dynamic_cast<const Button*>(&control);
            const Ref<Text> label = control.CaptionText();
            // One match is enough: the spoken words of a button, or the caption of any control. A
            // control that isn't a button can only match by its caption.
            return (button && Words(button->ScanSpeakSounds()) == name) || (label && label->ToString() == name);
        };
    }
    static Wanted Doing(const CommandInfo& command) {
        return [command](const NativeControl& control) {
            const auto* button = dynamic_cast<const Button*>(&control);
            return button && button->Command() == command;
        };
    }

    /// Presses Tab. The control that has the focus then must show it; null when there is none.
    Ref<NativeControl> Next() {
        // The picture has to be taken before the key goes down, as it is what the new focus is
        // compared with.
        const QImage before = stage->Picture();
        const Ref<NativeControl> last = NativeControl::FocusControl();
        stage->Press(Engine::KeyTab);
        const Ref<NativeControl> focused = NativeControl::FocusControl();
        // A focus that doesn't hear keys counts as none, which ends the walk in ReachAll() and
        // fails GoTo().
        if (!focused || !focused->HearsKeys())
            return nullptr;
        // The bounds are widened by 6, so that a mark drawn just outside the control is compared,
        // too.
        const QRect place = focused->ActualBounds().InflateRect(6).Native().toAlignedRect();
        // A page with a single control keeps the focus where it is, and then the picture needn't
        // change.
        EXPECT_TRUE(focused == last || before.copy(place) != stage->Picture().copy(place)) << "the focus can't be seen";
        return focused;
    }
    // Tab is pressed before the first look, so a control that has the focus already is only
    // accepted when the focus comes to it again.
    void GoTo(const QString& what, const Wanted& wanted) {
        constexpr int Most = 40;
        for (int i = 0; i < Most; ++i) {
            const Ref<NativeControl> focused = Next();
            ASSERT_TRUE(focused) << "Tab finds nothing on the way to " << qPrintable(what);
            if (wanted(*focused))
                return;
        }
        FAIL() << "Tab never gets to " << qPrintable(what);
    }
    /// Tab comes by everything that can be pressed.
    void ReachAll() {
        std::vector<Ref<NativeControl>> reached;
        // The search covers all controls reached so far, not just the first. A, B, C, B ends the
        // walk as surely as A, B, C, A.
        for (Ref<NativeControl> control = Next(); control && !std::ranges::count(reached, control); control = Next())
            reached.push_back(control);
        // Buttons that don't want clicks and the keys of the keyboard on the screen are excused.
        for (const Ref<Button>& button : Buttons())
            EXPECT_TRUE(!button->WantsClicks() || button.As<KeyboardKey>() || std::ranges::count(reached, button))
                << qPrintable(Words(button->ScanSpeakSounds()));
    }
    void Press(int key) {
        stage->Press(key);
        stage->Run(1s);
    }
    void Enter(const QString& what, const Wanted& wanted) {
        GoTo(what, wanted);
        Press(Engine::KeyReturn);
    }
    void Enter(const QString& name) { Enter(name, Named(name)); }
    QString Top() const { return window->TopView()->Name(); }
};

}

TEST_F(KeysAloneTest, FromTheLogInDialogThroughAllMenusAndBack) {
    Enter("OK");
    ASSERT_TRUE(window->User());
    for (const char* activity : {"Lumbrey", "Velloro", "Tezzaro"}) {
        // Kept to prove that Return has really opened another page.
        const Ref<View> front = window->Page();
        Enter(activity);
        ASSERT_NE(window->Page(), front) << activity;
        Enter("about", Doing(Window::Command::About()));
        EXPECT_EQ(Top(), "KopAbout");
        // Two Escapes are needed: one closes the dialog and uncovers the page, the next leaves the
        // page for the menu.
        Press(Engine::KeyEscape);
        EXPECT_EQ(window->TopView(), window->Page()) << activity;
        Press(Engine::KeyEscape);
        EXPECT_EQ(Top(), "KopIntro") << activity;
    }
    Enter("log out", Doing(Window::Command::LogoutRequest()));
    EXPECT_EQ(Top(), "Login");
}

TEST_F(KeysAloneTest, ThroughTheSettings) {
    Enter("OK");
    Enter("settings", Doing(Window::Command::UserManagement()));
    Enter("Settings");
    ASSERT_EQ(Top(), "UserSettings");
    for (const char* page : {"LU", "VL", "TZ", "System"}) {
        SCOPED_TRACE(page);
        Enter(page);
        ReachAll();
    }
    // The focus must be in the text box before anything is typed. The pointer turns into the bool
    // that the predicate returns.
    GoTo("the password", [](const NativeControl& control) { return dynamic_cast<const TextBox*>(&control); });
    stage->Type("abc");
    Enter("OK");
    EXPECT_EQ(Top(), "OptionsDialog");
    EXPECT_TRUE(window->UserManager()->HasPassword("Ann"));
    Press(Engine::KeyEscape);
    EXPECT_NE(Top(), "OptionsDialog");
}

TEST_F(KeysAloneTest, AQuestionIsAnsweredAndThePageGoesOn) {
    Enter("OK");
    Enter("Velloro");
    Enter("quiz");
    // Comparing with this view later tells whether the same quiz goes on, not just one that looks
    // like it.
    const Ref<View> quiz = window->Page();
    Enter("Exit");
    ASSERT_EQ(Top(), "MessageBox");
    Enter("Cancel");
    ASSERT_EQ(window->TopView(), quiz);
    EXPECT_TRUE(Named("Exit")(*NativeControl::VisibleFocus())) << "the focus is where it was";
    // This relies on the focus being on Exit again: Return asks once more, and Escape declines
    // like Cancel.
    Press(Engine::KeyReturn);
    Press(Engine::KeyEscape);
    ASSERT_EQ(window->TopView(), quiz);
    Press(Engine::KeyEscape);
    Enter("OK");
    EXPECT_NE(window->Page(), quiz);
}

/// It touches the next key, too.
TEST_F(KeysAloneTest, ATremblingFingerLeavesAQuestionOpen) {
    Enter("OK");
    Enter("Velloro");
    Enter("quiz");
    const Ref<View> quiz = window->Page();
    // The first pair spells out its type so that the element type of the list can be deduced; the
    // others are converted to it.
    for (const auto& [key, next] :
         {std::pair(int(Engine::KeyReturn), int('\'')), {int(Engine::KeySpace), int('b')}, {Engine::KeyEscape, '1'}})
        for (const TimeSpan pause : {40ms, 160ms}) {
            GoTo("Exit", Named("Exit"));
            // Each tap presses the neighbour while the first key is still down. The pauses add up
            // to 200 or 800 ms, so later taps fall on a question that has just opened.
            for (int tap = 0; tap < 5; ++tap) {
                stage->KeyDown(key);
                stage->Press(next);
                stage->KeyUp(key);
                stage->Run(pause);
            }
            stage->Run(1s);
            EXPECT_EQ(Top(), "MessageBox") << key;
            // After a second of rest, a single deliberate Escape must close the question again.
            Press(Engine::KeyEscape);
            ASSERT_EQ(window->TopView(), quiz) << key;
        }
}

TEST_F(KeysAloneTest, AThingIsChosenAndPaidQuickly) {
    Enter("OK");
    Enter("Velloro");
    Enter("shop");
    const Ref<View> shop = window->Page();
    stage->Press('1');
    stage->Run(100ms);
    stage->Press(Engine::KeyF1 + 11);
    stage->Run(3s);
    // Either another page or a dialog on top of the shop will do.
    EXPECT_TRUE(window->TopView() != shop);
}

TEST_F(KeysAloneTest, CoinsAreSorted) {
    Enter("OK");
    // The queued command goes straight to the page instead of through the menus.
    window->QueueCommand(Lumbrey::Commands::Load(Lumbrey::PageId::Sort));
    stage->Run(15s);
    // What takes the focus is a child of the coin or the machine, so the type is looked for in the
    // parent.
    const Wanted isCoin = [](const NativeControl& control) { return control.Parent().As<Lumbrey::LuCoin>(); };
    const Wanted isMachine = [](const NativeControl& control) { return control.Parent().As<Lumbrey::CoinHolder>(); };
    Enter("a coin", isCoin);
    Enter("a machine", isMachine);
    stage->Run(2s);
    GoTo("the next coin", isCoin);
}

/// A coin that was paid is gone, and Tab goes on beside the place where it lay.
TEST_F(KeysAloneTest, CoinsArePaidOneAfterAnother) {
    Enter("OK");
    Lumbrey::LuActivity::Preferences(*window)->SetVendingActivity(int(Lumbrey::VendingActivity::Simple));
    const auto coins = [this] {
        std::vector<Ref<NativeControl>> found;
        // The order matters: the control after the front one is expected at the next Tab below.
        for (const Ref<NativeControl>& control : KeyNavigation::Controls(*window->Page()))
            if (control->Parent().As<Lumbrey::LuCoin>())
                found.push_back(control);
        return found;
    };
    // Two coins are paid in the rounds below, and each round needs a neighbour for the coin it
    // pays. Four coins leave two for the loop that clears the page.
    do {
        window->QueueCommand(Lumbrey::Commands::Load(Lumbrey::PageId::Vending));
        stage->Run(15s);
    } while (coins().size() < 4);
    for (const TimeSpan pause : {3000ms, 300ms}) {
        const std::vector<Ref<NativeControl>> before = coins();
        // Compares addresses, as coins can look alike. The list holds references, so no new
        // control can take the address of an old one.
        GoTo("the first coin", [&](const NativeControl& control) { return &control == before.front(); });
        stage->Press(Engine::KeyReturn);
        stage->Run(pause);
        EXPECT_EQ(Next(), before[1]);
        stage->Run(3s);
    }
    const Wanted isCoin = [](const NativeControl& control) { return control.Parent().As<Lumbrey::LuCoin>(); };
    // How many coins are left depends on the problem, so the page is asked again after each
    // payment.
    while (!coins().empty()) {
        GoTo("a coin", isCoin);
        Press(Engine::KeyReturn);
        stage->Run(3s);
    }
    Enter("next", [](const NativeControl& control) { return control.Parent().As<Lumbrey::NextButton>(); });
    EXPECT_TRUE(isCoin(*Next())) << "the way out isn't the first thing in the next problem";
}

namespace {

class KeysEverywhereTest : public KeysAloneTest, public testing::WithParamInterface<Screen> {};

}

TEST_P(KeysEverywhereTest, ReachAllAndLeadBack) {
    LogInAsAnn();
    GetParam().open(*window);
    stage->Run(8s);
    const Ref<View> screen = window->TopViewInChildren();
    ReachAll();
    // Must be known before Escape, which may change the top view.
    const bool isFirst = QStringList({"KopIntro", "Login"}).contains(Top());
    Press(Engine::KeyEscape);
    if (Top() == "MessageBox")
        Enter("OK");
    // Two truths are compared: the menu and the login must stay, every other screen must be gone.
    EXPECT_EQ(isFirst, window->TopViewInChildren() == screen);
}

INSTANTIATE_TEST_SUITE_P(ForStudents, KeysEverywhereTest, testing::ValuesIn(StudentScreens()),
                         [](const auto& test) { return test.param.name; });
INSTANTIATE_TEST_SUITE_P(ForTeachers, KeysEverywhereTest, testing::ValuesIn(TeacherScreens()),
                         [](const auto& test) { return test.param.name; });

}
