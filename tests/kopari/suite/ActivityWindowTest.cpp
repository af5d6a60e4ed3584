/*
 * Starts programs that hold a single activity and checks their menus, options, title and about
 * boxes, and what they share with the suite. Open and StartAlone run such a program, while Start
 * from the base class runs the suite. Both work on the same folder, so settings and results
 * written by one are read by the other. Several tests therefore set up Ann with Prepare, do
 * something in the single program, and go back with Start to see what the suite finds.
 */
#include "suite/ActivityWindow.h"

#include "ActivityTest.h"
#include "Screens.h"
#include "lumbrey/Blank.h"
#include "lumbrey/Intro.h"
#include "lumbrey/SplashScreen.h"
#include "users/UserSettings.h"

namespace Kopari {

namespace {

/// Ann's teacher has put single activities on the desktop.
class ActivityWindowTest : public ActivityTest {
public:
    /// In the order of `AllActivities`.
    enum Program { Lumbrey, Velloro, Tezzaro };

    KopWindow::Activities Activities() const override { return AllActivities(); }
    void Open(Program program) {
        // The old window and stage go first; a plain assignment would build the new stage while
        // the old one was still running on the folder. `program` is an index into the activities,
        // so the enum must keep their order.
        window = nullptr;
        stage = nullptr;
        stage = std::make_unique<Stage>(folder.path());
        const KopWindow::Activities all = AllActivities();
        window = stage->Start<ActivityWindow>(all, *all[program]);
    }
    void StartAlone(Program program) {
        Open(program);
        // Waits for the button instead of a fixed time, since Lumbrey shows a title for some
        // seconds before the login.
        ASSERT_TRUE(stage->RunUntil([this] { return stage->Shows("OK"); }));
        stage->Run(1s);
        LogInAsAnn();
        stage->Run(1s);
    }
    /// The keys in Ann's file.
    QStringList StoredSettings() const {
        QStringList keys;
        for (const Ref<Preference>& setting : window->Settings()->Children())
            keys.push_back(setting->Key());
        return keys;
    }
};

}

TEST_F(ActivityWindowTest, OpensOnTheMenu) {
    // Velloro is off in the suite, but its own program must show its menu all the same, and the
    // last check finds the setting unchanged.
    Prepare([](KopPreferences& settings) { settings.Enabled("Velloro")->SetValue(false); });
    const std::pair<const char*, const char*> menus[] = {
        {"Sort", "About"}, {"shop", "About Velloro"}, {"quiz", "About Tezzaro"}};
    for (int i = 0; i < 3; ++i) {
        const auto& [game, about] = menus[i];
        SCOPED_TRACE(game);
        StartAlone(Program(i));
        stage->Save(QString("alone-%1.png").arg(i));
        EXPECT_TRUE(Find(game));
        EXPECT_FALSE(Find("exit"));
        EXPECT_FALSE(Find("Exit"));
        window->OnAbout();
        stage->Run(1s);
        EXPECT_TRUE(stage->Texts().join('|').contains(about));
        EXPECT_EQ(stage->ErrorLog(), "");
    }
    Start();
    EXPECT_FALSE(window->Settings()->Enabled("Velloro")->Value()) << "nothing changes for the suite";
}

TEST_F(ActivityWindowTest, SharesStudentsAndResults) {
    Prepare([](KopPreferences& settings) { settings.StoredQuizProblems()->SetValue(1); });
    StartAlone(Tezzaro);
    Choose("quiz");
    Choose("quarter");
    Choose("enter");
    ASSERT_TRUE(RunUntil([&] { return stage->Shows("OK"); }));
    stage->Click("OK");
    stage->Run(600ms);
    Choose("start");
    Choose("exit");
    stage->Click("OK");
    ASSERT_TRUE(RunUntil([&] { return bool(Find("quiz")); }));
    EXPECT_FALSE(Find("exit")) << "the menu is the front page";
    Start();
    // The suite reads this, so the result has to have come over through the shared folder.
    EXPECT_EQ(Stored().size(), 1u);
}

/// The activity can't be switched off here, so its options don't ask for it.
TEST_F(ActivityWindowTest, CantBeSwitchedOff) {
    const char* tabs[] = {"LU", "VL", "TZ"};
    for (int i = 0; i < 3; ++i) {
        StartAlone(Program(i));
        Make<UserSettings>(*window);
        stage->Run(1s);
        stage->Click(tabs[i]);
        stage->Run(600ms);
        stage->Save(QString("alone-options-%1.png").arg(tabs[i]));
        // Joining the texts finds the word inside longer labels too.
        EXPECT_FALSE(stage->Texts().join('|').contains("Enable ")) << tabs[i];
    }
}

TEST_F(ActivityWindowTest, HasTheActivitysOptions) {
    Prepare([](KopPreferences& settings) { settings.Enabled("Tezzaro")->SetValue(false); });
    StartAlone(Tezzaro);
    Make<UserSettings>(*window);
    stage->Run(1s);
    stage->Save("alone-options-money.png");
    stage->Click("TZ");
    stage->Run(600ms);
    stage->Click("Reverse order");
    stage->Run(600ms);
    stage->Click("OK");
    stage->Run(1s);
    Start();
    LogInAsAnn();
    // The default given here is false, so true has to come from the option that was saved in the
    // single program. Saving it must leave Tezzaro off in the suite.
    EXPECT_TRUE(window->Settings()->Setting<BoolPreference>("ReverseKeypad", false)->Value());
    EXPECT_FALSE(window->Settings()->Enabled("Tezzaro")->Value());
}

/// In the suite these students have other activities. Here they get the smallest coin that they lack, and no more.
TEST_F(ActivityWindowTest, LumbreyHasEnoughCoins) {
    using enum CurrencyType;
    // Leaves two coins on, penny and quarter. The smallest one missing is the nickel, so that
    // becomes the third, while dime and dollar stay off.
    Prepare([](KopPreferences& settings) {
        for (const CurrencyType coin : {Penny, Nickel, Dime, Quarter, DollarCoin})
            settings.Money(coin)->SetValue(coin == Penny || coin == Quarter);
    });
    StartAlone(Lumbrey);
    const auto hasThree = [this] {
        const StudentMoney money = window->Settings()->Currency();
        return money.Coins() == 3 && money.IsOn(Penny) && money.IsOn(Nickel) && money.IsOn(Quarter);
    };
    EXPECT_TRUE(hasThree());

    Make<UserSettings>(*window);
    stage->Run(1s);
    // Without the quarter two coins would be left, so OK has to bring the message and keep all
    // three.
    for (const char* button : {"quarter", "OK"}) {
        stage->Click(button);
        stage->Run(600ms);
    }
    stage->Save("alone-too-few-coins.png");
    EXPECT_TRUE(stage->Shows("Lumbrey will not function without at least 3 coins in currency enabled!"));
    EXPECT_TRUE(hasThree());
}

/// They go along to the suite and to other devices, where nothing may be missing.
TEST_F(ActivityWindowTest, KeepsTheSettingsOfAllActivities) {
    const QStringList inTheSuite = StoredSettings();
    // Shows that the list isn't empty, or the comparison below would prove little. That one covers
    // the order of the keys as well.
    EXPECT_TRUE(inTheSuite.contains("SortLevel"));
    StartAlone(Velloro);
    EXPECT_EQ(StoredSettings(), inTheSuite);
}

TEST_F(ActivityWindowTest, LumbreyHasATitleAndLeavesNobodysMenuBehind) {
    Open(Lumbrey);
    // The title is still up after three seconds and has made way for the login after five.
    stage->Run(3s);
    EXPECT_TRUE(Page<Lumbrey::SplashScreen>());
    EXPECT_FALSE(stage->Shows("OK"));
    stage->Save("lumbrey-title.png");
    stage->Run(2s);
    EXPECT_TRUE(stage->Shows("OK"));

    // Whoever doesn't want to wait touches the title, maybe more than once.
    Open(Lumbrey);
    stage->Run(1s);
    // Two touches on the title must lead to one login, which the count of "Log in" below checks
    // after the three touches beside the dialog.
    stage->Click(684, 300);
    stage->Click(684, 300);
    stage->Run(5s);
    // A palm that lies beside the dialog opens no other one.
    for (int i = 0; i < 3; ++i) {
        stage->Click(1300, 740);
        stage->Run(1s);
    }
    EXPECT_EQ(stage->Texts().count("Log in"), 1);
    LogInAsAnn();
    EXPECT_EQ(window->TopView(), window->Page()) << "one dialog only";
    stage->Save("lumbrey-menu.png");

    stage->Scene().SetScreenPixels({1800, 768});
    stage->Frame();
    // Choose would run another 600 ms, but the page has to be caught in the middle of its
    // transition, ten frames later.
    Touch(*Find("Sort"));
    stage->Frame(10);
    stage->Save("lumbrey-fade.png");
    EXPECT_TRUE(window->Page()->IsTransitioning());
    stage->Run(1s);
    Choose(*Page<Lumbrey::BaseView>()->ExitButton());
    EXPECT_TRUE(Page<Lumbrey::Intro>());
    window->QueueCommand(Window::Command::LogoutRequest());
    stage->Frame(8);
    stage->Save("lumbrey-logging-off.png");
    stage->Run(1s);
    stage->Save("lumbrey-logged-off.png");
    EXPECT_TRUE(Page<Lumbrey::Blank>());
    EXPECT_TRUE(stage->Shows("OK"));
    EXPECT_EQ(stage->ErrorLog(), "");
}

/// By a press, by a key, with a switch, and when everything has been read.
TEST_F(ActivityWindowTest, AboutBoxesClose) {
    // With one switch, Space works as the switch, which the third way below needs.
    Prepare([](KopPreferences& settings) { settings.SetScanType(ScanType::SingleSwitch); });
    StartAlone(Tezzaro);
    // The last way presses nothing and waits for the box to close by itself. The check three
    // seconds after opening makes sure that there was still a box to close.
    const std::function<void()> ways[] = {[&] { stage->Click(684, 400); }, [&] { stage->Press(Engine::KeyEscape); },
                                          [&] { stage->Press(Engine::KeySpace); }, [&] { stage->Run(40s); }};
    for (const auto& close : ways) {
        window->OnAbout();
        stage->Run(3s);
        ASSERT_TRUE(stage->Shows("About Tezzaro"));
        close();
        stage->Run(1s);
        EXPECT_FALSE(stage->Shows("About Tezzaro"));
    }
}

}
