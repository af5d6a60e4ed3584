/*
 * Checks that several quick taps in one place have the same effect as a single calm one. Every
 * attempt begins with a fresh start and a login, opens a screen or dialog, taps, waits, and then
 * describes where the program has ended up. For all screens the calm result serves as the expected
 * one, so no list of destinations is needed. For dialogs whose closing uncovers something else,
 * the destinations are written out.
 */
#include "ActivityTest.h"
#include "Screens.h"
#include "controls/Keyboard.h"
#include "controls/TextBox.h"

namespace Kopari {

namespace {

/// A hand that taps four times where it means one press.
class TremblingHandsTest : public ActivityTest {
public:
    KopWindow::Activities Activities() const override { return AllActivities(); }

    // Measured from the start of one tap to the start of the next.
    static constexpr TimeSpan Pauses[] = {150ms, 220ms, 300ms, 450ms};

    void Tap(QPointF at, int times, TimeSpan every) {
        constexpr TimeSpan Held = 80ms, Frame = 16ms;
        for (int tap = 0; tap < times; ++tap) {
            stage->MouseDown(at.x(), at.y());
            // MouseDown and MouseUp are each reckoned as one frame of 16 ms. With 150 ms between
            // taps the stage runs 64 ms and then 54 ms, and the two frames make up the rest. The
            // interval has to be longer than 96 ms.
            stage->Run(Held - Frame);
            stage->MouseUp(at.x(), at.y());
            stage->Run(every - Held - Frame);
        }
        // Lets late reactions to the last tap happen before anybody asks where the program is.
        stage->Run(1500ms);
    }
    /// The page, what is open above it, and who works there.
    QString Where() const {
        // Because of the spaces this is never empty, even without a user, so an empty string can
        // stand for "no such button" below.
        return window->Page()->Name() + ' ' + window->TopView()->Name() + ' ' +
               (window->User() ? window->User()->ToString() : QString());
    }
};

class TremblingHandsEverywhereTest : public TremblingHandsTest, public testing::WithParamInterface<Screen> {
public:
    /// Taps one of the screen's buttons, beside its middle. Nothing when there is none left.
    QString WhereItLeads(size_t button, int taps, QSize screen) {
        // Starting over for each attempt keeps the taps on one button from influencing the next.
        Start();
        stage->Scene().SetScreenPixels(screen);
        LogInAsAnn();
        GetParam().open(*window);
        stage->Run(5s);
        // While the keyboard is open, the buttons are taken from the owner of its text box and not
        // from the topmost view.
        const Ref<Keyboard> keyboard = window->GetKeyboard();
        const std::vector<Ref<Button>> buttons =
            ButtonsIn(keyboard ? *keyboard->TextBox()->Owner() : *window->TopView());
        if (button >= buttons.size())
            return {};
        const Rect place = buttons[button]->ActualBounds();
        // The pause follows from the index alone, so neighbouring buttons get different ones:
        // button 5 is tapped every 220 ms.
        Tap({place.X + place.Width / 4, place.Y + place.Height / 2}, taps, Pauses[button % std::size(Pauses)]);
        return Where();
    }
};

}

TEST_P(TremblingHandsEverywhereTest, LeadWhereCalmOnesLead) {
    for (const QSize& screen : {QSize(1368, 768), QSize(1024, 768)}) {
        QString calm;
        // Ends at the first index without a button, where the empty string comes back. Each index
        // is run twice, with one tap and with four.
        for (size_t button = 0; !(calm = WhereItLeads(button, 1, screen)).isEmpty(); ++button)
            EXPECT_EQ(WhereItLeads(button, 4, screen), calm) << "button " << button << " at " << screen.width();
    }
}

INSTANTIATE_TEST_SUITE_P(OfStudents, TremblingHandsEverywhereTest, testing::ValuesIn(StudentScreens()),
                         [](const auto& test) { return test.param.name; });
INSTANTIATE_TEST_SUITE_P(OfTeachers, TremblingHandsEverywhereTest, testing::ValuesIn(TeacherScreens()),
                         [](const auto& test) { return test.param.name; });

/// What a press closes has something else below it.
TEST_F(TremblingHandsTest, CloseOneThingOnly) {
    // With a single problem the quiz is over after one answer, so the last way in the list gets to
    // its closing dialog at once.
    Prepare([](KopPreferences& settings) { settings.StoredQuizProblems()->SetValue(1); });
    const struct {
        QStringList way;
        const char* there;
    } closing[] = {{{"Velloro", "shop", "Exit"}, "Intro Intro Ann"},
                   {{"Velloro", "quiz", "Exit"}, "Intro Intro Ann"},
                   {{"Tezzaro", "start", "exit"}, "Intro Intro Ann"},
                   {{"Tezzaro", "start", "enter"}, "ChangeView ChangeView Ann"},
                   {{"Tezzaro", "quiz", "quarter", "enter"}, "Intro Intro Ann"}};
    // Every way is tried with four rhythms at three places on the button, since what appears below
    // may differ from its left end to its right.
    for (const auto& [way, there] : closing)
        for (const TimeSpan pause : Pauses)
            for (const double part : {0.1, 0.5, 0.9}) {
                Start();
                LogInAsAnn();
                for (const QString& button : way)
                    Choose(button);
                ASSERT_TRUE(RunUntil([this] { return stage->Shows("OK"); }));
                stage->Run(600ms);
                // Read while the dialog is open; the taps that follow aim at this place even when
                // the button is gone.
                const Rect ok = Find("OK")->ActualBounds();
                Tap({ok.X + part * ok.Width, ok.Y + ok.Height / 2}, 4, pause);
                EXPECT_EQ(Where(), there) << qPrintable(way.join(", ")) << " " << ToSeconds(pause) << " " << part;
            }
    for (const TimeSpan pause : Pauses) {
        Start();
        LogInAsAnn();
        window->OnAbout();
        stage->Run(1s);
        // Half of the 1368 wide screen, at a fixed point, since the credits are tapped here
        // without looking for a button.
        Tap({684, 450}, 4, pause);
        EXPECT_EQ(Where(), "KopIntro KopIntro Ann") << "the credits";
    }
}

/// The finger comes to lie on a coin holder, which would speak instead.
TEST_F(TremblingHandsTest, HearWhatToDo) {
    for (const double part : {0.1, 0.3, 0.5, 0.7, 0.9}) {
        Start();
        LogInAsAnn();
        Choose("Lumbrey");
        // The place is remembered before the first click, because the later ones land there after
        // the page has changed.
        const Rect sort = Find("Sort")->ActualBounds();
        for (int tap = 0; tap < 5; ++tap) {
            stage->Click(sort.X + part * sort.Width, sort.Y + sort.Height / 2);
            stage->Run(150ms);
        }
        EXPECT_TRUE(stage->Shows("Sort the coins")) << part;
    }
}

}
