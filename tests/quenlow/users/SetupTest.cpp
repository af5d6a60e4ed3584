/*
 * Drives the teacher's side of the program by clicks and key presses: making, changing and
 * deleting students, their pictures, passwords and settings. The fixture starts a SetupWindow on a
 * Stage over a temporary folder, and another Start on the same folder acts as a restart, which
 * shows what was really saved. Tests find most controls by their visible text and let the stage
 * run on after a press, then check the user manager, the settings or the error log. The camera,
 * the file dialog and the hub are replaced through global hooks, which TearDown resets for the
 * next test.
 */
#include "Shortage.h"
#include "Stage.h"
#include "controls/FileChooser.h"
#include "controls/ModalDialog.h"
#include "engine/Camera.h"
#include "files/Error.h"
#include "framework/View.h"
#include "host/EventManager.h"
#include "lumbrey/LuActivity.h"
#include "results/XmlDataRepository.h"
#include "suite/KopWindow.h"
#include "tezzaro/TzActivity.h"
#include "users/AddUser.h"
#include "users/NoHub.h"
#include "users/OneSwitch.h"
#include "users/SilentItems.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"
#include "users/UserIconChooser.h"
#include "users/UserManager.h"

#include <QFile>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <set>

namespace Quenlow {

namespace {

/// Sees a red and a blue wall with a green stripe between them, as soon as it has warmed up.
class FakeCamera : public Engine::Camera {
public:
    QStringList Devices() override { return devices; }
    void Start(const QString& device) override { running = device; }
    void Stop() override { running.clear(); }
    // Null until the camera both runs and is warm, so a test can look at the dialog before the
    // first picture arrives.
    QImage Picture() override { return running.isEmpty() || !isWarm ? QImage() : view; }

    static QImage View() {
        QImage view(640, 480, QImage::Format_RGB32);
        view.fill(Qt::green);
        QPainter painter(&view);
        painter.fillRect(0, 0, 280, 480, Qt::red);
        painter.fillRect(360, 0, 280, 480, Qt::blue);
        return view;
    }

    QStringList devices{"Front camera", "Back camera"};
    // Empty while the camera is stopped, otherwise the device started last.
    QString running;
    bool isWarm = true;
    const QImage view = View();
};

class SetupWindow : public Kopari::KopWindow {
public:
    void Init(bool usesAvatars) {
        // Set before the base Init, so that UseAvatars already gives the test's choice to anything
        // called from there.
        _usesAvatars = usesAvatars;
        KopWindow::Init({Make<Lumbrey::LuActivity>(), Make<Tezzaro::TzActivity>()});
    }
    bool UseAvatars() const override { return _usesAvatars; }

private:
    bool _usesAvatars = true;
};

/// A teacher who sets up a device.
class SetupTest : public testing::Test {
protected:
    void SetUp() override { Engine::Camera::SetCurrent(camera); }
    void TearDown() override {
        Engine::Camera::SetCurrent(nullptr);
        FileChooser::SystemDialog() = nullptr;
        HubSync::SetCurrent(nullptr);
    }
    void Start() {
        // The window is released before its stage, and the old stage is gone before the new one is
        // made. Without the reset, make_unique would build the new stage while the old one still
        // existed, both on the same folder.
        window = nullptr;
        stage = nullptr;
        stage = std::make_unique<Stage>(folder.path());
        window = stage->Start<SetupWindow>(usesAvatars);
        stage->Run(1s);
    }
    /// Opens the options of a device that has these students.
    void StartWith(const QStringList& students) {
        Start();
        for (const QString& student : students)
            window->UserManager()->AddUser(student);
        // A restart, so that the window meets the students as saved data and not as something
        // added while it ran.
        Start();
        OpenOptions();
    }
    void Press(const QString& text) {
        stage->Click(text);
        stage->Run(700ms);
    }
    /// Presses the control to the right of its caption.
    void PressBehind(const QString& caption) {
        const Ref<Engine::Node> label = stage->Find(caption);
        // A missing caption ends this helper alone; the test goes on with its next step.
        ASSERT_TRUE(label) << caption.toStdString();
        const QPointF center = stage->CenterOf(*label);
        // Aims 110 to the right of the caption's right edge, at the height of its middle. A
        // caption centred at x 300 and 80 wide gives 300 + 40 + 110 = 450.
        stage->Click(center.x() + label->Size().width() / 2 + 110, center.y());
        stage->Run(700ms);
    }
    void Choose(const QString& list, const QString& entry) {
        PressBehind(list);
        Press(entry);
    }
    /// By the gears of the log-in.
    void OpenOptions(const QString& password = {}) {
        const Ref<View> login = window->TopView();
        stage->Click(login->AbsoluteX() + 106, login->AbsoluteY() + 32);
        stage->Run(700ms);
        // Without a password no prompt is expected, and the options must open at once.
        if (!password.isEmpty()) {
            stage->Type(password);
            Press("OK");
        }
        ASSERT_TRUE(stage->Shows("Options"));
    }
    void ClickCross() {
        Ref<View> dialog = window->TopViewInChildren();
        // The topmost view may lie inside the dialog, so this climbs through the owners. It ends
        // only at a ModalDialog, so one must be open. The cross is then hit by its distance from
        // the dialog's upper right corner.
        while (!dialog.As<ModalDialog>())
            dialog = dialog->Owner();
        stage->Click(dialog->AbsoluteX() + dialog->Width() - 39, dialog->AbsoluteY() + 32);
        stage->Run(700ms);
    }
    /// What can't be used is faint.
    bool IsActive(const QString& text) const {
        Ref<Engine::Node> node = stage->Find(text);
        // Climbs from the text towards the root and stops at the first node whose alpha isn't 1,
        // since a faint parent makes its children faint too. Running out of parents means active.
        while (node && node->Alpha() == 1)
            node = node->Parent();
        return !node;
    }
    // Leaves the wizard at the step after the name, the avatar or the picture, so the caller has
    // to finish or close it.
    void AddStudent(const QString& name) {
        Press("Add");
        stage->Type(name);
        Press("Next");
    }
    Ref<UserIcon> Student(const QString& name) const { return window->UserManager()->GetUserIcon(name); }
    QStringList Students() const { return window->UserManager()->ListUsers(); }
    bool HasPicture(const QString& name) const {
        return QFile::exists(window->UserManager()->GetUserIconFilename(name));
    }

    QTemporaryDir folder;
    Ref<FakeCamera> camera = Make<FakeCamera>();
    std::unique_ptr<Stage> stage;
    // Declared after the stage and so released before it, the same order that Start keeps by hand.
    Ref<SetupWindow> window;
    // Read by Start, so a test that wants pictures has to change it before StartWith.
    bool usesAvatars = true;
};

}

// The whole way of a new device: two students, settings for the second one, then his log-in by a
// single switch, before and after a restart.
TEST_F(SetupTest, FromAnEmptyDeviceToAStudentWithOneSwitch) {
    Start();
    OpenOptions();
    stage->Save("options-empty.png");

    AddStudent("Ann");
    stage->Save("add-avatar.png");
    Press("2");
    Press("Finish");
    AddStudent("Ben K");
    Press("3");
    stage->Save("add-picked.png");
    // Ben leaves the wizard by Edit and OK where Ann used Finish, and must have an avatar all the
    // same.
    Press("Edit");
    Press("OK");
    EXPECT_EQ(Students(), QStringList({"Ann", "Ben K"}));
    EXPECT_TRUE(stage->Shows("Ben K")) << "the new student is chosen";
    EXPECT_TRUE(Student("Ann")->HasAvatar() && Student("Ben K")->HasAvatar());
    stage->Save("options-students.png");

    Press("Settings");
    Choose("Country:", "Canada");
    // Each press switches a coin off. That leaves Lumbrey short of its three coins and brings the
    // message below, but the settings as a whole are still accepted.
    for (const char* coin : {"nickel", "dime", "quarter"})
        Press(coin);
    stage->Save("settings-program.png");
    Press("System");
    stage->Save("settings-system.png");
    Choose("Scanning", "Single Switch");
    Choose("Autoscan Delay", "2 Seconds");
    PressBehind("Password:");
    stage->Type("7");
    stage->Press(Engine::KeyReturn);
    stage->Run(1s);
    stage->Save("settings-password.png");
    // The first OK answers the settings and brings the message, the second takes the message away,
    // and the third leaves the options for the log-in.
    Press("OK");
    EXPECT_TRUE(stage->Shows("Lumbrey will be disabled without at least 3 coins in currency enabled."));
    Press("OK");
    Press("OK");
    stage->Save("login-after-settings.png");

    // The first round logs in on the window where the settings were made, the second on one that
    // has read them from the folder.
    for (const bool afterRestart : {false, true}) {
        if (afterRestart)
            Start();
        // Made anew in each round, since Start replaces the stage and the window it works on.
        OneSwitch ben{*stage, *window};
        ASSERT_TRUE(ben.Choose("text"));
        ASSERT_TRUE(ben.Choose("7"));
        ASSERT_TRUE(ben.Choose("OK"));
        stage->Run(1s);
        ASSERT_FALSE(stage->Shows("Log in"));
        ASSERT_TRUE(window->User());
        EXPECT_EQ(window->User()->ToString(), "Ben K");
    }
    stage->Save("logged-in.png");
    // Taken from the restarted window, so these values have been written and read back.
    const Kopari::KopPreferences& settings = *window->Settings();
    EXPECT_FALSE(settings.UsCurrency());
    EXPECT_FALSE(settings.Money(Kopari::CurrencyType::Quarter)->Value());
    EXPECT_FALSE(window->Settings()->Enabled("Lumbrey")->Value());
    EXPECT_EQ(settings.AutoScanDelay(), 2);

    // The others have none of that.
    const Ref<Preferences> ann = window->UserManager()->SettingsOf("Ann");
    EXPECT_EQ(ann->ScanType(), ScanType::Disabled);
    EXPECT_EQ(ann->Password(), "");

    // The gears of the front page lead to the options, too. There his switch is out of the way.
    stage->Click(1265, 43);
    stage->Run(1s);
    Press("Add");
    stage->Type("Mary Lou");
    stage->Press(Engine::KeyReturn);
    stage->Run(1s);
    EXPECT_TRUE(stage->Shows("Mary Lou most resembles…"));
    EXPECT_EQ(stage->ErrorLog(), "");
}

TEST_F(SetupTest, RefusesNames) {
    StartWith({"Ann"});
    // Each name with the message it must bring, empty where none is expected. A lone blank is
    // refused silently, "teacher" and a name of 15 letters are invalid, and " ann " counts as Ann
    // in spite of its blanks and small letter. Bea alone passes.
    const std::pair<const char*, const char*> names[] = {{" ", ""},
                                                         {"teacher", "Invalid Username!"},
                                                         {"abcdefghijklmno", "Invalid Username!"},
                                                         {"Bea", ""},
                                                         {" ann ", "User already exists!"}};
    for (const auto& [name, message] : names) {
        Press("Add");
        stage->Type(name);
        stage->Press(Engine::KeyReturn);
        stage->Run(700ms);
        // The next step of the wizard addresses the student by name, so its text is the sign that
        // the name was accepted.
        const bool accepted = stage->Shows(QString(name) + " most resembles…");
        EXPECT_EQ(accepted, QString("Bea") == name) << name;
        EXPECT_TRUE(!*message || stage->Shows(message)) << name;
        // Bea's wizard has reached the avatars and is closed by its cross before she is made, so
        // the list below still holds Ann alone.
        accepted ? ClickCross() : Press("Cancel");
    }
    EXPECT_EQ(Students(), QStringList("Ann")) << "nobody is made by a dialog that is closed";
}

/// A name with an apostrophe is a name, also where students must type theirs.
TEST_F(SetupTest, AStudentCalledONeil) {
    StartWith({});
    Press("Add");
    // Beside the box: the name is written all the same.
    stage->Click(900, 250);
    stage->Run(700ms);
    stage->Type("O'Neil-B.");
    Press("Next");
    Press("2");
    // Teachers' dialogs can be scanned as well; an empty list means that each item reached here
    // has a sound to speak.
    EXPECT_EQ(SilentItems(*window->TopView()->Scanning()), QStringList());
    Press("Finish");
    EXPECT_EQ(Students(), QStringList("O'Neil-B."));
    Press("Add");
    stage->Type("O’Neil-B.");
    stage->Run(100ms);
    EXPECT_TRUE(stage->Shows("User already exists!")) << "another keyboard has another apostrophe";
    // Without the full stop the name is free. It is stored with the plain apostrophe, so the typed
    // O’Neil-B is listed as O'Neil-B, and before the older student, as the list is in order of
    // names.
    stage->Press(Engine::KeyBackspace);
    Press("Next");
    Press("2");
    Press("Finish");
    EXPECT_EQ(Students(), QStringList({"O'Neil-B", "O'Neil-B."}));
    Press("User Must Type Name");
    Press("OK");
    PressBehind("Name:");
    // Small letters in place of the capitals must still lead to the same student.
    stage->Type("o'neil-b.");
    stage->Press(Engine::KeyReturn);
    stage->Run(1s);
    EXPECT_FALSE(stage->Shows("Log in"));
}

TEST_F(SetupTest, AsksForMoreWhereSomebodyWantsIt) {
    usesAvatars = false;
    StartWith({"Ann"});
    // Notes each finish command it hears, "picture;" if the command carries something and "done;"
    // if not. The notes are appended, so an answer sent twice would show up as two entries.
    struct Listener : Object, ICommandHandler {
        void Init() {}
        bool HandleCommand(const CommandInfo& info) override {
            if (info == finish)
                heard += info.HasInfo() ? "picture;" : "done;";
            return info == finish;
        }
        const CommandInfo finish = CommandInfo::Create();
        QString heard;
    };
    const Ref<Listener> listener = Make<Listener>();
    window->EventManager()->AddLink(listener.Get());

    window->SetUser(Student("Ann"));
    // Ann exists already and is the current user, so the wizard begins at her icon and not at the
    // name.
    const Ref<AddUser> wizard = Make<AddUser>(*window, true, listener->finish);
    EXPECT_TRUE(stage->Shows("Add Ann’s Icon"));
    wizard->SetupPasswordStage();
    stage->Run(700ms);
    stage->Save("add-password.png");
    wizard->Input()->SetText("owl");
    stage->Run(100ms);
    Press("OK");
    // This stage and the password stage are called up by hand. OK stays faint until a gender is
    // chosen, and pressing it leads on to the picture.
    wizard->SetupGenderStage();
    stage->Run(100ms);
    EXPECT_FALSE(IsActive("OK"));
    Press("Male");
    stage->Save("add-gender.png");
    Press("OK");
    Press("Snapshot");
    Press("Finish");
    const Ref<Preferences> ann = window->UserManager()->SettingsOf("Ann");
    EXPECT_EQ(ann->Password() + ' ' + ann->Gender(), "owl male");
    EXPECT_TRUE(HasPicture("Ann"));
    // One answer for the whole wizard, and without a picture in it, although Ann has hers by now.
    EXPECT_EQ(listener->heard, "done;");

    // The same for a picture alone: one answer, with the picture if there is one.
    for (const char* answer : {"Save", "Cancel"}) {
        listener->heard.clear();
        Make<UserIconChooser>(*window, *Student("Ann"), listener->finish, false);
        stage->Run(700ms);
        EXPECT_EQ(SilentItems(*window->TopView()->Scanning()), QStringList());
        // Taken in both rounds, so Cancel has to leave out a picture that was already there.
        Press("Snapshot");
        Press(answer);
        EXPECT_EQ(listener->heard, *answer == 'S' ? "picture;" : "done;");
    }
    // A chooser needs a command to answer with; an empty one is refused when the chooser is made.
    EXPECT_THROW(Make<UserIconChooser>(*window, *Student("Ann"), CommandInfo(), false), std::invalid_argument);
    // Ends the link while the listener, a local of this test, still exists.
    window->EventManager()->RemoveLink(listener.Get());
}

TEST_F(SetupTest, PicturesInPlaceOfAvatars) {
    usesAvatars = false;
    StartWith({"Zoe"});
    // The camera runs but gives null pictures, so the first Snapshot has nothing to take and
    // Finish must stay faint.
    camera->isWarm = false;
    AddStudent("Ann");
    Press("Snapshot");
    EXPECT_FALSE(IsActive("Finish")) << "the camera hasn't seen anything yet";
    camera->isWarm = true;
    stage->Run(100ms);
    stage->Save("picture-camera.png");
    Press("Snapshot");
    stage->Save("picture-snapshot.png");
    EXPECT_TRUE(IsActive("Finish"));
    Press("Clear");
    EXPECT_FALSE(IsActive("Finish"));
    // The list of cameras shows the one in use, so it is opened by pressing that name.
    Press("Front camera");
    Press("Back camera");
    EXPECT_EQ(camera->running, "Back camera");
    Press("Snapshot");
    // Taking the snapshot stops the camera.
    EXPECT_EQ(camera->running, "");
    Press("Finish");
    const QImage ann(window->UserManager()->GetUserIconFilename("Ann"));
    // The view of 640 by 480 is cut to its middle square, which drops 80 columns on each side.
    // Columns 100, 240 and 380 of the picture are therefore 180, 320 and 460 of the view: in the
    // red wall, the green stripe and the blue wall.
    EXPECT_EQ(ann.size(), QSize(480, 480));
    EXPECT_GT(qRed(ann.pixel(100, 240)), 200);
    EXPECT_GT(qGreen(ann.pixel(240, 240)), 200);
    EXPECT_GT(qBlue(ann.pixel(380, 240)), 200);

    AddStudent("Ben");
    // Cancel gives up the picture and not the student: Ben is made without one.
    Press("Cancel");
    EXPECT_EQ(Students(), QStringList({"Ann", "Ben", "Zoe"}));
    EXPECT_FALSE(HasPicture("Ben"));
    stage->Save("options-no-picture.png");

    // He gets one later, from a file.
    const QString file = folder.filePath("photo.png");
    // Cut to 600 by 300 and doubled to 1200 by 600, larger than what is kept. The longer side must
    // come down to 512 and the shape stay 2:1, hence the 512 by 256 expected below.
    camera->view.copy(0, 0, 600, 300).scaled(1200, 600).save(file);
    FileChooser::SystemDialog() = [file](const FileChooser::Question&) {
        // The file is queued for the main thread and not handed over inside the call, so the
        // answer comes after the question has returned, as from a real dialog.
        Window::EnqueueOnMainThread([file] { FileChooser::OnFileChooser(file); });
        return true;
    };
    Press("Settings");
    Press("System");
    stage->Save("settings-picture.png");
    Press("Set");
    Press("From file");
    stage->Save("picture-file.png");
    Press("Save");
    EXPECT_EQ(QImage(window->UserManager()->GetUserIconFilename("Ben")).size(), QSize(512, 256));
    stage->Save("settings-new-picture.png");
    ClickCross();

    // Without a camera there is only the name to ask for.
    camera->devices.clear();
    Press("Add");
    stage->Type("Carl");
    Press("OK");
    EXPECT_EQ(Students().size(), 4);
    EXPECT_EQ(stage->ErrorLog(), "");
}

TEST_F(SetupTest, TeacherPassword) {
    StartWith({"Ann"});
    const Ref<SystemPreferences> rules = window->SystemPreferences();
    // As long as there is no teacher password, there is nothing that could be required.
    EXPECT_FALSE(IsActive("Required to Switch Users"));
    PressBehind("Teacher Password:");
    stage->Type("owl");
    // Return hasn't been pressed yet: the choice must become active while the password is being
    // typed.
    stage->Frame(2);
    EXPECT_TRUE(IsActive("Required to Switch Users"));
    stage->Press(Engine::KeyReturn);
    stage->Run(1s);
    Press("OK");
    EXPECT_EQ(rules->TeacherPassword(), "owl");
    EXPECT_TRUE(stage->Shows("Log in"));

    // Deletes the three letters of "owl" and confirms. It leaves the warning open, so that the
    // caller can answer it with Cancel or OK.
    const auto empty = [this] {
        PressBehind("Teacher Password:");
        for (int i = 0; i < 3; ++i)
            stage->Press(Engine::KeyBackspace);
        stage->Press(Engine::KeyReturn);
        stage->Run(1s);
        Press("OK");
        EXPECT_TRUE(stage->Shows("You will no longer be prompted for a password."));
    };
    OpenOptions("owl");
    empty();
    // Refusing the warning keeps the old password, even though the options are then left with OK.
    // That is why the next OpenOptions has to type it again.
    Press("Cancel");
    Press("OK");
    EXPECT_EQ(rules->TeacherPassword(), "owl") << "cancelled";
    OpenOptions("owl");
    empty();
    Press("OK");
    EXPECT_TRUE(stage->Shows("Log in"));
    EXPECT_EQ(rules->TeacherPassword(), "");
}

TEST_F(SetupTest, DeletesAStudentForGood) {
    StartWith({"Ann", "Ben", "Carla"});
    Choose("Name:", "Ben");
    // Changes a setting while Ben is chosen. The last check, made after the options have closed,
    // shows that he stays gone even so.
    window->ProgramPreferences()->SetMusicVolume(7);
    Press("Delete");
    stage->Save("delete.png");
    Press("No");
    EXPECT_EQ(Students().size(), 3);
    Press("Delete");
    Press("Yes");
    ASSERT_TRUE(window->User());
    EXPECT_EQ(window->User()->ToString(), "Carla") << "who stands in his place now";
    Press("OK");
    EXPECT_EQ(Students(), QStringList({"Ann", "Carla"}));
}

TEST_F(SetupTest, ANewStudentDoesntInheritFromOneOfTheSameName) {
    StartWith({"Ann"});
    {
        // Holds until the end of the block, so the results are saved while the size of files is
        // limited. Whatever the program still keeps of them must not reach the new Ann, who is
        // checked at the end.
        const Shortage disk(RLIMIT_FSIZE);
        Make<Results>(Student("Ann"), "Kopari", "Tezzaro")->Save(true);
    }
    stage->Run(1s);
    // Answers a message that lies above the options; these stay open for the next step.
    Press("OK");
    Choose("Name:", "Ann");
    Press("Delete");
    Press("Yes");
    window->UserManager()->AddUser("Ann");
    Press("OK");
    EXPECT_TRUE(XmlDataRepository::GetResults(*Student("Ann")).empty());
}

TEST_F(SetupTest, SettingsThatAreRefusedOrNotSaved) {
    StartWith({"Ann"});
    Choose("Name:", "Ann");
    // The settings open on the program page, where the money is. Scanning is on the system page,
    // so this goes there and comes back.
    const auto setScanning = [this](const char* type) {
        Press("System");
        Choose("Scanning", type);
        Press("Program Settings");
    };
    Press("Settings");
    setScanning("Double Switch");
    // With these seven switched off, fewer than three pieces are left, so OK is refused and the
    // settings stay open behind the message.
    for (const char* piece : {"$20", "$10", "$5", "$1 bill", "quarter", "dime", "nickel"})
        Press(piece);
    Press("OK");
    EXPECT_TRUE(stage->Shows("Program will not function without at least 3 currency enabled!"));
    stage->Save("settings-refused.png");
    Press("OK");
    Press("Cancel");
    // Only a restart shows that the Double Switch, refused and then cancelled, hasn't been written
    // to the folder.
    Start();
    const Ref<Preferences> ann = window->UserManager()->SettingsOf("Ann");
    EXPECT_EQ(ann->ScanType(), ScanType::Disabled);

    OpenOptions();
    Press("Settings");
    setScanning("Single Switch");
    {
        // Limits just the saving itself; the settings were opened and changed before it.
        const Shortage disk(RLIMIT_FSIZE);
        Press("OK");
    }
    EXPECT_TRUE(stage->Shows("Save Error"));
    stage->Save("settings-not-saved.png");
    Press("OK");
    // Gives a later warning the time to appear, which the next check rules out.
    stage->Run(1s);
    EXPECT_FALSE(stage->Shows("Warning!")) << "the teacher knows already";
}

TEST_F(SetupTest, GuestHasNeitherPictureNorPassword) {
    StartWith({});
    // With no students on the device, the settings opened from here are those of the guest.
    Press("Settings");
    EXPECT_TRUE(stage->Shows("Guest Settings"));
    Press("System");
    stage->Save("settings-guest.png");
    EXPECT_FALSE(stage->Shows("Avatar"));
    EXPECT_FALSE(stage->Shows("Password:"));
    // The list must not open while scanning is disabled. After Double Switch the same press does
    // offer Green.
    PressBehind("Highlight color");
    EXPECT_FALSE(stage->Shows("Green")) << "of no use without switches";
    Choose("Scanning", "Double Switch");
    Choose("Highlight color", "Green");
    Press("OK");
    EXPECT_EQ(window->ProgramPreferences()->HighlightColor(), HighlightColorType::Green);
}

TEST_F(SetupTest, DeviceOfAHubAccount) {
    StartWith({"Ann"});
    // The options are closed first, so that they are opened again with the hub account already in
    // place.
    ClickCross();
    HubSync::SetCurrent(Make<NoHub>());
    window->SystemPreferences()->SetHub_Username("school");
    window->SystemPreferences()->SetHub_Password("pw");
    Error::WriteLine("something went wrong");
    window->UserManagement();
    stage->Run(1s);
    stage->Save("options-hub.png");
    // With a hub account the options go without these; Add is back after the log-out.
    for (const char* part : {"Add", "Delete", "Results", "Usage", "Teacher Password:", "Required to Switch Users"})
        EXPECT_FALSE(stage->Shows(part)) << part;
    Press("Log out");
    Press("Yes");
    EXPECT_TRUE(stage->Shows("Add")) << "the options have opened anew";
    EXPECT_FALSE(window->UsesHub());
    // A single OK must be enough, since the new options may not lie on top of the old ones.
    Press("OK");
    EXPECT_FALSE(stage->Shows("Options")) << "the old ones have gone";
}

TEST_F(SetupTest, FitsEveryScreen) {
    for (const QSize& screen : {QSize(1024, 768), QSize(1280, 800), QSize(800, 1280)}) {
        StartWith({"Ann"});
        // Changed while the options are open, so they have to adapt to the new size. The last one
        // is higher than wide.
        stage->Scene().SetScreenPixels(screen);
        stage->Run(100ms);
        stage->Save(QString("options-%1.png").arg(screen.width()));
        Press("Settings");
        Press("System");
        stage->Save(QString("settings-%1.png").arg(screen.width()));
        EXPECT_TRUE(stage->Shows("OK"));
        ClickCross();
        EXPECT_TRUE(stage->Shows("Options")) << "the cross can be touched";
    }
}

TEST_F(SetupTest, DialogsCloseWithoutATrace) {
    StartWith({"Ann"});
    std::set<int> objects;
    for (int i = 0; i < 4; ++i) {
        Press("Settings");
        Press("Cancel");
        Press("Add");
        stage->Type("Bo");
        stage->Press(Engine::KeyReturn);
        stage->Run(1s);
        // Closed before Bo is made, so his name is free again in the next round.
        ClickCross();
        stage->Run(1s);
        // The first round isn't counted, as it may create things that are kept for later use. From
        // then on each round must end with the same number of objects: 500, 500, 500 makes a set
        // of one, while 500, 503, 506 would make three.
        if (i > 0)
            objects.insert(Object::LiveCount());
    }
    EXPECT_EQ(objects.size(), 1);
}

}
