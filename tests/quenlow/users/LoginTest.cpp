/*
 * Plays whole log-ins by touch, by typed keys and with one or two switches, and checks who is
 * logged in afterwards. What has to last lies in a temporary folder: AddStudents writes students
 * and settings there with one window, and Start replaces that window by one that reads them
 * afresh. The tests act through the stage and read the result from the screen, the window or its
 * ScanManager. Pauses and repeated presses are part of the cases, since the dialog judges by them
 * who is there. Some tests also take files away for a while, or put a slow hub behind the dialog.
 */
#include "Stage.h"
#include "controls/Keyboard.h"
#include "engine/Texture.h"
#include "files/FilePath.h"
#include "host/ScanManager.h"
#include "suite/KopWindow.h"
#include "users/NoHub.h"
#include "users/OneSwitch.h"
#include "users/SilentItems.h"
#include "users/SystemPreferences.h"
#include "users/TeacherPasswordBox.h"
#include "users/UserDialogs.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

#include <QDir>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <set>

namespace Quenlow {

namespace {

/// The suite, for a class of up to three if a test wants that.
class LoginWindow : public Kopari::KopWindow {
public:
    void Init(int maxClassSize) {
        // Set before the base is initialised, so that MaxClassSize already gives the right number
        // to whatever asks for it in there.
        _maxClassSize = maxClassSize;
        KopWindow::Init({});
    }
    void OnStartup() override {
        // The dialogs are added before the base starts up, so they are in place for anything that
        // its startup opens.
        AddUserDialogs(Dialogs());
        KopWindow::OnStartup();
    }
    int MaxClassSize() const override { return _maxClassSize; }
    bool HandleCommand(const CommandInfo& command) override {
        // Counts the command and still hands it on, so the window behaves as it would without the
        // count.
        unlocked += command == unlock;
        return KopWindow::HandleCommand(command);
    }

    /// What the teacher's password leads to, and how often it did.
    const CommandInfo unlock = CommandInfo::Create();
    // Each window begins at 0. A test that unlocks several times with one window has to set it
    // back itself.
    int unlocked = 0;

private:
    int _maxClassSize = 1;
};

/// A hub that takes its time.
struct SlowHub : NoHub {
    static Engine::Routine Answer(TimeSpan at) {
        // A named local lives in the frame of the coroutine for as long as it is suspended. It
        // holds the time by value, so nothing refers to the caller or to the hub.
        const std::function<bool()> hasCome = [at] { return Window::Now() >= at; };
        co_await Engine::Until(hasCome);
    }
    Engine::Routine MeetStudent(Ref<UserIcon>, Ref<HubRun>) override { return Answer(Window::Now() + delay); }

    TimeSpan delay = 1h;
};

/// A device on which Ann, Ben and Carla log in.
class LoginTest : public testing::Test {
protected:
    /// Starts the program anew, as on the next morning.
    void Start(int maxClassSize = 1) {
        // The old program has to be gone before the new one begins. Without these two lines the
        // new Stage would be made while the old one is still alive, as an assignment frees the old
        // value last, and both would work on the same folder. The window goes before the stage
        // that it was started on.
        window = nullptr;
        stage = nullptr;
        stage = std::make_unique<Stage>(folder.path());
        window = stage->Start<LoginWindow>(maxClassSize);
        stage->Run(1s);
    }
    // The first program writes and the second one reads, so a test begins with what was really
    // saved. The preparation runs in the first window, which is gone afterwards, so no reference
    // to it may be kept. A test that calls this in a loop stays in the same folder: settings of
    // the last round are still there unless the preparation sets them again.
    void AddStudents(const std::function<void()>& prepare = {}) {
        Start();
        for (const char* name : {"Ann", "Ben", "Carla"})
            window->UserManager()->AddUser(name);
        if (prepare)
            prepare();
        Start();
    }
    template <class Action>
    void Change(const char* name, Action action) {
        window->SetUser(*name ? window->UserManager()->GetUserIcon(name) : nullptr);
        action(*window->ProgramPreferences());
        window->SavePreferences();
        window->SetUser(nullptr);
    }
    void SetPassword(const char* name, const char* password) {
        Change(name, [&](Preferences& settings) { settings.SetPassword(password); });
    }
    void SetScanning(const char* name, ScanType type) {
        Change(name, [&](Preferences& settings) { settings.SetScanType(type); });
    }
    // Takes the setter itself, such as &SystemPreferences::SetMustTypeUsername, and saves at once.
    // System settings that were changed just before are saved along with it.
    void Must(void (SystemPreferences::*setting)(bool), bool value) {
        (*window->SystemPreferences().*setting)(value);
        window->SavePreferences();
    }

    /// What stands there instead can't be read.
    void Lose(const QString& path) {
        const QString place = folder.filePath(path);
        QDir().rename(place, place + "-away");
        // The substitute is of the wrong kind on purpose: "Users" is a folder and becomes an empty
        // file, while "system.xml" or "Users/Ann/prefs.xml" is a file and becomes an empty folder.
        // The real one waits beside it under a name with "-away".
        if (path == "Users")
            FilePath::Write(place, "");
        else
            QDir().mkdir(place);
    }
    void Find(const QString& path) {
        const QString place = folder.filePath(path);
        // One of the two removals fits the substitute, and the other fails without harm. The place
        // must be empty first, as QDir doesn't rename onto something that exists. Only an empty
        // folder can be removed, so anything written into it would keep the real file away.
        QFile::remove(place);
        QDir().rmdir(place);
        QDir().rename(place + "-away", place);
    }

    // The hub is made the current one before the settings join it, and the student gets an id
    // there, so that the log-in has somebody to ask the hub about. The hub is returned for tests
    // that change its delay. They leave the hub again when they are done.
    Ref<SlowHub> JoinSlowHub(const char* student) {
        const Ref<SlowHub> hub = Make<SlowHub>();
        HubSync::SetCurrent(hub);
        window->SystemPreferences()->JoinHub("7", {}, "smith", "secret", false);
        window->UserManager()->GetUserIcon(student)->HubStudentId = "8";
        return hub;
    }

    /// Who is logged in; empty while the dialog is open.
    QString LoggedIn() {
        stage->Run(1s);
        // The screen is asked first, because the window's user already changes when a name is
        // picked in the open dialog. "guest" therefore means that the dialog has gone and there is
        // no user.
        return stage->Shows("Log in") || stage->Shows("Guest Avatar") ? ""
               : window->User()                                       ? window->User()->ToString()
                                                                      : "guest";
    }
    // The name that is shown has to be given, as a click on it is what opens the list. Each click
    // gets half a second for the list to open or close.
    void Pick(const QString& before, const QString& name) {
        stage->Click(before);
        stage->Run(500ms);
        stage->Click(name);
        stage->Run(500ms);
    }
    void PlayAsGuest() {
        stage->Click("Guest");
        stage->Run(1s);
        // A failed ASSERT leaves only this helper and not the test, so the callers check with
        // LoggedIn who came in.
        ASSERT_TRUE(stage->Shows("Guest Avatar"));
        stage->Click(684, 350);
        stage->Run(1s);
        stage->Click("OK");
    }
    /// Presses the box behind a caption.
    void ClickBoxOf(const char* caption) {
        // The box has no text to search for, so it is found from its caption: 200 units to the
        // right of the middle, at the same height.
        const QPointF label = stage->CenterOf(*stage->Find(caption));
        stage->Click(label.x() + 200, label.y());
        stage->Run(500ms);
    }
    /// Buttons that can't be used are faint.
    bool CanGoOn() {
        // Faintness may come from any parent, so the walk goes up from the caption. It stops at
        // the first node that isn't fully opaque. Only if all of them have an alpha of 1 does it
        // run out of parents, and node is null.
        Ref<Engine::Node> node = stage->Find("OK");
        while (node && node->Alpha() == 1)
            node = node->Parent();
        return !node;
    }

    /// Waits for the highlight, and presses the switch.
    bool Switch(const QString& what) { return OneSwitch{*stage, *window}.Choose(what); }
    bool IsAt(const QString& what) { return OneSwitch{*stage, *window}.IsAt(what); }

    // Members are destroyed from the last to the first: the window, then the stage, and the folder
    // only when nobody uses its files any more.
    QTemporaryDir folder;
    std::unique_ptr<Stage> stage;
    Ref<LoginWindow> window;
};

}

TEST_F(LoginTest, ByTouch) {
    AddStudents([this] { SetPassword("Ben", "Owl7"); });
    EXPECT_TRUE(stage->Shows("Ann")) << "nobody was here before";
    stage->Click("OK");
    EXPECT_EQ(LoggedIn(), "Ann");

    // Starting again shows that the last student is remembered: Carla's name is in the box the
    // next time, without a pick.
    Start();
    Pick("Ann", "Carla");
    stage->Click("OK");
    EXPECT_EQ(LoggedIn(), "Carla");

    Start();
    Pick("Carla", "Ben");
    EXPECT_FALSE(CanGoOn());
    ClickBoxOf("Password:");
    // Differs from the password only in the capital letter, which counts.
    stage->Type("owl7");
    stage->Press(Engine::KeyReturn);
    EXPECT_EQ(LoggedIn(), "");
    EXPECT_TRUE(stage->Shows("Invalid Password!"));
    EXPECT_FALSE(CanGoOn());
    // The first key after a refusal begins the password anew and takes the message away. If the
    // refused text were still there, the box would hold "owl7Owl7" in the end, and Ben wouldn't
    // get in.
    stage->Type("O");
    stage->Frame(2);
    EXPECT_FALSE(stage->Shows("Invalid Password!"));
    stage->Type("wl7");
    stage->Press(Engine::KeyReturn);
    EXPECT_EQ(LoggedIn(), "Ben");
    EXPECT_EQ(stage->ErrorLog(), "");
}

TEST_F(LoginTest, ByTypingTheName) {
    // With this rule no names are listed, so nobody learns from the dialog who is in the class. An
    // unknown name just leads nowhere.
    AddStudents([this] {
        SetPassword("Ben", "Owl7");
        Must(&SystemPreferences::SetMustTypeUsername, true);
    });
    EXPECT_FALSE(stage->Shows("Ann"));
    ClickBoxOf("Name:");
    stage->Type("dora");
    stage->Press(Engine::KeyReturn);
    EXPECT_EQ(LoggedIn(), "");
    EXPECT_FALSE(CanGoOn());

    Start();
    ClickBoxOf("Name:");
    // Neither the spaces around the name nor the small letter matter. Once the name is recognised,
    // the password box appears. The first Return only moves on to it, as the next text is typed
    // without another click.
    stage->Type(" ben ");
    stage->Run(100ms);
    EXPECT_TRUE(stage->Shows("Password:"));
    stage->Press(Engine::KeyReturn);
    stage->Run(500ms);
    EXPECT_FALSE(CanGoOn());
    EXPECT_FALSE(stage->Shows("Invalid Password!")) << "nobody has asked for it yet";
    stage->Type("Owl7");
    stage->Press(Engine::KeyReturn);
    EXPECT_EQ(LoggedIn(), "Ben");

    for (const char* name : {"Ann", "Carla"}) {
        Start();
        ClickBoxOf("Name:");
        stage->Type(name);
        stage->Press(Engine::KeyReturn);
        EXPECT_EQ(LoggedIn(), name);
    }
}

/// While the program was busy for a moment, all keys have come.
TEST_F(LoginTest, ByTypingFasterThanTheProgram) {
    AddStudents([this] {
        SetPassword("Ben", "owl");
        Must(&SystemPreferences::SetMustTypeUsername, true);
    });
    const auto typeAtOnce = [this](const char* text) {
        // Stores each key's press and release without a frame in between, so a whole word waits in
        // the input when the next frame comes. The "\r" at the end is Return. For Ben it has to
        // move the focus to the password in time, or "owl" would be added to his name.
        for (; *text; ++text)
            for (const bool down : {true, false})
                stage->Scene().Input().StoreKey(*text, down);
        stage->Run(500ms);
    };
    ClickBoxOf("Name:");
    typeAtOnce("ann\r");
    EXPECT_EQ(LoggedIn(), "Ann");

    Start();
    ClickBoxOf("Name:");
    typeAtOnce("ben\r");
    typeAtOnce("owl\r");
    EXPECT_EQ(LoggedIn(), "Ben");
}

/// The on-screen keyboard has no accents.
TEST_F(LoginTest, ByTypingANameWithAnAccent) {
    // An exact name wins: "zoe" means Zoe if there is one, although Zoé would match without the
    // accent. If there is none, accents, capitals and the kind of apostrophe are ignored, but only
    // one student may be left. With Zoé and Zoë, "Zoe" fits both, so nobody is logged in.
    const struct {
        QStringList students;
        const char *typed, *loggedIn;
    } cases[] = {
        {{"Zoé", "Zack"}, "zoe", "Zoé"},  {{"Zoé", "Zack"}, "Zoé", "Zoé"},  {{"Zoé", "Zoe"}, "zoe", "Zoe"},
        {{"Zoé", "Zoe"}, "zoé", "Zoé"},   {{"Zoé", "Zoë"}, "Zoë", "Zoë"},   {{"Zoé", "Zoë"}, "Zoe", ""},
        {{"O’Neil"}, "o'neil", "O’Neil"}, {{"O'Neil"}, "O’Neil", "O'Neil"}, {{"‘Aʻala"}, "'a'ala", "‘Aʻala"},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.students.join(' ').toStdString() + ", " + test.typed);
        Start();
        // Students of the case before are still in the folder. A Zoe left over from the fourth
        // case would log in where the sixth one expects nobody.
        for (const QString& student : window->UserManager()->ListUsers())
            window->UserManager()->DeleteUser(student);
        for (const QString& student : test.students)
            window->UserManager()->AddUser(student);
        Must(&SystemPreferences::SetMustTypeUsername, true);
        Start();
        ClickBoxOf("Name:");
        stage->Type(test.typed);
        stage->Press(Engine::KeyReturn);
        EXPECT_EQ(LoggedIn().toStdString(), test.loggedIn);
    }
}

TEST_F(LoginTest, ByOneSwitch) {
    AddStudents([this] {
        SetPassword("Ben", "b");
        SetScanning("Ben", ScanType::SingleSwitch);
        SetScanning("Carla", ScanType::SingleSwitch);
    });
    // Ann was here last, who needs no switch.
    EXPECT_EQ(window->ScanManager()->ScanType(), ScanType::Disabled);
    // The first press doesn't choose anything. It starts scanning and goes from Ann to Ben, the
    // first in the list who has a single switch. The next step leads to Carla, and from her back
    // to Ben, so Ann is passed over.
    stage->Press(Engine::KeySpace);
    stage->Run(100ms);
    EXPECT_TRUE(stage->Shows("Ben"));
    ASSERT_TRUE(Switch("names"));
    EXPECT_TRUE(stage->Shows("Carla"));
    ASSERT_TRUE(Switch("OK"));
    EXPECT_EQ(LoggedIn(), "Carla");

    Start();
    // Carla was the last one, so scanning is on from the start and no press is needed to begin it.
    EXPECT_EQ(window->ScanManager()->ScanType(), ScanType::SingleSwitch);
    ASSERT_TRUE(Switch("names"));
    ASSERT_TRUE(Switch("text"));
    ASSERT_TRUE(Switch("b"));
    ASSERT_TRUE(Switch("OK"));
    EXPECT_EQ(LoggedIn(), "Ben");

    // A classmate who picks a name with a finger doesn't stop the highlight.
    Start();
    Pick("Ben", "Ann");
    EXPECT_EQ(window->ScanManager()->ScanType(), ScanType::SingleSwitch);
    // While Ann is shown, the frame doesn't come to OK, so a switch can't log in somebody who uses
    // none. RunUntil gives up after a while and returns false.
    EXPECT_FALSE(stage->RunUntil([this] { return IsAt("OK"); }));
    ASSERT_TRUE(Switch("names"));
    EXPECT_TRUE(stage->Shows("Ben"));
    Pick("Ben", "Ann");
    stage->Click("OK");
    EXPECT_EQ(LoggedIn(), "Ann");
    EXPECT_EQ(window->ScanManager()->ScanType(), ScanType::Disabled);
}

/// Whatever others leave behind, a single switch gets in.
TEST_F(LoginTest, ByOneSwitchAfterOthers) {
    AddStudents([this] {
        SetScanning("Ben", ScanType::SingleSwitch);
        SetScanning("Carla", ScanType::DoubleSwitch);
    });
    // Steps through the names until Ben is shown, and then takes OK. It returns false as soon as
    // the frame doesn't come to something in time, so the loop can't go on for ever.
    const auto logsIn = [this](int key = Engine::KeySpace) {
        OneSwitch ben{*stage, *window, key};
        while (!stage->Shows("Ben"))
            if (!ben.Choose("names"))
                return false;
        return ben.Choose("OK") && LoggedIn() == "Ben";
    };
    // A finger leaves the focus on the list.
    Pick("Ann", "Ann");
    stage->Press(Engine::KeySpace);
    EXPECT_TRUE(logsIn());

    // Somebody wanted to be the guest, and has gone.
    window->OnLogin(window->UserManager()->GetUserIcon("Ann"));
    Start();
    stage->Click("Guest");
    stage->Run(1s);
    stage->Press(Engine::KeySpace);
    // The first press starts scanning among the guest's pictures. The way out comes after them,
    // which is why it may take a minute. The press there leads back to the log-in.
    ASSERT_TRUE(stage->RunUntil(
        [this] { return window->ScanManager()->CurrentScannable() == window->TopView()->WayOut(); }, 60s));
    stage->Press(Engine::KeySpace);
    stage->Run(1s);
    stage->Press(Engine::KeySpace);
    EXPECT_TRUE(logsIn());

    // Somebody has touched the gears.
    window->OnLogin(window->UserManager()->GetUserIcon("Ann"));
    window->SystemPreferences()->SetTeacherPassword("owl");
    window->SavePreferences();
    Start();
    window->Dialogs().TeacherPassword(*window, window->unlock);
    // The box for the teacher's password may stay open for 20 s. After 20 s more and a single
    // press, the switch has to be able to log in.
    stage->Run(20s);
    EXPECT_TRUE(stage->Shows("Enter Password"));
    stage->Run(20s);
    stage->Press(Engine::KeySpace);
    EXPECT_TRUE(logsIn());

    // Somebody with two switches was here last, and may have left a message. One of them sends what Ben's does.
    const std::pair<bool, int> cases[] = {
        {false, Engine::KeySpace}, {true, Engine::KeySpace}, {false, Engine::KeyReturn}};
    for (const auto& [isMessage, key] : cases) {
        window->OnLogin(window->UserManager()->GetUserIcon("Carla"));
        Start();
        // Shows the message that a failed save leads to. It lies above the log-in, so Ben has to
        // answer it with his switch before he comes to the names.
        if (isMessage)
            FilePath::SaveFailed()();
        stage->Run(1s);
        EXPECT_EQ(window->TopView()->Name(), isMessage ? "MessageBox" : "Login");
        EXPECT_EQ(window->ScanManager()->ScanType(), ScanType::DoubleSwitch);
        // He can't wait for the frame.
        for (int i = 0; i < 30 && window->ScanManager()->ScanType() == ScanType::DoubleSwitch; ++i) {
            stage->Press(key);
            stage->Run(500ms);
        }
        EXPECT_EQ(window->ScanManager()->ScanType(), ScanType::SingleSwitch);
        EXPECT_TRUE(!isMessage || Switch("OK"));
        EXPECT_TRUE(logsIn(key));
    }
}

/// Ben and Carla have interfaces of their own, and each sends other keys.
TEST_F(LoginTest, ByTwoSwitchesAfterOthers) {
    AddStudents([this] {
        for (const char* name : {"Ben", "Carla"})
            SetScanning(name, ScanType::DoubleSwitch);
        Change("Carla", [](Preferences& carla) { carla.SetScanningDevice(ScanDevice::SwitchInterface); });
    });
    // Each case starts with the keys of the other student, as the last one who logged in decides
    // which interface is expected. Ben's sends Space and Return, and Carla's sends 1 and 2. The
    // first key moves the frame, and the second one chooses.
    const struct {
        const char *last, *name;
        int next, select;
    } cases[] = {{"Ben", "Carla", '1', '2'}, {"Carla", "Ben", Engine::KeySpace, Engine::KeyReturn}};
    for (const auto& [last, name, next, select] : cases) {
        window->OnLogin(window->UserManager()->GetUserIcon(last));
        Start();
        const auto choose = [&](const QString& what) {
            // Looks before it presses, so a frame that is already there isn't moved past its goal.
            for (int i = 0; i < 10 && !IsAt(what); ++i) {
                stage->Press(next);
                stage->Run(500ms);
            }
            stage->Press(select);
            stage->Run(1s);
        };
        if (!stage->Shows(name))
            choose("names");
        choose("OK");
        EXPECT_EQ(LoggedIn(), name);
    }
}

/// Somebody was at the names with the keys, then Carla came, and went away again. Ben's switch would open and close the
/// list for ever.
TEST_F(LoginTest, ASwitchTakesTheFocusFromTheKeys) {
    AddStudents([this] {
        for (const char* name : {"Ben", "Carla"})
            SetScanning(name, ScanType::DoubleSwitch);
        Change("Carla", [](Preferences& carla) { carla.SetScanningDevice(ScanDevice::SwitchInterface); });
    });
    // Tab goes round until the focus is on the list of names. The check is repeated below, since
    // the loop also ends after ten presses.
    for (int i = 0; i < 10 && !NativeControl::FocusControl().As<DropList>(); ++i)
        stage->Press(Engine::KeyTab);
    ASSERT_TRUE(NativeControl::FocusControl().As<DropList>());
    for (const auto& [key, device] :
         {std::pair('1', ScanDevice::SwitchInterface), std::pair(' ', ScanDevice::AbleNet)}) {
        stage->Press(key);
        stage->Run(500ms);
        // The list must not open, as an open list would take the next key for itself. Each press
        // has to change the interface to the one that sends this key: 1 is Carla's, and then Space
        // is Ben's.
        EXPECT_EQ(window->TopView()->Name(), "Login");
        EXPECT_EQ(window->ScanManager()->ScanningDevice(), device);
    }
}

/// It is a long way to the last letters, and Ann's one switch sends what Ben's first one does.
TEST_F(LoginTest, ByTwoSwitchesWithAPassword) {
    AddStudents([this] {
        SetScanning("Ann", ScanType::SingleSwitch);
        SetScanning("Ben", ScanType::DoubleSwitch);
        SetPassword("Ben", "m");
        window->OnLogin(window->UserManager()->GetUserIcon("Ben"));
    });
    // Opens the keyboard, goes to the letter and then to OK. With 400 ms for each step, 60 steps
    // are 24 s of nothing but Space. So many presses in a row must not be taken for Ann's single
    // switch, or Ben's frame would begin to move by itself.
    for (const char* what : {"text", "m", "OK"}) {
        for (int step = 0; step < 60 && !IsAt(what); ++step) {
            stage->Press(Engine::KeySpace);
            stage->Run(400ms);
        }
        stage->Press(Engine::KeyReturn);
        stage->Run(1s);
    }
    EXPECT_EQ(LoggedIn(), "Ben");
}

/// Ann has one switch, and Ben two. What is to move his frame must not log her in, and hers moves as soon as she waits.
TEST_F(LoginTest, NobodyKnowsWhoseSwitchComesNext) {
    AddStudents([this] {
        SetScanning("Ann", ScanType::SingleSwitch);
        SetScanning("Ben", ScanType::DoubleSwitch);
    });
    for (const char* last : {"Ann", "Carla"})
        for (const TimeSpan wait : {0s, 1s, 2s, 3s}) {
            SCOPED_TRACE(testing::Message() << "after " << last << ", " << wait.count());
            // Ben's way: Space moves the frame, and 3 s pass before he presses again. If the
            // program took him for Ann, his Space would choose what the frame is on, and at OK it
            // would log her in.
            const auto choose = [&](const QString& what) {
                for (int step = 0; step < 10 && !IsAt(what); ++step) {
                    stage->Press(Engine::KeySpace);
                    stage->Run(3s);
                }
                stage->Press(Engine::KeyReturn);
                stage->Run(1s);
            };
            // Both ways begin alike, with one Space after the pause. Start has already run for a
            // second, so the press comes 1 to 4 s after the opening. Only what follows tells the
            // two apart: Ben presses again, while Ann waits for the frame.
            const auto begin = [&] {
                window->OnLogin(window->UserManager()->GetUserIcon(last));
                Start();
                stage->Run(wait);
                stage->Press(Engine::KeySpace);
                stage->Run(1s);
            };
            begin();
            if (!stage->Shows("Ben"))
                choose("names");
            choose("OK");
            EXPECT_EQ(LoggedIn(), "Ben");

            begin();
            while (!stage->Shows("Ann"))
                ASSERT_TRUE(Switch("names"));
            ASSERT_TRUE(Switch("OK"));
            EXPECT_EQ(LoggedIn(), "Ann");
        }
}

/// Ann's switch is still pressed when the log-in opens. Nobody is there then who waits for the frame to move.
TEST_F(LoginTest, ASwitchThatLogsOutWaitsForNothing) {
    AddStudents([this] {
        SetScanning("Ann", ScanType::SingleSwitch);
        SetScanning("Ben", ScanType::DoubleSwitch);
    });
    stage->Click("OK");
    EXPECT_EQ(LoggedIn(), "Ann");
    stage->Run(5s);
    // The press that leads out of the program is held for 300 ms, so its end falls into the
    // log-in. It must not count as a press there.
    stage->Press(Engine::KeySpace, 300ms);
    ASSERT_EQ(window->TopView()->Name(), "Login");
    stage->Run(10s);
    // Ten seconds later nothing is highlighted, and two switches are expected. Had the press
    // counted, the frame would be moving for Ann.
    EXPECT_EQ(window->ScanManager()->ScanType(), ScanType::DoubleSwitch);
    EXPECT_FALSE(window->ScanManager()->CurrentScannable());

    // From now on it is somebody's who has come.
    stage->Press(Engine::KeySpace);
    EXPECT_TRUE(Switch("OK"));
    EXPECT_EQ(LoggedIn(), "Ann");
}

/// Ben has two switches, so the frame stops when Ann has gone, but not on its long way to a letter.
TEST_F(LoginTest, ByASlowSwitchWithAPassword) {
    AddStudents([this] {
        // The longest delay between two steps makes the way to the middle of the alphabet take
        // minutes.
        Change("Ann", [](Preferences& ann) { ann.SetAutoScanDelay(Preferences::MaxAutoScanDelay); });
        SetPassword("Ann", "m");
        SetScanning("Ann", ScanType::SingleSwitch);
        SetScanning("Ben", ScanType::DoubleSwitch);
    });
    stage->Press(Engine::KeySpace);
    ASSERT_TRUE(Switch("text"));
    // Nine minutes lie within the time for which a keyboard is left open. ASwitchLeavesATextBehind
    // checks its limits: still open after 9 minutes, given up after 11.
    EXPECT_TRUE(stage->RunUntil([this] { return IsAt("m"); }, 9min));
}

/// Somebody has touched "Guest", and it is a long way past everybody whom a guest can look like.
TEST_F(LoginTest, ASlowSwitchLeavesTheGuestsLooks) {
    AddStudents([this] {
        Change("Ann", [](Preferences& ann) { ann.SetAutoScanDelay(Preferences::MaxAutoScanDelay); });
        SetScanning("Ann", ScanType::SingleSwitch);
        SetScanning("Ben", ScanType::DoubleSwitch);
    });
    stage->Click("Guest");
    stage->Run(15s);
    stage->Press(Engine::KeySpace);
    const auto isAtCross = [this] { return window->ScanManager()->CurrentScannable() == window->TopView()->WayOut(); };
    EXPECT_TRUE(stage->RunUntil(isAtCross, 2min));
    // He is still there, and waits for the frame.
    stage->Press(Engine::KeySpace, 300ms);
    EXPECT_TRUE(stage->RunUntil([this] { return IsAt("OK"); }, 1min));

    // It isn't far past the names. What is to move Ben's frame must not log in Ann, who has gone.
    Start();
    stage->Press(Engine::KeySpace);
    // After one press the frame goes on for at least 50 s without another. After 70 s it has
    // stopped and two switches are expected again, so Ben's first press moves it and doesn't
    // choose.
    stage->Run(50s);
    EXPECT_EQ(window->ScanManager()->ScanType(), ScanType::SingleSwitch);
    stage->Run(20s);
    EXPECT_EQ(window->ScanManager()->ScanType(), ScanType::DoubleSwitch);
}

/// Ann's one switch was in use, which takes their first one for its own, and has left a password behind.
TEST_F(LoginTest, ByTwoSwitchesAfterOne) {
    AddStudents([this] {
        SetPassword("Ann", "a");
        SetScanning("Ann", ScanType::SingleSwitch);
        for (const char* name : {"Ben", "Carla"})
            SetScanning(name, ScanType::DoubleSwitch);
        Change("Carla", [](Preferences& carla) { carla.SetScanningDevice(ScanDevice::SwitchInterface); });
        window->OnLogin(window->UserManager()->GetUserIcon("Ann"));
    });
    const std::tuple<ScanDevice, int, int> cases[] = {{ScanDevice::AbleNet, Engine::KeySpace, Engine::KeyReturn},
                                                      {ScanDevice::SwitchInterface, '1', '2'}};
    for (const auto& [device, next, select] : cases) {
        Start();
        stage->Press(Engine::KeySpace);
        ASSERT_TRUE(Switch("text"));
        stage->Run(10s);
        // Scanning changes with the third press and not before. The type is checked ahead of each
        // key, so neither the first nor the second may be enough. Space is also what Ann's switch
        // sends, and only Return is foreign to her, while 1 and 2 both are.
        for (const int key : {next, next, select}) {
            EXPECT_EQ(window->ScanManager()->ScanType(), ScanType::SingleSwitch);
            stage->Press(key);
            stage->Run(500ms);
        }
        EXPECT_EQ(window->ScanManager()->ScanType(), ScanType::DoubleSwitch);
        EXPECT_EQ(window->ScanManager()->ScanningDevice(), device);
    }
}

/// Ben was called away from his password. What Carla's switch sends would go on with it for ever.
TEST_F(LoginTest, ASwitchLeavesATextBehind) {
    AddStudents([this] {
        SetPassword("Ben", "b");
        SetScanning("Ben", ScanType::SingleSwitch);
        SetScanning("Carla", ScanType::DoubleSwitch);
        Change("Carla", [](Preferences& carla) { carla.SetScanningDevice(ScanDevice::SwitchInterface); });
        window->OnLogin(window->UserManager()->GetUserIcon("Ben"));
    });
    // A quarter of an hour without anybody comes first. If the time for the keyboard were counted
    // from the opening of the dialog, it would already be over, and the check after 9 minutes
    // would fail.
    stage->Run(15min);
    stage->Press(Engine::KeySpace);
    ASSERT_TRUE(Switch("text"));
    stage->Run(9min);
    EXPECT_TRUE(window->GetKeyboard()) << "he may take his time";
    stage->Run(2min);
    // Carla's second key. After 11 minutes it no longer goes to Ben's password, but changes
    // scanning to her two switches.
    stage->Press('2');
    EXPECT_EQ(window->ScanManager()->ScanType(), ScanType::DoubleSwitch);
    ClickBoxOf("Password:");
    EXPECT_TRUE(window->GetKeyboard()) << "whoever comes next may type there";
}

/// Nobody has one switch, so the frame would wait there for ever.
TEST_F(LoginTest, TwoSwitchesLeaveATextBehind) {
    AddStudents([this] {
        SetPassword("Ben", "b");
        SetScanning("Ben", ScanType::DoubleSwitch);
        window->OnLogin(window->UserManager()->GetUserIcon("Ben"));
    });
    // After these three presses the keyboard for the password is open. With two switches the frame
    // there moves only when somebody presses, so nothing but the passing of time can close it.
    for (const int key : {Engine::KeySpace, Engine::KeyReturn, Engine::KeySpace}) {
        stage->Press(key);
        stage->Run(2s);
    }
    EXPECT_TRUE(window->GetKeyboard());
    stage->Run(11min);
    EXPECT_FALSE(window->GetKeyboard());
}

/// Somebody has begun to type, and Ben's switch goes on with it until there is no room.
TEST_F(LoginTest, ASwitchLeavesATextThatIsFull) {
    AddStudents([this] {
        SetScanning("Ben", ScanType::SingleSwitch);
        Must(&SystemPreferences::SetMustTypeUsername, true);
    });
    ClickBoxOf("Name:");
    // Every 1 is a letter of the name as long as there is room, so scanning stays off and the
    // keyboard stays open. The first press that finds no room starts scanning and closes the
    // keyboard. Thirty presses must be enough to fill the box.
    for (int press = 0; press < 30 && window->ScanManager()->ScanType() == ScanType::Disabled; ++press) {
        EXPECT_TRUE(window->GetKeyboard());
        stage->Press('1');
        stage->Run(300ms);
    }
    EXPECT_FALSE(window->GetKeyboard());
}

/// Also with the press that scanning begins with.
TEST_F(LoginTest, ASwitchThatBouncesPressesOnce) {
    AddStudents([this] { SetScanning("Carla", ScanType::DoubleSwitch); });
    ASSERT_EQ(window->ScanManager()->ScanType(), ScanType::Disabled);
    // Two presses of 16 ms in a row are one press of a switch that bounces. Exactly one cue is
    // heard, so the frame has moved only once.
    for (int bounce = 0; bounce < 2; ++bounce)
        stage->Press(Engine::KeySpace, 16ms);
    stage->Run(1s);
    EXPECT_EQ(std::ranges::count_if(stage->Heard(), &Utterance::isCue), 1);

    // Whoever chooses again and again where there is nothing is taken for somebody with one switch, but not so soon.
    SetScanning("Ben", ScanType::SingleSwitch);
    window->OnLogin(window->UserManager()->GetUserIcon("Carla"));
    Start();
    // Three bounces make one press, so the 15 that are sent are worth 5. Return chooses, but there
    // is no frame to choose with. Five in vain must not yet turn two switches into one.
    for (int press = 0; press < 5; ++press) {
        for (int bounce = 0; bounce < 3; ++bounce)
            stage->Press(Engine::KeyReturn, 16ms);
        stage->Run(500ms);
    }
    EXPECT_EQ(window->ScanManager()->ScanType(), ScanType::DoubleSwitch);
}

/// Carla works with a switch. Whatever the others use, nobody is taken for her, nor she for them.
TEST_F(LoginTest, AHandIsNoSwitch) {
    const auto press = [this](int key) {
        stage->Press(key);
        stage->Run(600ms);
    };
    // Presses Tab until the focus is where it is wanted, ten times at most. ADD_FAILURE marks the
    // test as failed but lets it go on, so the rest of the case is still played.
    const auto tabTo = [&](const std::function<bool(const NativeControl&)>& isThere) {
        for (int i = 0; i < 10; ++i) {
            press(Engine::KeyTab);
            if (const Ref<NativeControl> focused = NativeControl::FocusControl(); focused && isThere(*focused))
                return;
        }
        ADD_FAILURE() << "Tab doesn't come by";
    };
    const auto isNames = [](const NativeControl& control) {
        return dynamic_cast<const DropList*>(&control) != nullptr;
    };
    const auto isOk = [](const NativeControl& control) {
        return control.CaptionText() && control.CaptionText()->ToString() == "OK";
    };
    // The gears have no caption to look for, but they are in the title bar, so their height tells
    // them from the others.
    const auto isGears = [](const NativeControl& control) { return control.Y() < ModalDialog::TitleBarHeight; };
    QString last;
    // The names are in the order Ann, Ben, Carla. Ben is below Ann and above Carla.
    const auto towardsBen = [&] { press(last == "Ann" ? Engine::KeyDown : Engine::KeyUp); };
    // Carla alone, with what she has.
    const auto choose = [&](const QString& what) {
        if (window->ScanManager()->ScanType() == ScanType::SingleSwitch)
            return Switch(what);
        // With two switches, things are reached through their groups. While the frame is on a
        // group that contains the goal, Return enters it and the search begins again inside; on
        // the goal itself, Return chooses it and the loop ends. The kind has to be asked for
        // before Return, which moves the frame on.
        for (bool isGroup = true; isGroup;) {
            press(Engine::KeySpace);
            for (int i = 0; i < 40 && !IsAt(what); ++i)
                press(Engine::KeySpace);
            if (!IsAt(what))
                return false;
            isGroup = bool(window->ScanManager()->CurrentScannable().As<ScanGroup>());
            press(Engine::KeyReturn);
        }
        return true;
    };
    const auto beginCarla = [&] {
        press(Engine::KeySpace);
        // The condition does the work: each round chooses the names once, until Carla is shown or
        // the frame can't get there.
        while (!stage->Shows("Carla") && choose("names")) {
        }
        choose("text");
    };
    const auto carla = [&] {
        beginCarla();
        choose("c");
        choose("OK");
    };
    // Each case is played as a person would do it, and ends with the name that LoggedIn should
    // give. The functions hold references to the locals above, so they use the value that last has
    // when they are played, not the one it has here.
    const struct {
        const char* what;
        std::function<void()> play;
        const char* loggedIn;
    } cases[] = {
        {"a picked name, then Enter",
         [&] {
             Pick(last, "Ben");
             press(Engine::KeyReturn);
         },
         "Ben"},
        {"a picked name, then Enter, then the password",
         [&] {
             Pick(last, "Ann");
             press(Engine::KeyReturn);
             // Ann's password consists of the keys that the switches send: 1, Space and 2. Typed
             // by hand after a pick, all three must end up in the box, and none of them may start
             // scanning.
             stage->Type("1 2");
             press(Engine::KeyReturn);
         },
         "Ann"},
        {"a finger in the password box",
         [&] {
             Pick(last, "Ann");
             stage->Run(15s);
             ClickBoxOf("Password:");
             stage->Type("1 ");
             // Pauses for 5 s in the middle of the password. The key that comes after it is one
             // that Carla's kind of switch could send, and still belongs to the text.
             stage->Run(5s);
             stage->Type("2");
             press(Engine::KeyReturn);
         },
         "Ann"},
        {"keys alone, with Enter",
         [&] {
             tabTo(isNames);
             towardsBen();
             tabTo(isOk);
             press(Engine::KeyReturn);
         },
         "Ben"},
        {"keys alone, with Space",
         [&] {
             tabTo(isNames);
             towardsBen();
             // Reads for 12 s after choosing a name. Tab and Space must still count as keys of a
             // hand.
             stage->Run(12s);
             tabTo(isOk);
             press(Engine::KeySpace);
         },
         "Ben"},
        {"keys alone, with the open list",
         [&] {
             tabTo(isNames);
             press(Engine::KeyReturn);
             towardsBen();
             press(Engine::KeyReturn);
             tabTo(isOk);
             press(Engine::KeyReturn);
         },
         "Ben"},
        {"her switch alone", carla, "Carla"},
        {"her switch, and somebody who lends a hand",
         [&] {
             beginCarla();
             // The keyboard is still coming into the window.
             stage->Run(500ms);
             stage->Click("c");
             stage->Run(500ms);
             choose("OK");
         },
         "Carla"},
        {"her switch, and somebody who types the rest",
         [&] {
             beginCarla();
             stage->Type("c");
             press(Engine::KeyReturn);
         },
         "Carla"},
        {"her switch after a mouse",
         [&] {
             Pick(last, "Ben");
             carla();
         },
         "Carla"},
        {"her switch after a mouse that has gone",
         [&] {
             Pick(last, "Ben");
             stage->Run(11s);
             carla();
         },
         "Carla"},
        {"her switch after somebody with the keys",
         [&] {
             tabTo(isGears);
             stage->Run(11s);
             carla();
         },
         "Carla"},
        {"her switch where the keys have just been",
         [&] {
             tabTo(isGears);
             press(Engine::KeySpace);
             // The focus was on the gears, so Space has opened the teacher's box. Carla can only
             // press on until it closes, for which she has 100 presses of 600 ms, a minute in all.
             for (int i = 0; i < 100 && stage->Shows("Enter Password"); ++i)
                 press(Engine::KeySpace);
             carla();
         },
         "Carla"},
        {"her switch after somebody who began a password",
         [&] {
             Pick(last, "Ann");
             ClickBoxOf("Password:");
             stage->Type("x");
             // Somebody has left a letter in Ann's password. After a minute Carla's switch has to
             // get past it, and not go on typing there.
             stage->Run(62s);
             carla();
         },
         "Carla"},
        {"a teacher who logs her in",
         [&] {
             Pick(last, "Carla");
             ClickBoxOf("Password:");
             stage->Type("c");
             press(Engine::KeyReturn);
             EXPECT_FALSE(window->ScanManager()->Yields()) << "she can go on alone";
         },
         "Carla"},
        {"the teacher, by keys alone",
         [&] {
             // Opens the options with the keys alone and closes them with Escape. Nobody logs in,
             // so the result is empty.
             tabTo(isGears);
             stage->Save("login-keys.png");
             press(Engine::KeyReturn);
             EXPECT_TRUE(stage->Shows("Enter Password"));
             stage->Type("room 12");
             press(Engine::KeyReturn);
             EXPECT_TRUE(stage->Shows("Options"));
             press(Engine::KeyEscape);
         },
         ""},
        {"a teacher who has changed her mind",
         [&] {
             tabTo(isGears);
             press(Engine::KeyReturn);
             press(Engine::KeyEscape);
             carla();
         },
         "Carla"},
    };
    // Plays the 17 cases for both kinds of switches and after two different students, which makes
    // 68 log-ins. Carla as the last one means that scanning is on at the start, and Ann that it
    // isn't.
    for (const ScanType type : {ScanType::SingleSwitch, ScanType::DoubleSwitch}) {
        AddStudents([&] {
            SetPassword("Ann", "1 2");
            SetPassword("Carla", "c");
            SetScanning("Carla", type);
            window->SystemPreferences()->SetTeacherPassword("room 12");
            window->SavePreferences();
        });
        for (const auto& test : cases)
            for (const char* name : {"Carla", "Ann"}) {
                // Has to be set before the case is played, as Pick needs the name that is shown.
                last = name;
                SCOPED_TRACE(testing::Message() << test.what << " after " << name << ", switches: " << int(type));
                window->OnLogin(window->UserManager()->GetUserIcon(last));
                Start();
                test.play();
                EXPECT_EQ(LoggedIn().toStdString(), test.loggedIn);
            }
    }
}

/// Ben works with a switch, so the keys aren't a hand's for ever.
TEST_F(LoginTest, WhoReadsTheNamesForLongGoesOnWithTheKeys) {
    AddStudents([this] { SetScanning("Ben", ScanType::SingleSwitch); });
    for (const TimeSpan pause : {12s, 70s})
        for (const bool isOpen : {true, false}) {
            SCOPED_TRACE(testing::Message() << pause.count() << (isOpen ? ", open list" : ", closed list"));
            Start();
            stage->Click("Ann");
            stage->Run(500ms);
            if (!isOpen)
                stage->Press(Engine::KeyEscape);
            // Two steps down lead from Ann past Ben to Carla. Each comes after a pause of 12 or 70
            // s, so Down must still move through the names, and must not be taken for somebody
            // else's key. With the list closed by Escape, the arrows change the name directly.
            for (int step = 0; step < 2; ++step) {
                stage->Run(pause);
                stage->Press(Engine::KeyDown);
            }
            if (isOpen)
                stage->Press(Engine::KeyReturn);
            EXPECT_EQ(LoggedIn(), "");
            // The dialog is still open, but the window's user already follows the name that was
            // picked.
            EXPECT_EQ(window->User()->ToString(), "Carla");
        }
}

TEST_F(LoginTest, OneSwitchClosesWhatOthersHaveOpened) {
    AddStudents([this] { SetScanning("Ben", ScanType::SingleSwitch); });
    for (const CommandInfo& open :
         {Window::Command::UsersGuide(), Window::Command::About(), Window::Command::NoUpdateAvailableS3()}) {
        Start();
        const Ref<View> login = window->TopView();
        window->QueueCommand(open);
        stage->Run(1s);
        EXPECT_NE(window->TopView(), login);
        // Space alone must close whatever lies above the log-in. The view is compared with the one
        // from before, so it has to be the same dialog again and not a new one.
        for (int i = 0; i < 10 && window->TopView() != login; ++i) {
            stage->Press(Engine::KeySpace);
            stage->Run(1500ms);
        }
        EXPECT_EQ(window->TopView(), login);
    }
}

TEST_F(LoginTest, SpeaksWhatTheHighlightReaches) {
    AddStudents([this] {
        SetPassword("Ann", "a");
        // The empty name is the guest, who gets a switch too, so that the button for guests is
        // scanned as well. Ann's password puts the box for it among the four items.
        for (const char* name : {"Ann", "Carla", ""})
            SetScanning(name, ScanType::SingleSwitch);
    });
    EXPECT_EQ(window->TopView()->Scanning()->Count(), 4) << "name, password, OK and guest";
    // An empty list means that every item has something to say when the frame reaches it.
    EXPECT_EQ(SilentItems(*window->TopView()->Scanning()), QStringList());
}

TEST_F(LoginTest, AsGuest) {
    // Starts without students first, so the dialog has nobody to offer and only the guest can go
    // on.
    Start();
    EXPECT_TRUE(stage->Shows("(No users exist)"));
    EXPECT_TRUE(stage->Shows("Touch settings (gears icon) to add users."));
    EXPECT_FALSE(CanGoOn());
    PlayAsGuest();
    EXPECT_EQ(LoggedIn(), "guest");

    // The guest doesn't take over the name that was shown.
    AddStudents();
    PlayAsGuest();
    EXPECT_EQ(LoggedIn(), "guest");
    Must(&SystemPreferences::SetAllowGuestLogins, false);
    Start();
    EXPECT_FALSE(stage->Shows("Guest"));
}

TEST_F(LoginTest, StaysInTheMiddleOfEveryScreen) {
    AddStudents();
    for (const QSize& screen : {QSize(1024, 768), QSize(1280, 800), QSize(1920, 1080), QSize(800, 1280)}) {
        stage->Scene().SetScreenPixels(screen);
        stage->Run(100ms);
        stage->Save(QString("login-%1.png").arg(screen.width()));
        // Positions are those of the stage and not pixels, so the middle is at 684 whatever the
        // size of the screen.
        EXPECT_NEAR(stage->CenterOf(*stage->Find("Log in")).x(), 684, 1) << screen.width();
    }
}

TEST_F(LoginTest, AStudentWithANewPictureIsTheSameStudent) {
    AddStudents();
    stage->Click("OK");
    stage->Run(1s);
    window->SetUser(window->UserManager()->GetUserIcon("Ben"));
    // The picture is changed after Ben has become the user, so the window knows him from before
    // the change. When the log-in opens, he must still be found in the list, and not be replaced
    // by another student.
    window->UserManager()->SetUsersIcon("Ben", *Make<Engine::Texture>(QImage(8, 8, QImage::Format_RGB32)), true);
    window->QueueCommand(Window::Command::LogoutRequest());
    stage->Run(1s);
    EXPECT_EQ(window->User()->ToString(), "Ben");
}

TEST_F(LoginTest, ClosesWithoutATrace) {
    AddStudents([this] { SetPassword("Ann", "a"); });
    std::set<int> objects;
    for (int i = 0; i < 4; ++i) {
        ClickBoxOf("Password:");
        stage->Type("a");
        stage->Press(Engine::KeyReturn);
        EXPECT_EQ(LoggedIn(), "Ann");
        stage->Run(1s);
        // The first round may create objects that stay for good, so it isn't counted. The other
        // three must leave the same number alive. A set keeps equal numbers once, so a single
        // leftover object per log-in would make it grow.
        if (i > 0)
            objects.insert(Object::LiveCount());
        window->QueueCommand(Window::Command::Login());
        stage->Run(1s);
    }
    EXPECT_EQ(objects.size(), 1);
}

TEST_F(LoginTest, AsGroup) {
    AddStudents();
    EXPECT_FALSE(stage->Shows("Group"));
    // A fourth student, so that somebody is left to add when the class of three is full.
    window->UserManager()->AddUser("Dora");
    Start(3);
    stage->Click("Group");
    stage->Run(1s);
    EXPECT_TRUE(stage->Shows("Small Group - Log in"));
    EXPECT_FALSE(CanGoOn());
    const auto add = [this](int times) {
        // Each click adds the student who is offered, and the next one takes the place in the
        // list.
        for (int i = 0; i < times; ++i) {
            stage->Click("Add");
            stage->Run(1s);
        }
    };
    // Whoever is in the group has left the list of the others.
    add(3);
    stage->Save("group.png");
    add(1);
    EXPECT_TRUE(stage->Shows("You already have the maximum number of students in a class."));
    stage->Save("group-full.png");
    stage->Click("OK");
    stage->Run(1s);
    stage->Click("Ben");
    stage->Run(600ms);
    // Leaves Ann and Carla in the group, which is then saved as "4B" and loaded by a new program.
    stage->Click("Remove");
    stage->Run(1s);

    stage->Click("Save");
    stage->Run(1s);
    stage->Type("4B");
    stage->Save("group-save.png");
    stage->Press(Engine::KeyReturn);
    stage->Run(1s);
    EXPECT_EQ(UserManager::ListGroups(), QStringList("4B"));

    Start(3);
    stage->Click("Group");
    stage->Run(1s);
    stage->Click("Load");
    stage->Run(1s);
    stage->Click("4B");
    stage->Run(1s);
    stage->Save("group-load.png");
    stage->Click("Load");
    stage->Run(1s);
    stage->Save("group-loaded.png");
    stage->Click("OK");
    // The first of the group counts as the user, while GetClass gives all of them in order.
    EXPECT_EQ(LoggedIn(), "Ann");
    QStringList group;
    for (const Ref<UserIcon>& user : window->GetClass())
        group.push_back(user->ToString());
    EXPECT_EQ(group, QStringList({"Ann", "Carla"}));
}

/// While a student with a switch is chosen, the teacher types with the keys that the switch sends.
TEST_F(LoginTest, TeacherPasswordWhileASwitchIsInUse) {
    for (const ScanType type : {ScanType::SingleSwitch, ScanType::DoubleSwitch}) {
        SCOPED_TRACE(int(type));
        AddStudents([&] {
            SetScanning("Ann", type);
            window->SystemPreferences()->SetTeacherPassword("room 12");
            window->SavePreferences();
        });
        window->Dialogs().TeacherPassword(*window, window->unlock);
        stage->Run(1s);
        // The password contains Space, 1 and 2, which the switches send. Each must reach the box
        // as a letter, and scanning must be as before when the box has closed.
        stage->Type("room 12");
        stage->Press(Engine::KeyReturn);
        stage->Run(100ms);
        EXPECT_EQ(window->unlocked, 1);
        EXPECT_EQ(window->ScanManager()->ScanType(), type);

        // Opened by a stray touch, it would hold the student.
        window->Dialogs().TeacherPassword(*window, window->unlock);
        stage->Run(20s);
        EXPECT_TRUE(stage->Shows("Enter Password"));
        // Nobody types this time. The box stays for 20 s, but then has to close by itself, as Ann
        // couldn't get out of it with her switch.
        EXPECT_TRUE(stage->RunUntil([this] { return !stage->Shows("Enter Password"); }));
        EXPECT_EQ(window->ScanManager()->ScanType(), type);

        // Who is held there presses on, whatever the switch sends.
        for (const char key : {' ', '1', '2'}) {
            window->Dialogs().TeacherPassword(*window, window->unlock);
            stage->Run(1s);
            stage->Type("x");
            // A letter has already been typed, and more presses may only add to the text. Even so
            // the box must close within 20 presses, which take 40 s.
            for (int press = 0; press < 20 && stage->Shows("Enter Password"); ++press) {
                stage->Press(key);
                stage->Run(2s);
            }
            EXPECT_FALSE(stage->Shows("Enter Password")) << key;
        }
    }
}

/// Without a password a stray touch opens the options, where no switch is of use.
TEST_F(LoginTest, AbandonedOptionsClose) {
    for (const bool usesSwitch : {true, false}) {
        AddStudents([&] { SetScanning("Ann", usesSwitch ? ScanType::SingleSwitch : ScanType::Disabled); });
        // Lets the start of the program be long past, so that only what happens from here on
        // counts as a sign of somebody.
        stage->Run(70s);
        window->QueueCommand(Window::Command::UserManagement());
        stage->Run(50s);
        EXPECT_TRUE(stage->Shows("Options"));
        // A movement of the mouse starts the time anew. The options are then open for 100 s in all
        // at the next check, but only 50 s after the movement. At 70 s they close, though only if
        // some student uses a switch.
        stage->MouseMove(300, 300);
        stage->Run(50s);
        EXPECT_TRUE(stage->Shows("Options")) << "somebody is there";
        stage->Run(20s);
        EXPECT_EQ(stage->Shows("Options"), !usesSwitch);
    }
    // A second stray touch has opened something above them.
    AddStudents([&] { SetScanning("Ann", ScanType::SingleSwitch); });
    stage->Run(70s);
    window->QueueCommand(Window::Command::UserManagement());
    stage->Run(1s);
    // Puts half a password into the options, as if the teacher had been called away. When they
    // close by themselves, it must not be saved.
    for (const Ref<NativeSprite>& part : window->TopView()->GetSprites())
        if (const Ref<TextBox> password = part.As<TextBox>())
            password->SetText("se");
    stage->Click("Settings");
    // With something open above the options there is more time: they are still there after 4
    // minutes, and both have gone after 6.
    stage->Run(4min);
    EXPECT_TRUE(stage->Shows("Cancel")) << "somebody reads";
    stage->Run(2min);
    EXPECT_FALSE(stage->Shows("Options") || stage->Shows("Cancel"));
    EXPECT_TRUE(stage->Shows("Log in"));
    EXPECT_EQ(window->SystemPreferences()->TeacherPassword(), "") << "a half typed password would lock the teacher out";
}

/// The server with the students' folders is away for a moment, or one file on it.
TEST_F(LoginTest, SettingsThatCantBeReadComeBack) {
    for (const QString lost : {"Users", "Users/Ann/prefs.xml"}) {
        SCOPED_TRACE(lost.toStdString());
        AddStudents([this] { SetPassword("Ann", "owl"); });
        Pick("Ann", "Ben");
        Lose(lost);
        // Ann is picked while her settings can't be read, so nothing tells of a password. They are
        // back before OK, which therefore has to read them again and must not let her in.
        Pick("Ben", "Ann");
        Find(lost);
        stage->Click("OK");
        EXPECT_EQ(LoggedIn(), "") << "without her password";

        Start();
        Pick("Ann", "Ben");
        Lose(lost);
        Pick("Ben", "Ann");
        stage->Click("OK");
        EXPECT_EQ(LoggedIn(), "Ann") << "nobody knows of a password";
        Find(lost);
        // She works with settings that took the place of the lost ones. Saving them must not
        // overwrite the file that is back: after logging off, her password is asked for again, and
        // the volume is 100 and not 20.
        window->ProgramPreferences()->SetMusicVolume(20);
        window->SavePreferences();
        stage->Run(1s);
        stage->Click("OK");
        window->LogOff();
        stage->Run(1s);
        EXPECT_TRUE(stage->Shows("Password:"));
        EXPECT_EQ(window->ProgramPreferences()->MusicVolume(), 100);
    }
}

/// The program starts while the teacher's rules can't be read. They hold as soon as they can.
TEST_F(LoginTest, RulesThatCantBeReadComeBack) {
    const QString rules = "system.xml";
    const auto startWithout = [&](void (SystemPreferences::*rule)(bool), bool value) {
        // Sets every rule that an earlier round may have left behind, and then the one in
        // question. Must saves them all. Afterwards the file is lost, and the program starts with
        // rules that list the names and allow guests. Each use has to end with Find, or the next
        // Lose would find the name with "-away" taken.
        AddStudents([&] {
            window->SystemPreferences()->SetTeacherPassword("owl");
            window->SystemPreferences()->SetAllowGuestLogins(true);
            window->SystemPreferences()->SetMustTypeUsername(false);
            Must(rule, value);
        });
        Lose(rules);
        Start();
        EXPECT_TRUE(stage->Shows("Ann") && stage->Shows("Guest"));
    };
    const auto asksForPassword = [this] {
        stage->Run(1s);
        return stage->Shows("Enter Password");
    };
    const auto pressGears = [this] { stage->Click(340, 166); };

    // The log-in that is open changes when somebody wants to go on.
    startWithout(&SystemPreferences::SetAllowGuestLogins, false);
    Find(rules);
    // The click makes the dialog read the rules again. They forbid guests, so the click leads
    // nowhere and the button disappears, while the log-in of a student still works.
    stage->Click("Guest");
    EXPECT_EQ(LoggedIn(), "");
    EXPECT_FALSE(stage->Shows("Guest"));
    stage->Click("OK");
    EXPECT_EQ(LoggedIn(), "Ann");
    startWithout(&SystemPreferences::SetMustTypeUsername, true);
    Find(rules);
    stage->Click("OK");
    EXPECT_EQ(LoggedIn(), "");
    EXPECT_FALSE(stage->Shows("Ann"));
    startWithout(&SystemPreferences::SetSecureLogout, true);
    Find(rules);
    pressGears();
    EXPECT_TRUE(asksForPassword());

    // So do the ways out while a student works.
    for (const CommandInfo& wayOut : {Window::Command::LogoutRequest(), Window::Command::UserManagement()}) {
        startWithout(&SystemPreferences::SetSecureLogout, true);
        stage->Click("OK");
        EXPECT_EQ(LoggedIn(), "Ann");
        Find(rules);
        window->QueueCommand(wayOut);
        EXPECT_TRUE(asksForPassword());
    }

    // Whoever changes them meanwhile hears that it can't be saved, also when the whole drive has gone by then.
    startWithout(&SystemPreferences::SetSecureLogout, true);
    pressGears();
    EXPECT_FALSE(asksForPassword());
    // Removes the substitute as well, so there is nothing at all at this place. Saving must not
    // take that for a new start and write a fresh file, but has to report an error.
    QDir().rmdir(folder.filePath(rules));
    stage->Click("Allow Guest Logins");
    stage->Click("OK");
    stage->Run(1s);
    EXPECT_TRUE(stage->Shows("Save Error"));
    stage->Click("OK");
    EXPECT_EQ(LoggedIn(), "") << "the message was below the log-in";
    EXPECT_FALSE(stage->Shows("Guest")) << "there are no other rules";
    Find(rules);
    Start();
    // Guests are allowed in the file that is back, so their button returns. The gears ask for the
    // password that was saved at the beginning.
    EXPECT_TRUE(stage->Shows("Guest"));
    pressGears();
    EXPECT_TRUE(asksForPassword()) << "nothing was written over them";
}

TEST_F(LoginTest, WhoIsNewBeginsWithTheGuestsSettingsThatAreBack) {
    AddStudents([this] { Change("", [](Preferences& settings) { settings.SetMusicVolume(20); }); });
    Lose("prefs.xml");
    Start();
    Find("prefs.xml");
    // Dora is added after the guest's settings have come back, but the program was started without
    // them. They have to be read again, or she would begin with the default volume and not with
    // 20.
    window->SetUser(window->UserManager()->AddUser("Dora"));
    EXPECT_EQ(window->ProgramPreferences()->MusicVolume(), 20);
}

TEST_F(LoginTest, ListsStudentsWhoseDriveIsBack) {
    AddStudents();
    const QString users = folder.filePath("Users"), away = folder.filePath("away");
    stage->Click("OK");
    // Renames the folder directly and puts nothing in its place, so it is missing and not
    // unreadable as after Lose.
    QDir().rename(users, away);
    window->LogOff();
    stage->Run(1s);
    EXPECT_FALSE(stage->Shows("Ann"));
    QDir().rename(away, users);
    // The dialog is already open and nobody touches it. The names have to appear by themselves
    // within a second.
    stage->Run(1s);
    Pick("Ann", "Ben");
    stage->Click("OK");
    EXPECT_EQ(LoggedIn(), "Ben");
}

TEST_F(LoginTest, OffersWhoWasHereLastWhenAllIsBack) {
    AddStudents([this] { window->OnLogin(window->UserManager()->GetUserIcon("Ben")); });
    // Without the students there is nobody to offer, and without the system settings nobody knows
    // who was last. Both come back before the stage runs again, and then Ben has to be shown
    // without a touch.
    for (const char* lost : {"Users", "system.xml"})
        Lose(lost);
    Start();
    EXPECT_TRUE(stage->Shows("(No users exist)"));
    for (const char* found : {"system.xml", "Users"})
        Find(found);
    stage->Run(1s);
    EXPECT_TRUE(stage->Shows("Ben"));
}

/// Nobody has to choose the name anew for it.
TEST_F(LoginTest, ASwitchWhoseSettingsAreBackStartsScanning) {
    Start();
    for (const char* name : {"", "Ann"}) {
        SCOPED_TRACE(name);
        if (*name)
            window->UserManager()->AddUser(name);
        // Takes back the guest's switch from the first round, so that in the second one only Ann's
        // settings can start scanning. In the first round the next line turns it on again.
        SetScanning("", ScanType::Disabled);
        SetScanning(name, ScanType::SingleSwitch);
        const QString settings = *name ? "Users/Ann/prefs.xml" : "prefs.xml";
        Lose(settings);
        Start();
        Find(settings);
        // A single press has to be enough: it makes the program read the settings again and start
        // scanning.
        stage->Press(Engine::KeySpace);
        EXPECT_EQ(window->ScanManager()->ScanType(), ScanType::SingleSwitch);
    }
}

/// The switches of others are in use meanwhile.
TEST_F(LoginTest, ASwitchWhoseSettingsAreBackIsOfferedItsName) {
    AddStudents([this] {
        for (const char* name : {"Ann", "Ben", "Carla"})
            SetScanning(name, ScanType::SingleSwitch);
        window->OnLogin(window->UserManager()->GetUserIcon("Ann"));
    });
    Lose("Users/Carla/prefs.xml");
    Start();
    ASSERT_TRUE(Switch("names"));
    // The names have been stepped through once without Carla. Now that her settings can be read,
    // she has to turn up within four more steps.
    Find("Users/Carla/prefs.xml");
    for (int i = 0; i < 4 && !stage->Shows("Carla"); ++i)
        ASSERT_TRUE(Switch("names"));
    ASSERT_TRUE(Switch("OK"));
    EXPECT_EQ(LoggedIn(), "Carla");
}

/// Nobody else was there to step to when the switch asked for the next name.
TEST_F(LoginTest, ASwitchFindsTheOthersWhenTheirSettingsAreBack) {
    for (const ScanType type : {ScanType::SingleSwitch, ScanType::DoubleSwitch})
        for (const char* lost : {"Users", "Users/Ben/prefs.xml"}) {
            SCOPED_TRACE(testing::Message() << lost << ", switches: " << int(type));
            AddStudents([&] {
                for (const char* name : {"Ann", "Ben"})
                    SetScanning(name, type);
                window->OnLogin(window->UserManager()->GetUserIcon("Ann"));
            });
            const auto choose = [&](const QString& what) {
                // With two switches each step is a press of Space. With one the frame moves by
                // itself, so the loop only waits, for 15 s at most. The key that chooses differs
                // too: Return for two switches, Space for one.
                for (int step = 0; step < 30 && !IsAt(what); ++step) {
                    if (type == ScanType::DoubleSwitch)
                        stage->Press(Engine::KeySpace);
                    stage->Run(500ms);
                }
                stage->Press(type == ScanType::DoubleSwitch ? Engine::KeyReturn : Engine::KeySpace);
                stage->Run(500ms);
            };
            Start();
            // The files are taken away after the dialog has opened, so it has listed Ben already
            // and finds out only when the switch asks for the next name.
            Lose(lost);
            choose("names");
            Find(lost);
            stage->Run(10s);
            for (int i = 0; i < 2 && !stage->Shows("Ben"); ++i)
                choose("names");
            choose("OK");
            EXPECT_EQ(LoggedIn(), "Ben");
        }
}

TEST_F(LoginTest, WaitsForASlowHubOnce) {
    AddStudents();
    // Each name is the one that is shown at the start of the next round. The pauses lie between
    // picking the name and pressing OK.
    const struct {
        const char *before, *name;
        TimeSpan pause;
    } logins[] = {{"Ann", "Ben", 0s}, {"Ben", "Carla", 59s}, {"Carla", "Ann", 10min}};
    for (const auto& [before, name, pause] : logins) {
        SCOPED_TRACE(name);
        Start();
        JoinSlowHub(name);
        Pick(before, name);
        stage->Run(pause);
        stage->Click("OK");
        // The dialog waits 2 s for the hub after OK, and then goes on without it. It is still open
        // after 1.9 s and has gone after 2.1 s, no matter how long ago the name was picked.
        stage->Run(1900ms);
        EXPECT_TRUE(stage->Shows("Log in"));
        stage->Run(200ms);
        EXPECT_FALSE(stage->Shows("Log in"));
        window->SystemPreferences()->LeaveHub();
    }
}

TEST_F(LoginTest, EachPasswordHasTheSameTimeToBecomeRight) {
    AddStudents([this] { SetPassword("Ann", "owl"); });
    const Ref<SlowHub> hub = JoinSlowHub("Ann");
    for (const TimeSpan delay : {100ms, 1900ms}) {
        hub->delay = delay;
        ClickBoxOf("Password:");
        stage->Type("cat");
        stage->Press(Engine::KeyReturn);
        // The refusal must not come before the hub has answered, as the hub could still bring
        // another password. It isn't there 100 ms before the answer, and it is 100 ms after it.
        // The second round shows that the first password hasn't used up the time of the next.
        stage->Run(delay - 100ms);
        EXPECT_FALSE(stage->Shows("Invalid Password!"));
        stage->Run(200ms);
        EXPECT_TRUE(stage->Shows("Invalid Password!"));
    }
    window->SystemPreferences()->LeaveHub();
}

/// What opens the teacher's lock.
TEST_F(LoginTest, TeacherPassword) {
    const QString encrypted = EncryptedPreference::EncryptString("hub");
    // Without a hub the teacher's password opens the lock, and so does the master password, where
    // capitals don't matter: "ELM" opens "elm". With a hub the password of the account counts
    // alone, after it the one from the login, and the teacher's only if both are empty. The master
    // password is of no use then. An encrypted account password opens the lock in either form.
    const struct {
        const char* what;
        bool hub;
        QString account, login, teacher, master;
        QStringList opens, refuses;
    } cases[] = {
        {"no password at all", false, "", "", "", "", {""}, {}},
        {"only the teacher's", false, "", "", "Oak", "", {"Oak"}, {"oak", "elm"}},
        {"a master password", false, "", "", "Oak", "elm", {"Oak", "ELM"}, {"oak"}},
        {"a hub account", true, "hub", "login", "Oak", "elm", {"hub"}, {"Oak", "elm", "login"}},
        {"an encrypted one", true, encrypted, "", "Oak", "", {"hub", encrypted}, {"Oak"}},
        {"an account without", true, "", "login", "Oak", "", {"login"}, {"Oak"}},
        {"nothing but a teacher", true, "", "", "Oak", "elm", {"Oak"}, {"elm"}},
        {"a hub without any", true, "", "", "", "", {""}, {}},
    };
    Start();
    const Ref<SystemPreferences> settings = window->SystemPreferences();
    const auto opens = [this](const QString& password) {
        // The window is the same for all cases, so the count has to start again for each attempt.
        window->unlocked = 0;
        window->Dialogs().TeacherPassword(*window, window->unlock);
        stage->Run(1s);
        // Where no password is set, no box appears and the command comes at once. This is what the
        // cases with an empty text in the list check.
        if (!stage->Shows("Enter Password"))
            return window->unlocked == 1;
        stage->Save("teacher.png");
        window->GetKeyboard()->TextBox()->SetText(password);
        // Gives the box two frames to take over the text, which was set directly and not typed,
        // before Return is pressed.
        stage->Frame(2);
        stage->Press(Engine::KeyReturn);
        stage->Run(1s);
        // The message and the command exclude each other: one of them has to come, and never both.
        EXPECT_EQ(stage->Shows("Invalid Password!"), window->unlocked == 0);
        if (!window->unlocked)
            stage->Click("OK");
        stage->Run(1s);
        return window->unlocked == 1;
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        // Everything that a case depends on is set anew, also to empty, since the window and its
        // settings are shared by all cases.
        HubSync::SetCurrent(test.hub ? Make<NoHub>() : Ref<NoHub>());
        settings->SetHub_Username(test.account.isEmpty() ? "" : "school");
        settings->SetHub_Password(test.account);
        settings->SetHub_Id(test.hub ? "7" : "");
        settings->Hub_LoginUsername()->SetValue("school");
        settings->Hub_LoginPassword()->SetValue(test.login);
        settings->SetTeacherPassword(test.teacher);
        TeacherPasswordBox::MasterPassword() = test.master;
        EXPECT_EQ(window->UsesHub(), test.hub);
        for (const QString& password : test.opens)
            EXPECT_TRUE(opens(password)) << qPrintable(password);
        for (const QString& password : test.refuses)
            EXPECT_FALSE(opens(password)) << qPrintable(password);
    }
    // Neither the current hub nor the master password belongs to the window. Both would outlast it
    // and reach the tests that come later.
    HubSync::SetCurrent(nullptr);
    TeacherPasswordBox::MasterPassword().clear();
}

}
