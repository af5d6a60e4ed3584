/*
 * Sends made-up Qt and D-Bus events to the program's window and checks what the scene, its
 * controls and its voices make of them. Key, mouse and touch-cancel events go through Send, which
 * delivers them at once; the stage then runs one or more frames in which the controls act on them.
 * The text boxes sit on the dialog of TypingTest, and tests that need the window itself purge that
 * dialog first.
 */
#include "controls/TypingTest.h"

#include "controls/GelButton.h"
#include "engine/Clip.h"
#include "engine/Desktop.h"
#include "engine/SessionBus.h"
#include "engine/Voice.h"
#include "host/KeyEvent.h"
#include "host/ScanManager.h"
#include "motion/DragManager.h"

#include <QCoreApplication>
#include <QDir>
#include <QFileInfo>
#include <QKeyEvent>
#include <QTimer>
#include <QTouchEvent>

#include <cmath>
#include <optional>
#include <thread>

namespace Quenlow {
namespace {

/// What the system reports to the program's window.
struct DesktopTest : TypingTest {
    void Send(QEvent&& event) { QCoreApplication::sendEvent(&screen, &event); }

    // The place is the native scan code, which belongs to the key itself, whatever character it
    // gives.
    void SendKey(QEvent::Type type, int key, Qt::KeyboardModifiers modifiers, quint32 place, const QString& text) {
        Send(QKeyEvent(type, key, modifiers, place, 0, 0, text));
    }
    /// Types a character as keyboards do, all within a frame, and lets Shift go first, as quick fingers do.
    void TypeKey(QChar character, bool shift, bool altGr) {
        // Press and release share this number though their key codes may differ, so the two can be
        // matched by place.
        const quint32 place = 100 + character.unicode();
        // Qt's codes for letters are those of the capitals: 'n' goes out as Key_N, 0x4E.
        const int key = character.toUpper().unicode();
        if (shift)
            SendKey(QEvent::KeyPress, Qt::Key_Shift, {}, 50, {});
        const Qt::KeyboardModifiers held = shift ? Qt::ShiftModifier : altGr ? Qt::GroupSwitchModifier : Qt::NoModifier;
        SendKey(QEvent::KeyPress, key, held, place, character);
        if (shift)
            SendKey(QEvent::KeyRelease, Qt::Key_Shift, held, 50, {});
        // Shift is up by now, so the key reports what it gives without it: '@' was pressed, but 2
        // is let go, both at place 164.
        SendKey(QEvent::KeyRelease, shift ? Qt::Key_2 : key, {}, place, {});
        stage.Frame();
    }

    void Mouse(QEvent::Type type, QPointF at, Qt::MouseButton button = Qt::NoButton) {
        Send(QMouseEvent(type, at, at, button, button, {}));
        stage.Frame();
    }

    /// The program is busy, as with a slow disk, and meanwhile the mouse is let go.
    static Engine::Routine BeBusy(DesktopTest* test) {
        co_await Engine::NextFrame();
        QTimer::singleShot(30ms, Qt::PreciseTimer, &test->screen, [test] {
            test->Send(QMouseEvent(QEvent::MouseButtonRelease, {50, 50}, {50, 50}, Qt::LeftButton, {}, {}));
        });
        // The timer is due after 30ms but can't fire while the thread sleeps for 50ms, so the
        // release still waits in the event loop when the sleep ends.
        std::this_thread::sleep_for(50ms);
        // The stage's clock jumps as well, so a frame that missed the waiting release would see a
        // finger held for more than half a second.
        test->stage.Device().now += 600ms;
        co_await Engine::NextFrame();
        test->isHeardNext = test->stage.Scene().Input().PointerWentUp();
    }

    Engine::DesktopWindow screen{stage.Scene(), "Test"};
    // Empty until BeBusy has finished, which is what the test waits for.
    std::optional<bool> isHeardNext;
};

// withShift and withAltGr list the characters that need that key on the layout. With Caps Lock on,
// letters are the other way round: the small ones need Shift, and O and N come without it. The
// text must come out the same each time, so the character has to be taken from the event and not
// worked out from the key and Shift.
TEST_F(DesktopTest, EveryKeyboardTypesWhatItsKeysSay) {
    const QString capitals = "ON", text = "o.neil_1@school.ca O'N #7/+=&<\"";
    const struct {
        const char* keyboard;
        QString withShift, withAltGr;
    } cases[] = {
        {"US", capitals + "_@#+&<\"", ""},
        {"US with Caps Lock", "neilschoolca_@#+&<\"", ""},
        {"UK", capitals + "_@+&<\"", ""},
        {"German", capitals + "_'/=&\"", "@"},
        {"Canadian French", capitals + "_'/+&\"", "@"},
        {"French", capitals + ".17/+", "@#"},
    };
    for (const auto& c : cases) {
        const Ref<TextBox> box = AddBox(TextBoxType::Full);
        box->Focus();
        for (const QChar character : text)
            TypeKey(character, c.withShift.contains(character), c.withAltGr.contains(character));
        stage.Run(1s);
        EXPECT_EQ(box->Text(), text) << c.keyboard;
        box->Purge();
    }
}

/// Whoever types with one finger lets Shift go first (sticky keys); the desktop's own on-screen keyboard has none.
TEST_F(DesktopTest, TheSystemMayHoldModifiers) {
    const Ref<TextBox> before = AddBox(TextBoxType::Full), box = AddBox(TextBoxType::Full, 200);
    // The release carries no modifiers, as the system's hold ends with the character.
    const auto press = [this](int key, Qt::KeyboardModifiers held, const QString& text) {
        SendKey(QEvent::KeyPress, key, held, 100 + key, text);
        SendKey(QEvent::KeyRelease, key, {}, 100 + key, text);
        stage.Frame();
    };
    stage.Device().clipboard = "+";
    // First Shift goes down and up before its character, then no event for Shift comes at all.
    // Both times Shift is up when the character comes, and only the modifiers of the character's
    // own event tell of it.
    for (const bool isPressed : {true, false}) {
        box->SetText({});
        box->Focus();
        for (const QChar character : QStringLiteral("Rosa 1!@")) {
            const bool shift = QStringLiteral("R !@").contains(character);
            if (shift && isPressed) {
                SendKey(QEvent::KeyPress, Qt::Key_Shift, {}, 50, {});
                SendKey(QEvent::KeyRelease, Qt::Key_Shift, Qt::ShiftModifier, 50, {});
            }
            press(character.toUpper().unicode(), shift ? Qt::ShiftModifier : Qt::NoModifier, character);
        }
        // The text \x16 is a control character and must not be typed. The shortcut brings the +
        // from the clipboard instead, which ends the expected text.
        press(Qt::Key_V, Qt::ControlModifier, "\x16");
        EXPECT_EQ(box->Text(), "Rosa 1!@+") << isPressed;
        // Going back to the upper box has to work even in the round where Shift itself was never
        // pressed.
        press(Qt::Key_Backtab, Qt::ShiftModifier, "\t");
        EXPECT_TRUE(before->HasFocused()) << isPressed;
    }
}

/// Nobody sees that it is locked.
TEST_F(DesktopTest, SwitchesAndShortcutsWorkWhileTheSystemHoldsShift) {
    struct Listener : Object, IKeyDownHandler {
        void Init() {}
        bool HandleKeyDown(KeyDownEvent& key) override {
            last = key.KeyInfo();
            return true;
        }
        KeyInfo last;
    };
    const Ref<TextBox> box = AddBox(TextBoxType::Full);
    box->Focus();
    window->ProgramPreferences()->SetScanningDevice(ScanDevice::SwitchInterface);
    // The scanning round comes first, while the box is still empty: the key leaves no text then.
    // With scanning off, the same key types its character.
    for (const ScanType type : {ScanType::SingleSwitch, ScanType::Disabled}) {
        window->ProgramPreferences()->SetScanType(type);
        window->ScanManager()->ReloadSettings(window->ProgramPreferences());
        SendKey(QEvent::KeyPress, Qt::Key_Exclam, Qt::ShiftModifier, 10, "!");
        SendKey(QEvent::KeyRelease, Qt::Key_Exclam, Qt::ShiftModifier, 10, "!");
        stage.Frame();
        EXPECT_EQ(box->Text(), type == ScanType::Disabled ? "!" : "");
    }

    // From here on the keys are meant as shortcuts, so the dialog goes first, together with its
    // focused box.
    dialog->Purge();
    stage.Run(1s);
    const Ref<Listener> listener = Make<Listener>();
    window->EventManager()->AddLink(listener);
    // A shortcut goes by its key, not by the character that Shift makes of it: '!' has to arrive
    // as D1 and '@' as D2, while keys such as Space and Escape stay what they are.
    const struct {
        int key;
        QString text;
        KeyInfo meant;
    } cases[] = {{Qt::Key_Exclam, "!", KeyInfo::D1()},   {Qt::Key_At, "@", KeyInfo::D2()},
                 {Qt::Key_Space, " ", KeyInfo::Space()}, {Qt::Key_Return, "\r", KeyInfo::Enter()},
                 {Qt::Key_F1, {}, KeyInfo::F1()},        {Qt::Key_Escape, "\x1b", KeyInfo::Escape()},
                 {Qt::Key_Left, {}, KeyInfo::Left()}};
    for (const auto& c : cases) {
        SendKey(QEvent::KeyPress, c.key, Qt::ShiftModifier, 10, c.text);
        SendKey(QEvent::KeyRelease, c.key, Qt::ShiftModifier, 10, c.text);
        stage.Frame();
        EXPECT_EQ(listener->last, c.meant) << qPrintable(c.meant.ToString());
    }
}

// The first round starts in an empty home. At its end the folder is opened for group and others to
// read and enter, and a new platform has to take that back in the second round.
TEST(DesktopPlatform, KeepsStudentsDataFromOtherUsers) {
    const QTemporaryDir home;
    qputenv("XDG_DATA_HOME", home.path().toUtf8());
    for (const char* state : {"new", "open to all until today"}) {
        const QString folder = Make<Engine::DesktopPlatform>()->DataFolder();
        EXPECT_TRUE(folder.startsWith(home.path()));
        // Qt keeps the group's rights in 0x0070 and those of others in 0x0007, and both have to be
        // empty. The next line makes sure that the owner can still write.
        EXPECT_EQ(QFileInfo(folder).permissions() & 0x0077, QFile::Permissions()) << state;
        EXPECT_TRUE(QFile(folder + "/file").open(QFile::WriteOnly)) << state;
        QFile::setPermissions(folder, QFile::Permissions(0x7755));
    }
    // The variable holds for the whole process and would otherwise point later tests to a folder
    // that is gone.
    qunsetenv("XDG_DATA_HOME");
}

TEST_F(DesktopTest, APressThatTheSystemTakesAwayChoosesNothing) {
    struct Page : View, ICommandHandler {
        // ++presses is at least 1 here, so the page's own command is both counted and reported as
        // handled; other commands are passed on.
        bool HandleCommand(const CommandInfo& info) override { return info == press && ++presses; }
        const CommandInfo press = CommandInfo::Create();
        int presses = 0;
    };
    dialog->Purge();
    stage.Run(1s);
    const Ref<Page> page = Make<Page>(*window);
    const Ref<GelButton> button =
        Make<GelButton>(*page, GelColor::Blue, ButtonStyle::Pill, Make<TextResource>("Press"));
    button->Place(200, 200);
    button->SetCommand(page->press);
    const Ref<NativeSprite> coin = Make<NativeSprite>(*page, Size(60, 60));
    coin->Place(600, 300, 5);
    const Ref<DragManager> drags = Make<DragManager>(*page);
    drags->AddDrag(*coin);
    stage.Frame();

    // After the cancelled press the count is still i, after the real one i + 1. The second round
    // shows that neither a cancelled touch nor a counted press leaves anything behind that spoils
    // the next.
    for (int i = 0; i < 2; ++i) {
        stage.MouseDown(250, 220, 1);
        Send(QTouchEvent(QEvent::TouchCancel));
        stage.Run(1s);
        EXPECT_EQ(page->presses, i);

        // The coin reaches from 600 to 660 and from 300 to 360, so the finger is on it, and the
        // move to (700, 400) makes a drag of the touch.
        stage.MouseDown(620, 320, 1);
        stage.Scene().Input().StorePointer(1, Engine::Input::Phase::Move, {700, 400});
        stage.Frame();
        EXPECT_EQ(drags->DragItem(), coin);
        Send(QTouchEvent(QEvent::TouchCancel));
        // By then the coin has to be home again, not dropped where the finger was.
        stage.Run(5s);
        EXPECT_FALSE(drags->IsDragging());
        EXPECT_EQ(coin->Location(), Point(600, 300));

        stage.MouseDown(250, 220, 1);
        stage.MouseUp(250, 220, 1);
        stage.Run(1s);
        EXPECT_EQ(page->presses, i + 1) << "the next press counts";
    }
}

/// Otherwise a short tap would count as a finger that rests.
TEST_F(DesktopTest, HearsWhatWaitedBeforeTheNextFrame) {
    Mouse(QEvent::MouseButtonPress, {50, 50}, Qt::LeftButton);
    Engine::Scene::RunRoutine(BeBusy(this));
    // Nobody calls stage.Frame here, so the frames that BeBusy waits for have to come out of the
    // event loop.
    while (!isHeardNext)
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    EXPECT_TRUE(*isHeardNext);
}

TEST_F(DesktopTest, NobodySpeaksWhileTheWindowIsMinimised) {
    const Ref<Engine::Voice> voice = Make<Engine::Voice>();
    // 24000 samples at 8000 a second last 3 seconds, longer than the 2 that are played, so the
    // position can't stand still just because the sound has ended.
    voice->SetClip(Make<Engine::Clip>(std::vector<std::int16_t>(24000), 1, 8000));
    voice->Play();
    for (const Qt::WindowState shown : {Qt::WindowMaximized, Qt::WindowFullScreen}) {
        screen.setWindowStates(shown);
        const double before = voice->Position();
        // The minimised bit comes on top of the other state, so comparing with a single state
        // would miss it.
        screen.setWindowStates(shown | Qt::WindowMinimized);
        stage.Run(1s);
        EXPECT_NEAR(voice->Position(), before, 0.05);
        screen.setWindowStates(shown);
        stage.Run(1s);
        EXPECT_NEAR(voice->Position(), before + 1, 0.05);
    }
}

/// Nobody could stop it there without the password.
TEST_F(DesktopTest, NobodySpeaksBehindALockedScreen) {
    const Engine::SessionBus session;
    const QDBusConnection bus = session.Program();
    screen.RestWithScreen(bus);
    const Ref<Engine::Voice> voice = Make<Engine::Voice>();
    voice->SetClip(Make<Engine::Clip>(std::vector<std::int16_t>(40000), 1, 8000));
    voice->Play();
    // Gives the position in whole seconds after one more second has passed: it grows by 1 if the
    // voice spoke and stays if it rested. The signal comes in the name of the interface in who.
    const auto tell = [&](const char* who, bool active) {
        bus.send(QDBusMessage::createSignal("/", who, "ActiveChanged") << active);
        // What is answered now comes behind the signal.
        bus.call(QDBusMessage::createMethodCall("org.freedesktop.DBus", "/", "org.freedesktop.DBus", "GetId"));
        // The signal has arrived by now but waits as an event, so its handler runs here, before
        // the second begins.
        QCoreApplication::processEvents();
        stage.Run(1s);
        return std::round(voice->Position());
    };
    // A signal of the same name from another interface says nothing about the screen and must not
    // stop the voice.
    EXPECT_EQ(tell("org.example.Heating", true), 1);
    EXPECT_EQ(tell("org.gnome.ScreenSaver", true), 1);
    EXPECT_EQ(tell("org.gnome.ScreenSaver", false), 2);
    EXPECT_EQ(tell("org.freedesktop.ScreenSaver", true), 2);
    // No signal has ended the last lock, so the press alone has to let the voice go on: 2 + 1 = 3.
    Mouse(QEvent::MouseButtonPress, {0, 0}, Qt::LeftButton);
    stage.Run(1s);
    EXPECT_EQ(std::round(voice->Position()), 3) << "whoever presses sees the program";
}

TEST_F(DesktopTest, AMouseThatIsAwayLightsNothing) {
    dialog->Purge();
    const Ref<View> page = Make<View>(*window);
    const Ref<NativeSprite> sprite = Make<NativeSprite>(*page, Size(100, 100));
    stage.Frame();
    // The sprite covers 0 to 100 both ways, so the first point lies on it and the second doesn't.
    const QPointF inside(50, 50), outside(300, 300);
    Mouse(QEvent::MouseMove, inside);
    EXPECT_TRUE(sprite->Rollover());
    // Leave brings no position, so the last known one, still over the sprite, has to be given up.
    Send(QEvent(QEvent::Leave));
    stage.Frame();
    EXPECT_FALSE(sprite->Rollover());

    Mouse(QEvent::MouseButtonPress, inside, Qt::LeftButton);
    EXPECT_TRUE(sprite->Rollover());
    Mouse(QEvent::MouseMove, outside);
    EXPECT_FALSE(sprite->Rollover()) << "also while its button is down";
    Mouse(QEvent::MouseButtonRelease, outside, Qt::LeftButton);
}

}
}
