/*
 * Follows Ann from the log-in to the log-out: what the front page offers her, what becomes of her
 * results, and what is left when pages, dialogs or music end. Most tests prepare the settings
 * first and log in afterwards, so that she meets them as a teacher would have left them. Start()
 * in the middle of a test begins the program anew and shows what was really kept.
 */
#include "ActivityTest.h"
#include "Screens.h"
#include "Shortage.h"
#include "controls/TabControl.h"
#include "core/Random.h"
#include "lumbrey/Intro.h"
#include "resources/Embedded.h"
#include "resources/Sound.h"
#include "suite/KopAbout.h"
#include "suite/KopIntro.h"
#include "suite/QuizRun.h"
#include "tezzaro/Quiz.h"
#include "tezzaro/TzActivity.h"
#include "users/OneSwitch.h"
#include "users/SystemPreferences.h"

namespace Kopari {

using enum CurrencyType;

namespace {

class FrontPageTest : public ActivityTest {
public:
    KopWindow::Activities Activities() const override { return AllActivities(); }
    /// Leaves only these pieces of money to Ann.
    void Leave(std::initializer_list<CurrencyType> pieces) {
        // Sets every kind of money, on or off, so nothing remains from the defaults or from an
        // earlier call in the same test.
        Prepare([&](KopPreferences& settings) {
            for (const CurrencyType type : AllCurrency)
                settings.Money(type)->SetValue(std::find(pieces.begin(), pieces.end(), type) != pieces.end());
        });
        LogInAsAnn();
    }
    void LeaveActivities(const QStringList& ids) {
        // An id that belongs to no activity has no effect; an empty list switches all of them off.
        Prepare([&](KopPreferences& settings) {
            for (const Ref<Activity>& activity : window->AllActivities())
                settings.Enabled(activity->Id())->SetValue(ids.contains(activity->Id()));
        });
        LogInAsAnn();
    }
};

}

TEST_F(FrontPageTest, OffersWhatTheTeacherHasChosen) {
    LeaveActivities({"Lumbrey", "Tezzaro"});
    stage->Save("front-page-ann.png");
    std::vector<long> places;
    for (const Ref<Button>& button : Buttons())
        if (button->Y() == 400)
            places.push_back(std::lround(button->X()));
    EXPECT_EQ(places, std::vector({309L, 753L})) << "evenly in the safe area";
}

TEST_F(FrontPageTest, AStudentIsNeverLeftWithoutMoneyOrAnythingToDo) {
    // Two kinds are fewer than the three that are needed, so all are given back. The error log
    // names the reason.
    Leave({Penny, Five});
    const StudentMoney repaired = window->Settings()->Currency();
    EXPECT_EQ(repaired.Coins() + repaired.Bills(), 8) << "all but the dollar coin";
    EXPECT_TRUE(stage->ErrorLog().contains("Currency < 3, resetting to all!"));

    // With everything switched off, one activity has to come back by itself.
    LeaveActivities({});
    EXPECT_TRUE(window->Settings()->Enabled("Tezzaro")->Value());
}

/// The money stays as the teacher has chosen it.
TEST_F(FrontPageTest, LumbreyNeedsThreeKindsOfCoins) {
    // Three kinds are enough to escape the reset to all, but just two of them are coins.
    Leave({Penny, Nickel, LoBill});
    EXPECT_FALSE(Find("Lumbrey"));
    EXPECT_TRUE(Find("Velloro"));
    // Entering the page directly goes round the missing button and must lead back to the front
    // page as well.
    window->EnterPage(window->AllActivities().front());
    EXPECT_TRUE(Page<KopIntro>());
    EXPECT_EQ(window->Settings()->Currency().Coins(), 2);

    // There the third one is the two-dollar coin.
    Prepare([](KopPreferences& settings) { settings.SetCountry(CountryType::Canada); });
    LogInAsAnn();
    Choose("Lumbrey");
    EXPECT_TRUE(Find("Sort"));
    EXPECT_EQ(window->Settings()->Currency().Coins(), 3);
}

TEST_F(FrontPageTest, AQuizHasASensibleLength) {
    // Pairs of what is stored and what is read. 0, -3 and a million are no sensible lengths and
    // are read as 10, while 7 and 100 are taken as they are.
    const std::pair<qint64, int> cases[] = {{7, 7}, {100, 100}, {0, 10}, {-3, 10}, {1'000'000, 10}};
    for (const auto& [stored, read] : cases) {
        window->Settings()->StoredQuizProblems()->SetValue(stored);
        EXPECT_EQ(window->Settings()->QuizProblems(), read);
        EXPECT_EQ(window->Settings()->StoredQuizProblems()->Value(), stored) << "the file keeps what it has";
    }
}

TEST_F(FrontPageTest, OnAFullDiskAStudentHearsOfItOnceAndGoesOn) {
    Prepare([](KopPreferences& settings) { settings.SetScanType(ScanType::SingleSwitch); });
    const QString message = SystemLanguage::User::WorkNotSaved()->Text();
    {
        // RLIMIT_FSIZE limits how large a file the process may write. The shortage is kept to this
        // block, because the picture after it has to be written.
        const Shortage disk(RLIMIT_FSIZE);
        LogInAsAnn();
        EXPECT_TRUE(stage->Shows(message));
    }
    stage->Save("work-not-saved.png");
    EXPECT_TRUE((OneSwitch{*stage, *window}.Choose("OK")));
    {
        const Shortage disk(RLIMIT_FSIZE);
        // A second result that can't be written must not bring the message back.
        Make<Results>(window->User(), "Kopari", "Tezzaro")->Save(true);
        stage->Run(1s);
        EXPECT_FALSE(stage->Shows(message));
    }
    Start();
    EXPECT_EQ(Stored().size(), 1u) << "there was room again when the program ended";
}

/// The teacher closes the window at the end of the lesson.
TEST_F(FrontPageTest, AQuizIsKeptWhenTheProgramIsClosed) {
    LogInAsAnn();
    for (const char* button : {"Tezzaro", "quiz", "quarter", "enter"})
        Choose(button);
    // Waits until the quiz has moved on to its second problem, so that there is an answer to keep
    // before the program ends.
    ASSERT_TRUE(RunUntil([this] { return Page<Tezzaro::Quiz>()->Run()->Position() > 1; }));
    Start();
    EXPECT_EQ(Stored().size(), 1u);
}

/// The next student needs nobody who touches the screen, unless a teacher must type the password.
TEST_F(FrontPageTest, OneSwitchLogsOutAndLeavesTheGuide) {
    Prepare([](KopPreferences& settings) { settings.SetScanType(ScanType::SingleSwitch); });
    LogInAsAnn();
    // Recognizes the button by what it says when scanned. The cast gives null when nothing or
    // something else is scanned, and that counts as not being there.
    const auto isAtLogOut = [this] {
        const Ref<Button> button = window->ScanManager()->CurrentScannable().As<Button>();
        return button && button->ScanSpeakSounds() == std::vector<Ref<SoundResource>>{Embedded::LogOut()};
    };
    window->SystemPreferences()->SetTeacherPassword("Oak");
    // With a password scanning doesn't stop at the log-out before RunUntil gives up. The password
    // is then removed, since the end of the test needs the button.
    EXPECT_FALSE(stage->RunUntil(isAtLogOut));
    window->SystemPreferences()->SetTeacherPassword("");

    window->QueueCommand(Window::Command::UsersGuide());
    stage->Run(1s);
    EXPECT_FALSE(window->Page()->IsActive());
    // The guide offers its first stop after a while; a press before that would choose nothing.
    ASSERT_TRUE(stage->RunUntil([this] { return bool(window->ScanManager()->CurrentScannable()); }));
    stage->Run(200ms);
    stage->Save("guide-by-switch.png");
    stage->Press(Engine::KeySpace);
    stage->Run(200ms);
    EXPECT_TRUE(window->Page()->IsActive());

    ASSERT_TRUE(stage->RunUntil(isAtLogOut));
    stage->Run(200ms);
    stage->Save("log-out-by-switch.png");
    stage->Press(Engine::KeySpace);
    stage->Run(1s);
    EXPECT_TRUE(stage->Shows("Log in"));
}

/// The last page stays behind the log-in.
TEST_F(FrontPageTest, WhereNamesAreTypedNobodyReadsWhoWasHere) {
    LogInAsAnn();
    EXPECT_TRUE(stage->Shows("User: Ann"));
    // Set after the log-in, so that the page which stays behind already shows her name.
    window->SystemPreferences()->SetMustTypeUsername(true);
    window->QueueCommand(Window::Command::LogoutRequest());
    stage->Run(1s);
    ASSERT_TRUE(stage->Shows("Log in"));
    EXPECT_FALSE(stage->Shows("User: Ann"));
}

/// Otherwise the device plays on until somebody logs in.
TEST_F(FrontPageTest, TheMusicOfAMenuEndsWithTheLogOut) {
    LogInAsAnn();
    Choose("Lumbrey");
    stage->Run(1s);
    // Held here, so that the sound can still be asked when its page has gone.
    const Ref<Sound> music = Page<Lumbrey::Intro>()->Music();
    window->OnAbout();
    stage->Run(1s);
    window->TopView()->Purge();
    stage->Run(1s);
    // Opening and closing a dialog must not stop the music; otherwise the silence at the end would
    // say nothing about the log-out.
    EXPECT_TRUE(music->IsPlaying());
    window->QueueCommand(Window::Command::LogoutRequest());
    stage->Run(1s);
    EXPECT_TRUE(stage->Shows("Log in"));
    EXPECT_FALSE(music->IsPlaying());
}

/// Whatever is opened and closed again leaves no object behind, however often.
TEST_F(FrontPageTest, PagesAndDialogsLeaveNothingBehind) {
    LogInAsAnn();
    std::vector<Screen> screens = StudentScreens();
    std::ranges::copy(TeacherScreens(), std::back_inserter(screens));
    const auto openAndClose = [&](const std::function<void(KopWindow&)>& open) {
        // With the same coins each time.
        Random::Seed(1);
        open(*window);
        stage->Frame(10);
        // Closes from the top down until the page itself is on top, as a screen may open several
        // dialogs, one above the other.
        while (const Ref<View> dialog = window->TopView()) {
            if (dialog == window->Page())
                break;
            dialog->Purge();
            stage->Frame(2);
        }
        // Goes back to the same page and lets it settle, so that the counts of two rounds can be
        // compared.
        window->EnterPage();
        stage->Run(3s);
        return Object::LiveCount();
    };
    for (const auto& [what, open] : screens) {
        // The first two times make what is made once for the whole program.
        openAndClose(open);
        // The second round is the measure and the sixth is compared with it. One object left
        // behind per round would make it four too many. Fewer are allowed.
        const int before = openAndClose(open);
        for (int i = 0; i < 3; ++i)
            openAndClose(open);
        EXPECT_LE(openAndClose(open), before) << what;
    }
}

}
