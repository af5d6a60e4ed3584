#include "hub/TestHub.h"
#include "quenlow/hub/Tablet.h"
#include "resources/Sound.h"
#include "results/XmlDataRepository.h"

#include <gtest/gtest.h>

namespace Quenlow {
namespace {

constexpr char Teacher[] = "smith", Password[] = "secret";

/// A classroom's account with one student, and two devices that were never switched on.
class TwoTabletsTest : public testing::Test {
protected:
    TestHub hub;
    const QString account = hub.AddTeacher(Teacher, Password, "smith@example.org");
    const QString ann = hub.AddStudent(account, "Ann");
    QTemporaryDir first, second;

    void Join(const QTemporaryDir& folder) { Tablet(folder.path()).LogIn(Teacher, Password); }
};

TEST_F(TwoTabletsTest, TheLaterChangeWins) {
    // Which device changes what, and when; the hub is only there at the end of each line.
    struct Change {
        QTemporaryDir& device;
        int hour, debounce, problems;
        int debounceAfter, problemsAfter;
    };
    Join(first);
    Join(second);
    const Change changes[] = {
        {first, 10, 1, 20, 1, 20},
        {second, 11, 2, 0, 2, 20},
        // Made before the last one, but sent after it.
        {first, 10, 3, 0, 2, 20},
        {first, 12, 3, 30, 3, 30},
        // Nothing is changed: what is new comes in, and defaults stay at home.
        {second, 13, 0, 0, 3, 30},
    };
    for (const Change& change : changes) {
        SCOPED_TRACE(testing::Message() << "at " << change.hour);
        hub.FailFrom(1, HubFailure::Refused);
        Tablet tablet(change.device.path());
        tablet.stage.Click("Skip");
        tablet.Settle();
        hub.Recover();
        tablet.stage.Device().network = false;
        tablet.SetHour(change.hour);
        tablet.window->SetUser(tablet.Student("Ann"));
        const Ref<Kopari::KopPreferences> settings = tablet.window->Settings();
        if (change.debounce)
            settings->SetDebounce(change.debounce);
        if (change.problems)
            settings->StoredQuizProblems()->SetValue(change.problems);
        tablet.window->SavePreferences();
        tablet.stage.Device().network = true;
        tablet.LogIn(Teacher, Password);
        tablet.window->SetUser(tablet.Student("Ann"));
        EXPECT_EQ(settings->Debounce(), change.debounceAfter);
        EXPECT_EQ(settings->QuizProblems(), change.problemsAfter);
    }
}

TEST_F(TwoTabletsTest, EachOffersWhoeverHasUsedItLast) {
    hub.AddStudent(account, "Ben");
    hub.AddStudent(account, "Zoe");
    Join(first);
    {
        Tablet tablet(first.path());
        tablet.LogOff("Ann");
    }
    {
        Tablet other(second.path());
        other.LogIn(Teacher, Password);
        other.SetHour(12);
        other.LogOff("Ben");
        other.window->SystemPreferences()->SetTrackUsage(false);
        other.window->SavePreferences();
        other.Wait(200);
    }
    EXPECT_EQ(hub.Value("select last_user from system_preferences"), "Ben");
    const auto offersAnn = [](Tablet& tablet) {
        if (tablet.stage.Shows("Skip")) {
            tablet.stage.Click("Skip");
            tablet.Settle();
        }
        tablet.stage.Click("OK");
        tablet.stage.Run(1s);
        ASSERT_TRUE(tablet.window->User());
        EXPECT_EQ(tablet.window->User()->ToString(), "Ann");
    };
    // At a start and at a log-off, in good order, after a request that failed, and after an exchange that was skipped.
    for (const auto& [failAt, how] :
         {std::pair(0, HubFailure::Refused), {4, HubFailure::Exception}, {12, HubFailure::Refused}}) {
        SCOPED_TRACE(failAt);
        hub.ForgetRequests();
        hub.FailAt(failAt, how);
        Tablet tablet(first.path());
        EXPECT_EQ(tablet.stage.Shows("Skip"), how == HubFailure::Refused && failAt > 0);
        EXPECT_TRUE(failAt > 0 || !tablet.window->SystemPreferences()->TrackUsage()) << "the rules have come";
        offersAnn(tablet);
        tablet.Play("Ann", 13);
        hub.Recover();
        hub.ForgetRequests();
        hub.FailAt(failAt, how);
        tablet.LogOff("Ann");
        offersAnn(tablet);
        hub.Recover();
    }
}

TEST_F(TwoTabletsTest, RetryIsHeardWithoutANetwork) {
    Join(first);
    Tablet tablet(first.path(), false);
    EXPECT_FALSE(Sound::Beep()->IsPlaying());
    tablet.stage.Click("Retry");
    EXPECT_TRUE(tablet.stage.RunUntil([] { return Sound::Beep()->IsPlaying(); }, 500ms));
}

TEST_F(TwoTabletsTest, StudentsFollowTheClassList) {
    Join(first);
    const struct {
        const char* what;
        std::function<void()> change;
        const char* students;
    } steps[] = {
        {"a new one", [&] { hub.AddStudent(account, "Sam"); }, "Ann,Sam"},
        {"renamed", [&] { hub.Query("update students set username = 'Samuel' where username = 'Sam'"); }, "Ann,Samuel"},
        {"only the letters' case",
         [&] { hub.Query("update students set username = 'samuel' where username = 'Samuel'"); }, "Ann,Samuel"},
        {"deleted", [&] { hub.Query("delete from students where username = 'Samuel'"); }, "Ann"},
        {"not for this program any more",
         [&] {
             hub.AddStudent(account, "Tom");
             hub.Query("update software_preferences set cloud_enabled = 0 where student_id = ?", {ann});
         },
         "Tom"},
        {"a name that leads out of the folder", [&] { hub.AddStudent(account, "../x"); }, "Tom"},
        {"a whole class",
         [&] {
             for (int i = 10; i < 50; ++i)
                 hub.AddStudent(account, QString("S%1").arg(i));
         },
         nullptr},
    };
    for (const auto& step : steps) {
        SCOPED_TRACE(step.what);
        step.change();
        Tablet tablet(first.path());
        if (step.students)
            EXPECT_EQ(tablet.Students().toStdString(), step.students);
        else
            EXPECT_EQ(tablet.window->UserManager()->ListUsers().size(), 41);
        EXPECT_FALSE(tablet.stage.ErrorLog().contains("Exception")) << tablet.stage.ErrorLog().toStdString();
    }
}

TEST_F(TwoTabletsTest, AFamilysTabletHasOneChild) {
    hub.AddStudent(account, "Ben");
    hub.AddFamily(ann, "home", "ann@example.org");
    {
        Tablet tablet(first.path());
        tablet.Add("Somebody");
        tablet.LogIn(ann.left(8), "home");
        EXPECT_EQ(tablet.Students(), "Ann");
        ASSERT_TRUE(tablet.window->User());
        EXPECT_EQ(tablet.window->User()->ToString(), "Ann");
        EXPECT_EQ(hub.Value("select count(*) from system_preferences"), "0") << "a family makes no rules for the class";
    }
    Tablet tablet(first.path());
    EXPECT_EQ(tablet.Students(), "Ann") << "the account is the teacher's, but the tablet isn't";
}

TEST_F(TwoTabletsTest, AChangedRunTakesTheOldOnesPlace) {
    Tablet tablet(first.path());
    tablet.LogIn(Teacher, Password);
    tablet.Play("Ann", 10);
    tablet.LogOff("Ann");
    const Ref<Results> run = XmlDataRepository::GetResults(*tablet.Student("Ann")).front();
    run->Load();
    run->Items().front()->Text = "$ 2.00";
    run->Hub_ResaveAll();
    run->Save(false);
    tablet.Wait(200);
    EXPECT_EQ(hub.Value("select group_concat(text order by sort) from result_item"), "$ 2.00,$ 0.25");
    EXPECT_EQ(hub.Value("select count(*) from results"), "1");
}

TEST_F(TwoTabletsTest, NothingNewMeansNoRequest) {
    Tablet tablet(first.path());
    tablet.LogIn(Teacher, Password);
    tablet.LogOff("Ann");
    hub.ForgetRequests();
    tablet.LogOff("Ann");
    EXPECT_EQ(hub.RequestCount(), 0);
    EXPECT_TRUE(tablet.stage.Shows("Name:"));
}

}
}
