/*
 * Plays through what happens between tablets and the hub in a classroom: log-ins, offline play,
 * renamed or deleted students, full disks, failing networks and several devices. TestHub is the
 * server with its database, and a Tablet is one start of the program on a folder that keeps its
 * data, so a second Tablet on the same folder is the same device switched on again. Tests change
 * the hub by queries, let the tablet exchange data in LogIn, Wait, GoIn or LogOff, and compare
 * both sides. Without such a call, what was changed on one side needn't have reached the other.
 */
#include "Shortage.h"
#include "avatars/AvatarPreferences.h"
#include "host/ScanManager.h"
#include "hub/HubRecords.h"
#include "hub/SharedSettings.h"
#include "hub/TestHub.h"
#include "quenlow/hub/Tablet.h"
#include "results/XmlDataRepository.h"
#include "users/AddUser.h"

#include <gtest/gtest.h>

#include <QFile>

#include <algorithm>

namespace Quenlow {
namespace {

constexpr char Teacher[] = "smith", Password[] = "secret";

/// What happens in classrooms, and must do nobody any harm.
class ClassroomTest : public testing::Test {
protected:
    // The hook is static and refers to locals of the test that set it, so it must not outlive that
    // test.
    ~ClassroomTest() override { Tablet::SwitchOffWhen = nullptr; }

    // Has to come before account and ann, which are made by calling it.
    TestHub hub;
    const QString account = hub.AddTeacher(Teacher, Password, "smith@example.org");
    const QString ann = hub.AddStudent(account, "Ann");
    // What a tablet remembers is in here, and it is removed at the end of the test.
    QTemporaryDir first, second;

    /// Ann has done something on the first tablet that the hub doesn't know yet.
    void PlayUnsent(bool remember) {
        // Goes out of scope at the end, which switches the tablet off with Ann's run still in the
        // folder first.
        Tablet tablet(first.path());
        tablet.LogIn(Teacher, Password, remember);
        tablet.Play("Ann", 10);
    }
    // The path contains a day, so this works only while the tablets' clock stands on it.
    bool IsSetAside() const { return QFile::exists(first.path() + "/Removed/2026-03-02 Ann/Results/Results.xml"); }
};

TEST_F(ClassroomTest, WhoSkipsAndLogsInIsLeftAlone) {
    hub.AddStudent(account, "Ben");
    hub.AddStudent(account, "Cleo");
    Tablet tablet(first.path());
    tablet.LogIn(Teacher, Password);
    tablet.Wait(100);
    hub.ForgetRequests();
    tablet.LogIn(Teacher, Password);
    // The number of requests in a log-in on a tablet that already knows the class. The first
    // log-in above isn't counted, as it may need others.
    const int requests = hub.RequestCount();
    // Skips at a different moment in each round, from the second request to the last but one.
    for (int request = 2; request < requests; ++request) {
        SCOPED_TRACE(request);
        tablet.Wait(100);
        hub.ForgetRequests();
        int sentAtSkip = 0;
        Tablet::SwitchOffWhen = [&] {
            // A skip sets sentAtSkip, so it happens once in a round. It is set before the dialog
            // has closed, and what is sent from then on counts against the limit below.
            if (sentAtSkip == 0 && hub.RequestCount() >= request) {
                // The clock jumps instead of running, so the exchange gets no more than the next
                // two frames before the click.
                tablet.stage.Device().now += 11s;
                tablet.stage.Frame(2);
                tablet.stage.Click("Skip");
                sentAtSkip = hub.RequestCount();
                tablet.stage.RunUntil([&] { return !tablet.stage.Shows("Quenlow Hub"); });
                // Ann logs in while the rest of the exchange may still come in. It must not log
                // her off again.
                tablet.window->OnLogin(tablet.Student("Ann"));
            }
            return false;
        };
        tablet.LogIn(Teacher, Password);
        tablet.Wait(100);
        ASSERT_GT(sentAtSkip, 0);
        ASSERT_TRUE(tablet.window->User());
        EXPECT_EQ(tablet.window->User()->ToString(), "Ann");
        // Six more requests are allowed. A skipped exchange that simply went on would exceed this
        // in the early rounds if much of it was left.
        EXPECT_LE(hub.RequestCount(), sentAtSkip + 6)
            << "what was underway may end, and the log-in asks for her settings";
    }
}

TEST_F(ClassroomTest, ATabletThatMovesToAnotherClassTakesNoResultsAlong) {
    const QString otherAccount = hub.AddTeacher("jones", "hidden", "jones@example.org");
    const QString otherAnn = hub.AddStudent(otherAccount, "Ann");
    hub.AddStudent(otherAccount, "Bob");
    Tablet tablet(first.path());
    tablet.LogIn(Teacher, Password);
    tablet.Play("Ann", 10);
    // After this the tablet belongs to no account, and the next log-in needs no Unlock.
    tablet.window->SystemPreferences()->LeaveHub();
    tablet.LogIn("jones", "hidden");
    EXPECT_EQ(tablet.Students(), "Ann,Bob");
    // Same name, other child: the icon has to carry the id from the new account, not the one it
    // had before.
    EXPECT_EQ(tablet.Student("Ann")->HubStudentId, otherAnn);
    EXPECT_TRUE(XmlDataRepository::GetResults(*tablet.Student("Ann")).empty());
    // If the other Ann had been given the run too, two ids would be listed here.
    EXPECT_EQ(hub.Value("select group_concat(student_id) from results"), ann);
    EXPECT_EQ(hub.Value("select group_concat(student_id) from usage_data"), ann);
}

TEST_F(ClassroomTest, OnlyTheTeacherMovesATabletToAnotherAccount) {
    hub.AddStudent(account, "Ben");
    hub.AddFamily(ann, "cottage", "ann@example.org");
    // A temporary, switched off again at the end of the statement. Its remembered log-in stays in
    // the folder.
    Tablet(first.path()).LogIn(Teacher, Password, true);
    Tablet tablet(first.path());
    tablet.LogIn("ann@example.org", "cottage");
    // The family's log-in is correct, but the class stays until the teacher's password is given.
    EXPECT_EQ(tablet.Students(), "Ann,Ben");
    tablet.Unlock(Password);
    EXPECT_EQ(tablet.Students(), "Ann");
}

TEST_F(ClassroomTest, WhoElseLivesWithAStudentStaysAtHome) {
    // Ann has a brother, and a classmate who is called like him.
    hub.AddStudent(account, "Ben");
    hub.AddFamily(ann, "cottage", "ann@example.org");
    Tablet tablet(first.path());
    int hour = 10;
    // The hours 10, 11 and 12 keep the three runs apart.
    for (const char* name : {"Ann", "Ben", "Mum"}) {
        tablet.Add(name);
        tablet.Play(name, hour++);
    }
    tablet.LogIn("ann@example.org", "cottage");
    // Mum isn't entered on the hub, and there is still just one Ben, the classmate.
    EXPECT_EQ(hub.Value("select group_concat(username order by username) from students"), "Ann,Ben");
    // The brother's run must not go to the classmate who shares his name.
    EXPECT_EQ(hub.Value("select group_concat(student_id) from results"), ann);
    EXPECT_EQ(hub.Value("select group_concat(distinct student_id) from usage_data"), ann);
    // On the tablet itself nobody is removed.
    EXPECT_EQ(tablet.Students(), "Ann,Ben,Mum");
    ASSERT_TRUE(tablet.window->User());
    EXPECT_EQ(tablet.window->User()->ToString(), "Ann");
}

TEST_F(ClassroomTest, DisconnectSendsFirst) {
    PlayUnsent(true);
    Tablet tablet(first.path());
    tablet.Disconnect(Password);
    EXPECT_EQ(tablet.Students(), "");
    EXPECT_FALSE(tablet.window->UsesHub());
    // The students are gone from the tablet by now, so this is the last place where the run can
    // be.
    EXPECT_EQ(hub.Value("select group_concat(student_id) from results"), ann);
}

TEST_F(ClassroomTest, DisconnectAsksWhenItCantSend) {
    PlayUnsent(true);
    // The second argument is false for a tablet without network.
    Tablet tablet(first.path(), false);
    tablet.Disconnect(Password);
    tablet.stage.Save("disconnect-unsent.png");
    // Escape answers the question with no, so student and account have to remain.
    tablet.stage.Press(Engine::KeyEscape);
    tablet.stage.Run(500ms);
    EXPECT_EQ(tablet.Students(), "Ann");
    EXPECT_TRUE(tablet.window->UsesHub());
    tablet.Disconnect(Password);
    // Past the cross and the "No".
    for (const int key : {Engine::KeyTab, Engine::KeyTab, Engine::KeyTab, Engine::KeyReturn})
        tablet.stage.Press(key);
    tablet.stage.Run(500ms);
    EXPECT_EQ(tablet.Students(), "");
    // Even after a yes the unsent run is moved to another folder, not deleted.
    EXPECT_TRUE(IsSetAside());
}

TEST_F(ClassroomTest, WhatFoundNoRoomOnTheDiskIsSentBeforeItsStudentLeaves) {
    hub.AddTeacher("jones", "hidden", "jones@example.org");
    Tablet tablet(first.path());
    tablet.LogIn(Teacher, Password);
    {
        // Limits the size of files that the process may write. It is declared before the results
        // and so outlasts them in this block: Save finds no room, and the answers have to survive
        // elsewhere than on the disk.
        const Shortage disk(RLIMIT_FSIZE);
        const Ref<Results> results = Make<Results>(tablet.Student("Ann"), "Kopari", "Tezzaro", "Quiz");
        results->AddResponse("$ 1.50", true);
        results->Save(true);
    }
    tablet.LogIn("jones", "hidden");
    // Now the class would be replaced. The run has to be sent before Ann is removed.
    tablet.Unlock(Password);
    EXPECT_EQ(tablet.Students(), "");
    EXPECT_EQ(hub.Value("select group_concat(student_id) from results"), ann);
}

/// The disk was full from the second answer on, and the teacher logged in before there was room again.
TEST_F(ClassroomTest, ARunThatWasSentTooEarlyIsCompleted) {
    Tablet tablet(first.path());
    tablet.LogIn(Teacher, Password);
    {
        const Ref<Results> results = Make<Results>(tablet.Student("Ann"), "Kopari", "Tezzaro", "Quiz");
        results->AddResponse("$ 1.50", true);
        // The first answer still gets onto the disk, the second finds no room.
        results->StoreAnswers();
        const Shortage disk(RLIMIT_FSIZE);
        results->AddResponse("$ 0.25", false);
        results->Save(true);
        // Sends the run as it stands on the disk: one problem, 100 percent.
        tablet.LogIn(Teacher, Password);
        EXPECT_EQ(hub.Value("select concat(problems, ' ', score) from results"), "1 100");
    }
    // There is room again. The log-off has to complete the run on the hub rather than add another:
    // two problems, one of them right, make 50 percent.
    tablet.LogOff("Ann");
    EXPECT_EQ(hub.Value("select concat(problems, ' ', score) from results"), "2 50");
    // The answer that was sent before must not be there twice.
    EXPECT_EQ(hub.Value("select count(*) from result_item"), "2");
}

TEST_F(ClassroomTest, WhomTheHubHasLostIsSetAside) {
    PlayUnsent(false);
    // She was deleted by mistake, or an old backup took the hub's place. Who is entered now may be another Ann.
    hub.Query("delete from students");
    // Gets a new id, so the name is all that she shares with the Ann on the tablet.
    hub.AddStudent(account, "Ann");
    Tablet tablet(first.path());
    EXPECT_EQ(tablet.Students(), "Ann");
    // This is the new Ann, and she must not inherit the run.
    EXPECT_TRUE(XmlDataRepository::GetResults(*tablet.Student("Ann")).empty());
    EXPECT_EQ(hub.Value("select count(*) from results"), "0");
    EXPECT_TRUE(IsSetAside());
    // The error log says where the data went, so that somebody can find it.
    EXPECT_TRUE(tablet.stage.ErrorLog().contains("/Removed/2026-03-02 Ann"));
}

/// Eve uses a switch, so options that nobody touches close by themselves.
TEST_F(ClassroomTest, AFirstExchangeMayTakeLong) {
    // The account forbids guest log-ins. The tablet, which comes with rules of its own, must not
    // overwrite this.
    hub.Query("insert into system_preferences (hub_id, date, guest_logins) values (?, now(), 0)", {account});
    Tablet tablet(first.path());
    tablet.window->SetUser(tablet.Add("Eve"));
    tablet.window->ProgramPreferences()->SetScanType(ScanType::SingleSwitch);
    tablet.window->SavePreferences();
    tablet.Play("Eve", 10);
    tablet.window->UserManagement();
    bool isLate = false;
    Tablet::SwitchOffWhen = [&] {
        const auto isAboutMinutes = [](const HubServer::Request& request) {
            return request["Query"].contains("usage_data");
        };
        // The requests stay in the list, so without isLate each later call would find a match and
        // add another six minutes.
        if (!isLate && std::ranges::any_of(hub.Requests(), isAboutMinutes)) {
            isLate = true;
            // Long enough for an untouched dialog to close, right in the middle of the exchange.
            tablet.stage.Device().now += 6min;
        }
        return false;
    };
    tablet.LogIn(Teacher, Password);
    tablet.Wait(200);
    EXPECT_TRUE(isLate);
    EXPECT_EQ(tablet.Students(), "Ann,Eve");
    EXPECT_EQ(hub.Value("select guest_logins from system_preferences"), "0") << "the rules are those of the account";
}

TEST_F(ClassroomTest, WhatARenamedStudentDidOfflineIsHis) {
    PlayUnsent(false);
    // Ann is the only student here, so the query needs no condition.
    hub.Query("update students set username = 'Anna'");
    Tablet tablet(first.path());
    EXPECT_EQ(tablet.Students(), "Anna");
    // The student is recognized by the id, as the name on the tablet no longer exists on the hub.
    EXPECT_EQ(hub.Value("select group_concat(student_id) from results"), ann);
    EXPECT_EQ(hub.Value("select group_concat(student_id) from usage_data"), ann);
}

TEST_F(ClassroomTest, ASlowHubKeepsNobodyWhoseLoginIsRemembered) {
    Tablet(first.path()).LogIn(Teacher, Password, true);
    Tablet tablet(first.path());
    // The first request from now on gets no answer at all, and the list of names still has to
    // appear within 12 s.
    hub.FailAt(1, HubFailure::Silence);
    tablet.stage.Click("Log in");
    EXPECT_TRUE(tablet.stage.RunUntil([&] { return tablet.stage.Shows("Name:"); }, 12s));
}

TEST_F(ClassroomTest, StudentsGetPastAnAccountThatHasChanged) {
    Tablet(first.path()).LogIn(Teacher, Password, true);
    hub.Query("update quenlow_hub.users set password = 'new'");
    Tablet tablet(first.path());
    const Ref<ModalDialog> dialog = tablet.window->TopView().As<ModalDialog>();
    // At first the dialog can't be closed. The cross appears once the log-in has failed through no
    // fault of the students.
    EXPECT_FALSE(dialog->CloseButton());
    tablet.stage.Click("Log in");
    tablet.Settle();
    EXPECT_TRUE(tablet.stage.Shows("Incorrect password"));
    EXPECT_TRUE(dialog->CloseButton());
    // The cross has no text to click, so it is found by its place, 30 units in from the upper
    // right corner.
    tablet.stage.Click(dialog->Bounds().Right() - 30, dialog->Y() + 30);
    EXPECT_TRUE(tablet.stage.RunUntil([&] { return tablet.stage.Shows("Name:"); }));
    EXPECT_EQ(tablet.Students(), "Ann");
}

TEST_F(ClassroomTest, StudentsGetPastBoxesThatTheyHaveTouched) {
    for (const bool hasNetwork : {true, false}) {
        // Needed in each round, because the one before has changed the box and the password of the
        // remembered log-in.
        Tablet(first.path()).LogIn(Teacher, Password, true);
        Tablet tablet(first.path(), hasNetwork);
        tablet.stage.Click("Remember me");
        const Ref<HubLogin> dialog = tablet.window->TopView().As<HubLogin>();
        // Neither the cleared password nor the changed box may shut the students out, with or
        // without a network.
        dialog->Input()->SetText("");
        tablet.stage.Run(2min);
        tablet.stage.Click("Log in");
        tablet.Settle();
        EXPECT_TRUE(tablet.stage.Shows("Name:")) << hasNetwork;
    }
}

TEST_F(ClassroomTest, AFamilysChildNeedsNoNetwork) {
    hub.AddFamily(ann, "cottage", "ann@example.org");
    for (const bool isRemembered : {false, true}) {
        // A new folder for each round, or the second would start with the account of the first.
        QTemporaryDir folder;
        Tablet(folder.path()).LogIn("ann@example.org", "cottage", isRemembered);
        // From here on every request is refused, so whatever follows has to come from the folder.
        hub.FailFrom(1, HubFailure::Refused);
        Tablet tablet(folder.path());
        tablet.stage.Click(isRemembered ? "Log in" : "Skip");
        tablet.Settle();
        ASSERT_TRUE(tablet.window->User());
        EXPECT_EQ(tablet.window->User()->ToString(), "Ann");
        EXPECT_FALSE(tablet.stage.Shows("Name:"));
        // The next round begins with a log-in that needs the hub.
        hub.Recover();
    }
}

TEST_F(ClassroomTest, RunsThatBeganInTheSameSecondAreTwo) {
    Tablet tablet(first.path());
    tablet.LogIn(Teacher, Password);
    tablet.Play("Ann", 10);
    // The same hour again, so both runs have the same start and can't be told apart by it.
    tablet.Play("Ann", 10);
    tablet.LogIn(Teacher, Password);
    EXPECT_EQ(hub.Value("select count(*) from results"), "2");
    // Two answers from each run.
    EXPECT_EQ(hub.Value("select count(*) from result_item"), "4");
}

TEST_F(ClassroomTest, ARunThatWasCutOffIsSentOnce) {
    {
        Tablet tablet(first.path());
        tablet.LogIn(Teacher, Password);
        const Ref<Results> run = Make<Results>(tablet.Student("Ann"), "Kopari", "Tezzaro");
        for (const bool correct : {true, true, false}) {
            run->AddResponse("$ 1.50", correct);
            // Writes the answers so far, while the run itself is never saved as finished.
            run->StoreAnswers();
        }
        EXPECT_EQ(hub.Value("select count(*) from results"), "0") << "it goes on";
    }
    // The first start sends the run that was cut off. The second must not send it again.
    for (int start = 0; start < 2; ++start) {
        Tablet tablet(first.path());
        tablet.LogIn(Teacher, Password);
        // Two of three answers are right, which is 66.67 percent and 66 after floor.
        EXPECT_EQ(hub.Value("select group_concat(problems, ' ', floor(score)) from results"), "3 66");
        EXPECT_EQ(hub.Value("select count(*) from result_item"), "3");
    }
}

TEST_F(ClassroomTest, AChangeCountsWhateverTheClockSays) {
    // Each device has met the hub since the last change, and is offline when the next one is made on it.
    const struct {
        // The device is a reference, since a QTemporaryDir can't be copied. If changes were
        // compared by their dates, the first, made on a clock ten years fast, would beat the three
        // after it.
        QTemporaryDir& device;
        int year, debounce;
    } changes[] = {{first, 2036, 1}, {second, 2026, 2}, {first, 1970, 3}, {second, 2026, 1}};
    for (const auto& [device, year, debounce] : changes) {
        SCOPED_TRACE(year);
        Tablet tablet(device.path());
        tablet.stage.Device().start.setDate(QDate(year, 1, 2));
        // Fetches the last change from the other device, so the next one is made with knowledge of
        // it.
        tablet.LogIn(Teacher, Password);
        tablet.stage.Device().network = false;
        tablet.SetDebounce("Ann", debounce);
        tablet.stage.Device().network = true;
        tablet.LogIn(Teacher, Password);
        // A newer change on the tablet must survive the exchange, whichever date it carries.
        EXPECT_EQ(tablet.Debounce("Ann"), debounce);
    }
}

/// A hat tells whose look it is.
void SetHat(Tablet& tablet, const QString& student, const QString& hat) {
    // Reads the whole look and changes the hat alone, so the rest is saved as it was.
    const Ref<AvatarPreferences> look = Make<AvatarPreferences>(*tablet.window, *tablet.Student(student));
    HubAvatarPreferences chosen = look->ToHub();
    chosen.hat_id = hat;
    look->CopyFrom(chosen);
    look->Save();
}

// Tells apart a student who isn't on the tablet, one without a look, and a hat. HasAvatar is asked
// before the preferences are made.
std::string Hat(Tablet& tablet, const QString& student) {
    const Ref<UserIcon> found = tablet.Student(student);
    return !found               ? "nobody"
           : found->HasAvatar() ? Make<AvatarPreferences>(*tablet.window, *found)->ToHub().hat_id.toStdString()
                                : "no look";
}

TEST_F(ClassroomTest, ALookFromBeforeTheAccountFollows) {
    for (const bool isOld : {false, true}) {
        SCOPED_TRACE(isOld ? "an undated one" : "a new one");
        const QString name = isOld ? "Eve" : "Zoe";
        {
            Tablet tablet(first.path());
            tablet.Add(name);
            SetHat(tablet, name, "hat1");
            if (isOld) {
                const Ref<AvatarPreferences> look = Make<AvatarPreferences>(*tablet.window, *tablet.Student(name));
                look->File().DeleteValue("Preferences", "LastSaveDate");
                look->File().DeleteValue("Preferences", "HubNews");
                // The qualified call runs the Save of the base class and bypasses an override, so
                // the two values stay deleted.
                look->BasePreferences::Save();
            }
            tablet.LogIn(Teacher, Password);
        }
        Tablet tablet(second.path());
        tablet.LogIn(Teacher, Password);
        // The look was chosen before the student was on the hub, and still it has to reach a
        // second device.
        EXPECT_EQ(Hat(tablet, name), "hat1");
        EXPECT_EQ(Hat(tablet, "Ann"), "no look") << "she hasn't chosen any";
    }
}

TEST_F(ClassroomTest, ANewLookStays) {
    Tablet tablet(first.path());
    tablet.LogIn(Teacher, Password);
    SetHat(tablet, "Ann", "hat1");
    // Brings hat1 to the hub, so that there is a row for the next query to change.
    tablet.Wait(200);
    // From a tablet whose clock is fast.
    hub.Query("update avatar_preferences set hat_id = 'hat2', date = '2036-03-02 23:00:00'");
    SetHat(tablet, "Ann", "hat3");
    // The next one is chosen while that is on its way.
    SetHat(tablet, "Ann", "hat4");
    tablet.Wait(300);
    // The date from the fast clock must not bring hat2 back, and the answer to hat3 must not undo
    // hat4.
    EXPECT_EQ(Hat(tablet, "Ann"), "hat4");
    EXPECT_EQ(hub.Value("select hat_id from avatar_preferences"), "hat4");
    // Sets no date, and the tablet still has to notice the change.
    hub.Query("update avatar_preferences set hat_id = 'hat5'");
    tablet.LogIn(Teacher, Password);
    EXPECT_EQ(Hat(tablet, "Ann"), "hat5");

    const QString ben = hub.AddStudent(account, "Ben");
    const Ref<AvatarPreferences> look = Make<AvatarPreferences>(*tablet.window, *tablet.Student("Ann"));
    // Sends Ann's look to Ben's id directly. The tablet first learns of Ben in the log-in below.
    Window::RunRoutine(SharedSettings::SendTo(ben, look, Make<HubRun>()));
    tablet.Wait(200);
    tablet.LogIn(Teacher, Password);
    EXPECT_EQ(Hat(tablet, "Ben"), "hat5");
}

TEST_F(ClassroomTest, WhoIsAddedOnASecondTabletBringsHisSettings) {
    Tablet tablet(first.path());
    tablet.LogIn(Teacher, Password);
    // Entered after the log-in, so the tablet doesn't know her when she is added by hand.
    const QString eve = hub.AddStudent(account, "Eve");
    hub.Query("update software_preferences set date = now(), pref_data = ? where student_id = ?",
              {R"({"QuizProblems":"20"})", eve});
    hub.Query("insert into user_preferences (student_id, date, password, music_volume) values (?, now(), 'owl', 40)",
              {eve});
    // Goes through the pages of the dialog as a student would. The last one has to find the Eve of
    // the hub instead of making another.
    Make<AddUser>(*tablet.window);
    tablet.stage.Run(1s);
    tablet.stage.Type("Eve");
    tablet.stage.Run(300ms);
    tablet.stage.Click("Next");
    tablet.stage.Run(1s);
    tablet.stage.Click(638, 200);
    tablet.stage.Run(1s);
    tablet.stage.Click("Finish");
    tablet.Wait(300);
    const Ref<Kopari::KopPreferences> settings = tablet.window->Settings();
    ASSERT_TRUE(tablet.window->User());
    EXPECT_EQ(tablet.window->User()->ToString(), "Eve");
    EXPECT_EQ(settings->QuizProblems(), 20);
    EXPECT_EQ(settings->MusicVolume(), 40);
    EXPECT_EQ(settings->Password(), "owl");
    // The query gave no value for this one, so it keeps its default.
    EXPECT_EQ(settings->SoundEffectsVolume(), 100);
}

TEST_F(ClassroomTest, WhatAStudentBeganWithFollowsHim) {
    // On the web Ben was given a password, and nothing else.
    hub.Query("insert into user_preferences (student_id, date, password) values (?, now(), 'owl')",
              {hub.AddStudent(account, "Ben")});
    for (QTemporaryDir* device : {&first, &second}) {
        Tablet tablet(device->path());
        const Ref<Kopari::KopPreferences> settings = tablet.window->Settings();
        // Just the first device has these settings. On the second they can only come from the hub.
        if (device == &first) {
            // The guest's, with which everybody begins.
            settings->SetCountry(Kopari::CountryType::Canada);
            settings->SetMusicVolume(30);
            settings->SetScanType(ScanType::SingleSwitch);
            tablet.window->SavePreferences();
        }
        tablet.LogIn(Teacher, Password);
        for (const char* name : {"Ann", "Ben"}) {
            tablet.window->SetUser(tablet.Student(name));
            // Follows from the country set above, Canada.
            EXPECT_FALSE(settings->UsCurrency()) << name;
            EXPECT_EQ(settings->MusicVolume(), 30) << name;
            EXPECT_EQ(settings->ScanType(), ScanType::SingleSwitch) << name;
        }
        // The loop ended with Ben. His password from the web has to stand beside what he took over
        // from the guest.
        EXPECT_EQ(settings->Password(), "owl");
    }
}

TEST_F(ClassroomTest, TwoChildrenOfOneNameAreTwo) {
    // The ids are in the order of entry, and names below has the same order, so index i means the
    // same child in both.
    const QStringList ids{ann, hub.AddStudent(account, "Emma"), hub.AddStudent(account, "Emma")};
    // She is also in a class list of another program.
    hub.Query("insert into software_preferences (student_id, software_id) values (?, 'OTHER')", {ids[1]});
    // On the tablet the second Emma gets a number, as two students can't have one name there.
    const QStringList names{"Ann", "Emma", "Emma2"};
    // The first device comes again at the end and must still match the same children.
    for (QTemporaryDir* device : {&first, &second, &first}) {
        Tablet tablet(device->path());
        tablet.LogIn(Teacher, Password);
        EXPECT_EQ(tablet.Students().toStdString(), names.join(',').toStdString());
        for (int i = 0; i < names.size(); ++i) {
            EXPECT_EQ(tablet.Student(names[i])->HubStudentId, ids[i]);
            // True in the first round alone. Each child gets a hat, a debounce and an hour from
            // its index, so a mix-up of the two Emmas shows at once.
            if (device == &first && Hat(tablet, names[i]) == "no look") {
                SetHat(tablet, names[i], QString("hat%1").arg(i));
                tablet.SetDebounce(names[i], i);
                tablet.Play(names[i], 10 + i);
            }
            EXPECT_EQ(Hat(tablet, names[i]), "hat" + std::to_string(i));
            EXPECT_EQ(tablet.Debounce(names[i]), i);
        }
        // Sends what was set above, for the second device to find.
        tablet.LogOff("Ann");
    }
    for (const QString& id : ids)
        EXPECT_EQ(hub.Value("select count(*) from results where student_id = ?", {id}), "1");
    // Removes the first Emma. The other, who was Emma2 until now, gets the plain name and has to
    // keep her own hat2.
    hub.Query("delete from students where student_id = ?", {ids[1]});
    Tablet tablet(second.path());
    EXPECT_EQ(tablet.Students(), "Ann,Emma");
    EXPECT_EQ(Hat(tablet, "Emma"), "hat2") << "who is the only one needs no number any more";
}

TEST_F(ClassroomTest, WhoLogsInHasHisSettingsOfNow) {
    Tablet(first.path()).LogIn(Teacher, Password);
    Tablet tablet(first.path());
    tablet.GoIn();
    // Creates the look that the queries below change.
    SetHat(tablet, "Ann", "hat1");
    for (int lesson = 1; lesson <= 3; ++lesson) {
        SCOPED_TRACE(lesson);
        tablet.window->LogOff();
        tablet.Settle();
        tablet.Wait(200);
        // Makes what the tablet learned at the last exchange ten minutes old.
        tablet.stage.Run(10min);
        // On another tablet, while this one offers her the log-in.
        hub.Query("update user_preferences set scan_type = 'Single', music_volume = ?", {QString::number(lesson)});
        hub.Query("update avatar_preferences set hat_id = ?", {QString("hat%1").arg(10 + lesson)});
        // All values depend on the lesson. In the second, 2, 20 and hat12 are expected, so
        // settings left from the first would be noticed.
        hub.Query("update software_preferences set pref_data = json_set(pref_data, '$.QuizProblems', ?)",
                  {QString::number(10 * lesson)});
        tablet.GoIn();
        const Ref<Kopari::KopPreferences> settings = tablet.window->Settings();
        EXPECT_EQ(settings->MusicVolume(), lesson);
        EXPECT_EQ(settings->QuizProblems(), 10 * lesson);
        // Asks what is in use, not just what is stored.
        EXPECT_EQ(tablet.window->ScanManager()->ScanType(), ScanType::SingleSwitch);
        EXPECT_EQ(Hat(tablet, "Ann"), "hat" + std::to_string(10 + lesson));
    }
}

TEST_F(ClassroomTest, AHubInTroubleHoldsNobodyUp) {
    Tablet(first.path()).LogIn(Teacher, Password);
    Tablet tablet(first.path());
    tablet.GoIn();
    // Tries each way of failing. This relies on Silence being the last value of HubFailure.
    for (int how = 0; how <= int(HubFailure::Silence); ++how) {
        SCOPED_TRACE(how);
        const int volume = 10 + how;
        // Something that the hub hasn't heard of yet.
        tablet.stage.Device().network = false;
        tablet.window->ProgramPreferences()->SetMusicVolume(volume);
        tablet.window->SavePreferences();
        tablet.window->LogOff();
        tablet.Settle();
        tablet.stage.Click("Skip");
        tablet.Settle();
        tablet.stage.Device().network = true;
        tablet.stage.Run(10min);
        // The failure hits the first, second or third request by turns.
        hub.FailAt(1 + how % 3, HubFailure(how));
        // The log-in waits about two seconds for the hub and then goes on without it.
        EXPECT_LT(tablet.GoIn(), 2200ms);
        // The tablet's own change is newer than what the hub has, so it must not be replaced.
        EXPECT_EQ(tablet.window->ProgramPreferences()->MusicVolume(), volume);
        hub.Recover();
        tablet.window->LogOff();
        tablet.Settle();
        // The hub works again, and this log-off has delivered what was waiting.
        EXPECT_EQ(hub.Value("select music_volume from user_preferences"), QString::number(volume));
        // The next round expects somebody to be logged in.
        tablet.GoIn();
    }
}

TEST_F(ClassroomTest, WhatComesTooLateChangesNothingInAGame) {
    Tablet(first.path()).LogIn(Teacher, Password);
    hub.Query("update user_preferences set music_volume = 40");
    Tablet tablet(first.path(), false);
    tablet.stage.Click("Skip");
    tablet.Settle();
    tablet.stage.Device().network = true;
    // What is asked now leaves the tablet only in `Wait`.
    tablet.stage.Click("OK");
    // Just before the two seconds are over the tablet still waits for an answer. After 200 ms more
    // it lets Ann in with the settings it has.
    tablet.stage.Run(1900ms);
    EXPECT_TRUE(tablet.stage.Shows("Name:"));
    tablet.stage.Save("login-waits.png");
    tablet.stage.Run(200ms);
    EXPECT_FALSE(tablet.stage.Shows("Name:"));
    // Now the answer arrives, during her game. The volume must stay at 100 until her next log-in,
    // which brings the 40.
    tablet.Wait(200);
    EXPECT_EQ(tablet.window->ProgramPreferences()->MusicVolume(), 100);
    tablet.window->LogOff();
    tablet.Settle();
    tablet.GoIn();
    EXPECT_EQ(tablet.window->ProgramPreferences()->MusicVolume(), 40);
}

TEST_F(ClassroomTest, TheFrameStaysWhereItIsWhenHisSettingsCome) {
    Tablet(first.path()).LogIn(Teacher, Password);
    hub.Query("update user_preferences set scan_type = 'Double'");
    Tablet tablet(first.path());
    tablet.stage.Press(Engine::KeySpace);
    tablet.stage.Run(1s);
    // Taken after the press has placed the frame and before the new settings arrive.
    const QImage before = tablet.stage.Picture();
    hub.ForgetRequests();
    tablet.Wait(200);
    // Without an exchange the comparison of the pictures would prove nothing.
    EXPECT_GT(hub.RequestCount(), 0);
    EXPECT_EQ(tablet.stage.Picture(), before);
    // Chooses what the frame was on, which must still lead in.
    tablet.stage.Press(Engine::KeyReturn);
    tablet.WaitUntilIn();
}

TEST_F(ClassroomTest, ThePressThatAsksForHisSettingsMovesTheFrame) {
    {
        Tablet tablet(first.path());
        tablet.LogIn(Teacher, Password);
        hub.Query("update user_preferences set scan_type = 'Double'");
        // Brings the new scan type onto the tablet, so that the next start can be scanned without
        // the hub.
        tablet.LogIn(Teacher, Password);
    }
    Tablet tablet(first.path(), false);
    tablet.stage.Click("Skip");
    tablet.Settle();
    tablet.stage.Device().network = true;
    hub.ForgetRequests();
    // The same press starts the request and has to move the frame. It must not be used up by the
    // asking.
    tablet.stage.Press(Engine::KeySpace);
    tablet.Wait(200);
    EXPECT_GT(hub.RequestCount(), 0);
    // The frame is on something, also after the settings have come.
    EXPECT_TRUE(tablet.window->ScanManager()->CurrentScannable());
}

/// The tablet has offered Ann the log-in since the morning.
TEST_F(ClassroomTest, WhatIsNewOnTheHubOpensTheDoor) {
    Tablet(first.path()).LogIn(Teacher, Password);
    // The state in before reaches the tablet at its start, the one in after is set on the hub
    // while the log-in is shown. Just one or the other lets Ann in with the means given by
    // hasSwitch.
    const struct {
        const char *before, *after;
        bool hasSwitch;
    } cases[] = {{"scan_type = 'Disabled'", "scan_type = 'Single'", true},
                 {"scan_type = 'Double'", "scan_type = 'Single'", true},
                 {"password = 'owl'", "password = ''", false}};
    for (const auto& [before, after, hasSwitch] : cases) {
        SCOPED_TRACE(before);
        hub.Query(QString("update user_preferences set ") + before);
        Tablet tablet(first.path());
        tablet.Wait(100);
        tablet.stage.Run(10min);
        hub.Query(QString("update user_preferences set ") + after);
        // With a switch the frame may need several rounds before it is on the right place. The
        // limit of 30 ends the loop if the door stays shut, and the check below fails then.
        for (int i = 0; i < 30 && tablet.stage.Shows("Name:"); ++i) {
            hasSwitch ? tablet.stage.Press(Engine::KeySpace) : tablet.stage.Click("OK");
            tablet.Wait(60);
            tablet.stage.Run(1500ms);
        }
        EXPECT_FALSE(tablet.stage.Shows("Name:"));
    }
}

TEST_F(ClassroomTest, ANewPasswordIsRightAtOnce) {
    Tablet(first.path()).LogIn(Teacher, Password);
    hub.Query("update user_preferences set password = 'owl'");
    Tablet tablet(first.path());
    tablet.Wait(100);
    // Waits for either outcome, so false means that the password was refused and not merely that
    // nothing has happened yet.
    const auto opens = [&tablet](const char* password) {
        tablet.Enter("Password:", password);
        EXPECT_TRUE(
            tablet.RunUntil([&] { return !tablet.stage.Shows("Name:") || tablet.stage.Shows("Invalid Password!"); }));
        return !tablet.stage.Shows("Name:");
    };
    EXPECT_FALSE(opens("cat"));
    hub.Query("update user_preferences set password = 'cat'");
    // The hub already has the new password, but the question about it fails, so the tablet goes by
    // the old one.
    hub.FailAt(1, HubFailure::Exception);
    EXPECT_FALSE(opens("cat"));
    hub.Recover();
    // The same input is right as soon as the hub can be asked.
    EXPECT_TRUE(opens("cat"));
}

/// His password may begin with what Ann's switch sends.
TEST_F(ClassroomTest, NothingNewComesBetweenATeacherAndHisPassword) {
    Tablet(first.path()).LogIn(Teacher, Password);
    hub.Query("update user_preferences set scan_type = 'Single'");
    Tablet tablet(first.path());
    tablet.Wait(100);
    tablet.stage.Run(10min);
    hub.ForgetRequests();
    tablet.stage.Click("Log in");
    // Opens the teacher's dialog while the answer with Ann's settings is still on its way.
    tablet.window->Dialogs().TeacherPassword(*tablet.window, CommandInfo::Create());
    tablet.stage.Run(500ms);
    ASSERT_TRUE(tablet.stage.Shows("Enter Password"));
    tablet.Wait(200);
    // Makes sure that the settings were asked for. Otherwise it would be no wonder that scanning
    // is still off.
    EXPECT_GT(hub.RequestCount(), 0);
    EXPECT_EQ(tablet.window->ScanManager()->ScanType(), ScanType::Disabled);
    tablet.stage.Press(Engine::KeyEscape);
    tablet.Wait(50);
    EXPECT_FALSE(tablet.stage.Shows("Enter Password"));
    // What was held back takes effect once the dialog is closed.
    EXPECT_EQ(tablet.window->ScanManager()->ScanType(), ScanType::SingleSwitch);
}

TEST_F(ClassroomTest, ALongNameCanBeTyped) {
    constexpr char Name[] = "Maximilian Schmidt-Rottluff";
    hub.AddStudent(account, Name);
    Tablet(first.path()).LogIn(Teacher, Password);
    // The name has to be typed instead of chosen, so the box must take all 27 characters, with the
    // blank and the hyphen.
    hub.Query("update system_preferences set must_type_username = 1");
    Tablet tablet(first.path());
    tablet.Enter("Name:", Name);
    tablet.WaitUntilIn();
}

TEST_F(ClassroomTest, APasswordOfTodayIsAskedFor) {
    Tablet(first.path()).LogIn(Teacher, Password);
    Tablet tablet(first.path());
    tablet.Wait(100);
    tablet.stage.Run(10min);
    // In the first round Ann is asked for a password that the tablet didn't know of. In the second
    // "owl" is still in the box when the hub changes to "cat", so the click on OK is refused.
    for (const auto& [password, answer] : {std::pair("owl", "Password:"), {"cat", "Invalid Password!"}}) {
        hub.Query("update user_preferences set password = ?", {password});
        tablet.stage.Click("OK");
        EXPECT_TRUE(tablet.RunUntil([&] { return tablet.stage.Shows(answer); }));
        tablet.stage.Run(1s);
        // Typed but not confirmed. The click of the next round sends it.
        tablet.stage.Type(password);
        tablet.stage.Run(10min);
    }
    hub.Query("update user_preferences set password = ''");
    // The password is gone from the hub, so what is left in the box must not matter.
    tablet.GoIn();
    EXPECT_EQ(tablet.window->ProgramPreferences()->Password(), "");
}

TEST_F(ClassroomTest, AFamilysTabletThatStaysOnFollowsItsChild) {
    hub.AddFamily(ann, "cottage", "ann@example.org");
    Tablet(first.path()).LogIn("ann@example.org", "cottage");
    Tablet tablet(first.path());
    // Logs off and expects Ann to be in again without any question. A failed ASSERT leaves this
    // lambda, not the whole test.
    const auto logOff = [&tablet] {
        tablet.window->LogOff();
        EXPECT_TRUE(tablet.RunUntil([&] { return !tablet.stage.Shows("Quenlow Hub"); }));
        tablet.Settle();
        ASSERT_TRUE(tablet.window->User());
        EXPECT_EQ(tablet.window->User()->ToString(), "Ann");
        EXPECT_FALSE(tablet.stage.Shows("Name:") || tablet.stage.Shows("Quenlow Hub"));
    };
    hub.Query("update user_preferences set music_volume = 40");
    logOff();
    EXPECT_EQ(tablet.window->ProgramPreferences()->MusicVolume(), 40);
    hub.Query("update user_preferences set music_volume = 50");
    // The 50 can't arrive in any of these rounds, and still the child must not be kept waiting at
    // a dialog.
    for (const HubFailure how : {HubFailure::Silence, HubFailure::Exception, HubFailure::Refused}) {
        hub.FailFrom(1, how);
        logOff();
        hub.Recover();
    }
    tablet.stage.Device().network = false;
    logOff();
    // The last volume that came through stays in use.
    EXPECT_EQ(tablet.window->ProgramPreferences()->MusicVolume(), 40);
    tablet.stage.Device().network = true;
    logOff();
    EXPECT_EQ(tablet.window->ProgramPreferences()->MusicVolume(), 50);
}

TEST_F(ClassroomTest, MinutesAreThoseOfTheChildWhoPlayed) {
    const QString jones = hub.AddTeacher("jones", "hidden", "jones@example.org");
    hub.AddStudent(jones, "Ann");
    // Gives the teacher's name and the start in minutes of the day, so 10 o'clock is "smith 600"
    // and 11 o'clock "jones 660". The condition on stop leaves out times that did not last ten
    // minutes.
    const auto minutes = [this](const QString& student) {
        return hub
            .Value("select group_concat(username, ' ', start order by start) from usage_data "
                   "join quenlow_hub.users on user_id = hub_id where student_id = ? and stop = start + 10",
                   {student})
            .toStdString();
    };
    {
        Tablet tablet(first.path());
        tablet.LogIn(Teacher, Password);
        tablet.stage.Device().network = false;
        tablet.Play("Ann", 10);
        tablet.stage.Device().network = true;
        // The minutes were played offline and are still unsent when the tablet leaves the account.
        tablet.window->SystemPreferences()->LeaveHub();
        tablet.LogIn("jones", "hidden");
        EXPECT_EQ(minutes(ann), "smith 600") << "the tablet has changed to another class";
    }
    hub.AddFamily(ann, "cottage", "ann@example.org");
    {
        Tablet tablet(second.path());
        tablet.LogIn("ann@example.org", "cottage");
        // The child changes teachers while the family's tablet is on, so the tablet plays on
        // without knowing it.
        hub.Query("update students set hub_id = ? where student_id = ?", {jones, ann});
        tablet.Play("Ann", 11);
    }
    // One start of the tablet, which sends what was left.
    Tablet(second.path());
    EXPECT_EQ(minutes(ann), "smith 600,jones 660") << "the child has another teacher now";
    const QString ben = hub.AddStudent(account, "Ben");
    QTemporaryDir third;
    {
        Tablet tablet(third.path());
        tablet.LogIn(Teacher, Password);
        tablet.stage.Device().network = false;
        tablet.Play("Ben", 12);
    }
    hub.Query("delete from students where student_id = ?", {ben});
    const QString otherBen = hub.AddStudent(account, "Ben");
    // Two starts, so that the minutes of the deleted Ben don't reach his namesake with the second
    // one either.
    Tablet(third.path());
    Tablet(third.path());
    EXPECT_EQ(minutes(otherBen), "") << "another child has the same name";
}

TEST_F(ClassroomTest, AnAccentMakesAnotherName) {
    const QString zoe = hub.AddStudent(account, "Zo\u00eb");
    Tablet tablet(first.path());
    tablet.Add("Zoe");
    tablet.Play("Zoe", 10);
    tablet.LogIn(Teacher, Password);
    // Two students, not one: the Zoe of the tablet was added to the hub.
    EXPECT_EQ(tablet.Students(), "Ann,Zoe,Zo\u00eb");
    EXPECT_EQ(hub.Value("select count(*) from results where student_id = ?", {zoe}), "0");
    EXPECT_EQ(hub.Value("select count(*) from results"), "1");
}

TEST_F(ClassroomTest, ANameThatCantBeWrittenSoHereIsTheSame) {
    const struct {
        // The names differ in a blank, a tab, a no-break space, a slash, an apostrophe and a
        // combining accent. The right side is how the tablet writes them.
        const char *onHub, *here;
    } names[] = {{"Bob ", "Bob"}, {"Cleo\t", "Cleo"},   {"Dora\u00a0", "Dora"},
                 {"A/B", "A-B"},  {"O’Neil", "O'Neil"}, {"Zoe\u0308", "Zo\u00eb"}};
    Tablet tablet(first.path());
    QStringList ids;
    for (const auto& [onHub, here] : names) {
        ids += hub.AddStudent(account, onHub);
        tablet.Add(here);
        tablet.Play(here, 10);
    }
    // The second log-in must neither enter anybody again nor send a run twice.
    for (int time = 0; time < 2; ++time) {
        tablet.LogIn(Teacher, Password);
        // Ann and the six from the list.
        EXPECT_EQ(hub.Value("select count(*) from students"), "7");
        EXPECT_EQ(tablet.Students(), "A-B,Ann,Bob,Cleo,Dora,O'Neil,Zo\u00eb");
        for (const QString& id : ids)
            EXPECT_EQ(hub.Value("select count(*) from results where student_id = ?", {id}), "1") << id.toStdString();
    }
}

/// They are on the device since an apostrophe could still make two names of one.
TEST_F(ClassroomTest, TwoWhoDifferInAnApostropheStayTwo) {
    const QStringList names{"O’Neil", "O'Neil"};
    // The hub knows the first, the second or both of them. Whoever is missing has to be added
    // beside the other.
    for (const QStringList& onHub : {names.first(1), names.last(1), names}) {
        SCOPED_TRACE(onHub.join(' ').toStdString());
        hub.Query("delete from students");
        hub.Query("delete from results");
        for (const QString& name : onHub)
            hub.AddStudent(account, name);
        const QTemporaryDir folder;
        Tablet tablet(folder.path());
        for (int i = 0; i < 2; ++i) {
            // The folder is made directly, since these names come from a time before today's rules
            // for new ones.
            QDir().mkpath(folder.filePath("Users/" + names[i]));
            // The debounce marks who is who: the one with debounce 1 played at 11.
            tablet.SetDebounce(names[i], i);
            tablet.Play(names[i], 10 + i);
        }
        for (int time = 0; time < 2; ++time) {
            tablet.LogIn(Teacher, Password);
            EXPECT_EQ(hub.Value("select count(*) from students"), "2");
            EXPECT_EQ(tablet.Students(), "O'Neil,O’Neil") << "nobody gets another name";
            // Works out from the debounce at which hour the student played and compares it with
            // the run under his id. Both texts end with the hour, which makes 13 characters.
            for (const Ref<UserIcon>& student : tablet.window->UserManager()->ListUserIcons())
                EXPECT_EQ(hub.Value("select group_concat(date_format(date, '%Y-%m-%d %H')) from results "
                                    "where student_id = ?",
                                    {student->HubStudentId}),
                          Tablet::OnHub(10 + tablet.Debounce(student->ToString())).left(13));
        }
    }
}

TEST_F(ClassroomTest, AFamilyGetsToItsChildHoweverHerNameIsWritten) {
    hub.AddStudent(account, "Cleo");
    // On the tablet both are written "Cleo". Only the family's account tells which of them is
    // meant.
    hub.AddFamily(hub.AddStudent(account, "Cleo\t"), "cottage", "cleo@example.org");
    Tablet tablet(first.path());
    tablet.Add("Cleo");
    tablet.Play("Cleo", 10);
    tablet.LogIn("cleo@example.org", "cottage");
    EXPECT_EQ(tablet.Students(), "Cleo");
    EXPECT_TRUE(tablet.window->SystemPreferences()->Hub_SingleUser);
    // The run went to the family's own child and not to the classmate with the plain name.
    EXPECT_EQ(hub.Value("select username from results join students using (student_id)"), "Cleo\t");
}

TEST_F(ClassroomTest, TwoTabletsEnterAStudentOnce) {
    Tablet tablet(first.path());
    tablet.Add("Eve");
    // The other one is faster by a moment: this one has just heard that there is no Eve.
    bool isEntered = false;
    Tablet::SwitchOffWhen = [&] {
        const auto isAboutEve = [](const HubServer::Request& request) { return request["ParamList"].contains("Eve"); };
        // One request with her name means that the tablet has asked for her but not yet entered
        // her. At this point the other tablet gets ahead.
        if (!isEntered && std::ranges::count_if(hub.Requests(), isAboutEve) == 1) {
            isEntered = true;
            hub.AddStudent(account, "Eve");
        }
        return false;
    };
    tablet.LogIn(Teacher, Password);
    EXPECT_TRUE(isEntered);
    EXPECT_EQ(hub.Value("select count(*) from students where username = 'Eve'"), "1");
}

TEST_F(ClassroomTest, WhatWaitsOnTheTabletGoesWithTheNextLogOff) {
    hub.AddStudent(account, "Ben");
    {
        Tablet tablet(first.path());
        tablet.LogIn(Teacher, Password);
        tablet.stage.Device().network = false;
        tablet.Play("Ann", 10);
    }
    // The account can't be verified at the start any more, but results still belong to its students.
    hub.Query("update quenlow_hub.users set password = 'new'");
    Tablet tablet(first.path());
    // The start couldn't log in with the old password, so nothing was sent.
    EXPECT_EQ(hub.Value("select count(*) from results"), "0");
    tablet.stage.Device().network = false;
    // Changed offline, so it waits on the tablet together with the run.
    tablet.SetDebounce("Ann", 2);
    tablet.stage.Device().network = true;
    // Ben's log-off has to send what belongs to Ann as well.
    tablet.LogOff("Ben");
    EXPECT_EQ(hub.Value("select count(*) from results"), "1");
    EXPECT_EQ(hub.Value("select debounce from user_preferences where student_id = ?", {ann}), "2");
}

}
}
