/*
 * Checks what two devices and the hub make of each other's changes: settings, rules, the last
 * user, class lists and results. A fixture holds the hub, its account and a folder for each
 * device, and a Tablet stands for one start from such a folder. What a device knows passes from
 * one start to the next through its folder, and between devices through the hub. The helpers
 * change and read six settings by key, so that a whole state can be compared as one line of text.
 */
#include "hub/TestHub.h"
#include "quenlow/hub/Tablet.h"
#include "resources/Sound.h"
#include "results/XmlDataRepository.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QRegularExpression>

#include <algorithm>

namespace Quenlow {
namespace {

constexpr char Teacher[] = "smith", Password[] = "secret";

/// A classroom's account with one student, and two devices that were never switched on.
class TwoTabletsTest : public testing::Test {
protected:
    TestHub hub;
    // The members are made in the order in which they stand here: the account needs the hub, and
    // Ann needs the account.
    const QString account = hub.AddTeacher(Teacher, Password, "smith@example.org");
    const QString ann = hub.AddStudent(account, "Ann");
    QTemporaryDir first, second;

    // The tablet is gone at the end of the statement, so another can be switched on at once; what
    // stays is the folder.
    void Join(const QTemporaryDir& folder) { Tablet(folder.path()).LogIn(Teacher, Password); }
};

/// Settings of Ann and rules of the account; each pair lies in one row on the hub.
const QStringList Shared{"Debounce", "MusicVolume", "QuizProblems", "MoneyPenny", "Guest Logins", "track_usage"};

Ref<Preference> Find(Tablet& tablet, const QString& key) {
    // The student's settings are searched before the account's rules. The helpers below use the
    // result without a check, so a key must be in one of the two.
    for (const Ref<BasePreferences>& set : {Ref<BasePreferences>(tablet.window->ProgramPreferences()),
                                            Ref<BasePreferences>(tablet.window->SystemPreferences())})
        for (const Ref<Preference>& setting : set->Children())
            if (setting->Key() == key)
                return setting;
    return nullptr;
}

/// "Debounce=2;MusicVolume=40", for Ann.
void Change(Tablet& tablet, const QString& changes) {
    tablet.window->SetUser(tablet.Student("Ann"));
    // An empty text changes nothing but is saved all the same, as in the step at 12 below.
    for (const QString& change : changes.split(';', Qt::SkipEmptyParts))
        Find(tablet, change.section('=', 0, 0))->UpdateFromHub(change.section('=', 1));
    tablet.window->SavePreferences();
}

// Gives the values in the order of Shared: "2 40 30 false true true" means a debounce of 2, a
// volume of 40, 30 problems, no MoneyPenny, and both rules on. Small letters make the comparison
// independent of how a value is capitalised.
std::string Settings(Tablet& tablet) {
    tablet.window->SetUser(tablet.Student("Ann"));
    QStringList values;
    for (const QString& key : Shared)
        values += Find(tablet, key)->PrefValue().toLower();
    return values.join(' ').toStdString();
}

/// Starts a device that has heard nothing of the last changes, and reaches the hub only when it logs in again.
struct Offline {
    Offline(TestHub& hub, const QTemporaryDir& folder) {
        // The hub must refuse before the tablet is made, because its constructor already runs the
        // start. Afterwards the hub answers again, and only this device's network stays off.
        hub.FailFrom(1, HubFailure::Refused);
        tablet.emplace(folder.path());
        tablet->stage.Click("Skip");
        tablet->Settle();
        hub.Recover();
        tablet->stage.Device().network = false;
    }
    void Meet() {
        tablet->stage.Device().network = true;
        tablet->LogIn(Teacher, Password);
    }
    // Optional, so that it can be made in the constructor's body, after the hub has been told to
    // fail.
    std::optional<Tablet> tablet;
};

TEST_F(TwoTabletsTest, NobodysChangeUndoesAnothers) {
    Join(first);
    Join(second);
    // The steps build on each other. At 9 the first device sets the debounce from 1 to 2 and the
    // problems from 20 to 30, and takes the volume of 40 that the second one set at 11. Its own
    // changes count although its clock is behind.
    const struct {
        QTemporaryDir& device;
        int hour;
        const char *changes, *after;
    } steps[] = {
        {first, 10, "Debounce=1;QuizProblems=20;Guest Logins=false", "1 100 20 true false true"},
        {second, 11, "MusicVolume=40;MoneyPenny=false;track_usage=false", "1 40 20 false false false"},
        // Made before the last change, as this clock says.
        {first, 9, "Debounce=2;QuizProblems=30", "2 40 30 false false false"},
        {second, 12, "", "2 40 30 false false false"},
        {second, 8, "QuizProblems=10;Guest Logins=true", "2 40 10 false true false"},
        {first, 13, "Debounce=0", "0 40 10 false true false"},
    };
    for (const auto& step : steps) {
        SCOPED_TRACE(testing::Message() << "at " << step.hour);
        Offline device(hub, step.device);
        // The hour is set before the change, which is thus made at that time by the device's
        // clock.
        device.tablet->SetHour(step.hour);
        Change(*device.tablet, step.changes);
        device.Meet();
        EXPECT_EQ(Settings(*device.tablet), step.after);
    }
}

TEST_F(TwoTabletsTest, OnlyWhatWasChangedIsWritten) {
    Join(first);
    Tablet tablet(first.path());
    // From here on somebody is logged in, and what the hub has to say must wait until the next
    // login.
    tablet.GoIn();
    hub.Query("update user_preferences set music_volume = 40");
    hub.ForgetRequests();
    Change(tablet, "Debounce=2;MoneyPenny=false");
    // Marks the moment between the tablet's reading of the row and its writing, which is where the
    // other device has to step in.
    const auto hasRead = [](const HubServer::Request& request) {
        return request["Query"].startsWith("select * from software_preferences");
    };
    // The events are processed in small steps, so that the hub's row can be changed as soon as the
    // request is seen.
    while (std::ranges::none_of(hub.Requests(), hasRead))
        QCoreApplication::processEvents(QEventLoop::AllEvents, 1);
    // Another device has read the same, and is faster by a moment. Its program is a newer one.
    hub.Query("update software_preferences set pref_data = ?", {R"({"QuizProblems":"30","Future":8})"});
    // Time enough for the tablet to find that the row has changed, and to bring its own member
    // into the newer text.
    tablet.Wait(200);
    EXPECT_EQ(Settings(tablet), "2 100 10 false true true") << "nothing changes in the middle of a game";
    // The debounce is the tablet's, and the volume is still the other device's: the row wasn't
    // written as a whole.
    EXPECT_EQ(hub.Value("select concat(debounce, ' ', music_volume) from user_preferences"), "2 40");
    const QString data = hub.Value("select pref_data from software_preferences");
    // The member that this program doesn't know must survive, and as the number 8 rather than a
    // text.
    EXPECT_TRUE(data.startsWith(R"({"ScanDevice":"AbleNet",)") && data.endsWith(R"(,"Future":8})"));
    for (const char* member : {R"("QuizProblems":"30")", R"("MoneyPenny":"false")"})
        EXPECT_TRUE(data.contains(member)) << data.toStdString();
    tablet.LogIn(Teacher, Password);
    EXPECT_EQ(Settings(tablet), "2 40 30 false true true");
}

TEST_F(TwoTabletsTest, WhatIsOlderThanTheAccountCountsWhenItIsLater) {
    // The tablet makes its change at 10. Against a hub row of 9 its 1 and 20 count, against one of
    // 11 the hub's 2 and 30 do. The volume is 40 both times, since the tablet never touched it.
    for (const auto& [hour, after] :
         {std::pair(9, "1 40 20 true true true"), std::pair(11, "2 40 30 true true true")}) {
        SCOPED_TRACE(testing::Message() << "on the hub since " << hour);
        // Both rounds use the same hub, so the row of the first one has to go before a new one
        // with another date is put in.
        hub.Query("delete from user_preferences");
        hub.Query("insert into user_preferences (student_id, date, debounce, music_volume) values (?, ?, 2, 40)",
                  {ann, Tablet::OnHub(hour)});
        hub.Query("update software_preferences set date = ?, pref_data = ?",
                  {Tablet::OnHub(hour), R"({"QuizProblems":"30"})"});
        QTemporaryDir folder;
        Tablet tablet(folder.path());
        // This Ann is made on the device, before it knows of the account, and meets the hub's Ann
        // at the login.
        tablet.Add("Ann");
        tablet.SetHour(10);
        Change(tablet, "Debounce=1;QuizProblems=20");
        tablet.LogIn(Teacher, Password);
        EXPECT_EQ(Settings(tablet), after);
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
    // The hub's last user is now Ben, and later than Ann by the clock. The first tablet must go on
    // offering Ann nevertheless.
    EXPECT_EQ(hub.Value("select last_user from system_preferences"), "Ben");
    // OK is pressed without a choice, so whoever is in afterwards is the one that was offered. If
    // the exchange failed, its dialog has to be skipped first.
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
        // A new quiz gives the log-off below something to send.
        tablet.Play("Ann", 13);
        hub.Recover();
        // The count begins again, so that the failure meets the requests of the log-off and not
        // those of the start.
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
    // The start itself must be silent, or the beep after the click would prove nothing.
    EXPECT_FALSE(Sound::Beep()->IsPlaying());
    tablet.stage.Click("Retry");
    EXPECT_TRUE(tablet.stage.RunUntil([] { return Sound::Beep()->IsPlaying(); }, 500ms));
}

/// Devices that were in the account before they noted what they change.
TEST_F(TwoTabletsTest, OlderFilesGoOnWell) {
    // Takes the notes out of the first device's three files, which leaves them as if none had ever
    // been made.
    const auto forgetNotes = [this] {
        for (const char* name : {"Users/Ann/prefs.xml", "prefs.xml", "system.xml"}) {
            QFile file(first.filePath(name));
            ASSERT_TRUE(file.open(QFile::ReadWrite));
            const QString text = QString::fromUtf8(file.readAll());
            // The new text is shorter, and without this the end of the old one would stay behind
            // it.
            file.resize(0);
            file.write(QString(text).remove(QRegularExpression("<Key Name=\"hub_news[^>]*>")).toUtf8());
            // If nothing was taken out, the test would go on with the notes in place and show
            // nothing.
            ASSERT_NE(text.size(), file.size());
        }
    };
    Join(first);
    Join(second);
    {
        Tablet tablet(first.path());
        Change(tablet, "Debounce=1;QuizProblems=20;Guest Logins=false");
        tablet.LogIn(Teacher, Password);
    }
    {
        Tablet tablet(second.path());
        tablet.SetHour(11);
        Change(tablet, "Debounce=2;MusicVolume=40;track_usage=false");
        tablet.LogIn(Teacher, Password);
    }
    forgetNotes();
    {
        // The first device's debounce of 1 had already been sent, so without notes the later 2
        // must win. The 20 problems and the guest rule are its own and stay.
        Tablet tablet(first.path());
        EXPECT_EQ(Settings(tablet), "2 40 20 true false false") << "what is new on the hub comes in";
    }
    {
        // This change is saved on the device only: Meet isn't called, so the hub still has a
        // debounce of 2 when the notes are lost.
        Offline device(hub, first);
        device.tablet->SetHour(12);
        Change(*device.tablet, "Debounce=3;QuizProblems=30");
    }
    forgetNotes();
    Tablet tablet(first.path());
    EXPECT_EQ(Settings(tablet), "3 40 30 true false false") << "what hasn't been sent yet goes out";
    EXPECT_EQ(hub.Value("select debounce from user_preferences"), "3");
}

TEST_F(TwoTabletsTest, StudentsFollowTheClassList) {
    Join(first);
    // Each step starts from the hub and the folder that the steps before have left, so their order
    // matters. A new letter case alone leaves the device's "Samuel" as it is.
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
             // Ann stays in the account, but she must vanish from the device.
             hub.Query("update software_preferences set cloud_enabled = 0 where student_id = ?", {ann});
         },
         "Tom"},
        {"a name that would lead out of the folder", [&] { hub.AddStudent(account, "../x"); }, "..-x,Tom"},
        {"a whole class",
         [&] {
             // Forty new students, with Tom and the one called "..-x", make the 42 expected below.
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
            EXPECT_EQ(tablet.window->UserManager()->ListUsers().size(), 42);
        // The names may be right although something went wrong on the way, and then only the log
        // tells.
        EXPECT_FALSE(tablet.stage.ErrorLog().contains("Exception")) << tablet.stage.ErrorLog().toStdString();
    }
}

TEST_F(TwoTabletsTest, AFamilysTabletHasOneChild) {
    hub.AddStudent(account, "Ben");
    hub.AddFamily(ann, "home", "ann@example.org");
    {
        Tablet tablet(first.path());
        tablet.Add("Somebody");
        // A family may log in with the first eight characters of the student's id instead of an
        // address.
        tablet.LogIn(ann.left(8), "home");
        EXPECT_EQ(tablet.Students(), "Ann,Somebody");
        ASSERT_TRUE(tablet.window->User());
        EXPECT_EQ(tablet.window->User()->ToString(), "Ann");
        EXPECT_EQ(hub.Value("select count(*) from system_preferences"), "0") << "a family makes no rules for the class";
    }
    // A second start must not bring in Ben, who is in the same account.
    Tablet tablet(first.path());
    EXPECT_EQ(tablet.Students(), "Ann,Somebody") << "the account is the teacher's, but the tablet isn't";
}

TEST_F(TwoTabletsTest, AChangedRunTakesTheOldOnesPlace) {
    Tablet tablet(first.path());
    tablet.LogIn(Teacher, Password);
    tablet.Play("Ann", 10);
    // The run has to be on the hub before it is changed, or there would be no old one to replace.
    tablet.LogOff("Ann");
    const Ref<Results> run = XmlDataRepository::GetResults(*tablet.Student("Ann")).front();
    // The answers are loaded before one is changed, so that the second, "$ 0.25", is saved again
    // with it.
    run->Load();
    run->Items().front()->Text = "$ 2.00";
    run->Hub_ResaveAll();
    run->Save(false);
    tablet.Wait(200);
    EXPECT_EQ(hub.Value("select group_concat(text order by sort) from result_item"), "$ 2.00,$ 0.25");
    // One row shows that the changed run replaced the old one and wasn't added beside it.
    EXPECT_EQ(hub.Value("select count(*) from results"), "1");
}

TEST_F(TwoTabletsTest, NothingNewMeansNoRequest) {
    Tablet tablet(first.path());
    tablet.LogIn(Teacher, Password);
    // The first log-off may still have something to send, such as who was last. The second repeats
    // it, so nothing is new.
    tablet.LogOff("Ann");
    hub.ForgetRequests();
    tablet.LogOff("Ann");
    EXPECT_EQ(hub.RequestCount(), 0);
    // With nothing to exchange, the next student can log in at once.
    EXPECT_TRUE(tablet.stage.Shows("Name:"));
}

}
}
