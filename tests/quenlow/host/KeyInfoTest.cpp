#include "Stage.h"
#include "TestWindow.h"

#include "files/XmlDocument.h"
#include "host/IKeyDownHandler.h"
#include "host/IKeyUpHandler.h"
#include "host/KeyEvent.h"
#include "host/ScanManager.h"

#include <gtest/gtest.h>

namespace Quenlow {
namespace {

TEST(KeyInfo, KnowsWhatKeysType) {
    struct Case {
        KeyInfo key;
        QString types, shortcut;
    };
    using enum KeyModifiers;
    const Case cases[] = {
        {KeyInfo('s'), "s", "S"},
        {KeyInfo('s', ControlShiftAlt), "s", "Ctrl+Atl+Shift+S"},
        {KeyInfo('s', Shift), "S", "Shift+S"},
        {KeyInfo::Space(), " ", " "},
        {KeyInfo(KeyInfo::D1(), Shift), "!", "Shift+!"},
        {KeyInfo(KeyInfo::NumPad()[1], Shift), "1", "Shift+1"},
        {KeyInfo('/', Shift), "?", "Shift+?"},
        {KeyInfo::Add(), "+", "+"},
        {KeyInfo::F5(), "", "F5"},
        {KeyInfo::Enter(), "", "Return"},
        {KeyInfo::Delete(), "", "Delete"},
        {KeyInfo(), "", ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(qPrintable(c.key.ToString()));
        EXPECT_EQ(c.key.IsAscii() ? QString(c.key.Ascii()) : QString(), c.types);
        EXPECT_EQ(c.key.ShortcutText(), c.shortcut);
    }
    EXPECT_EQ(KeyInfo('a', ControlShift).ToString(), "A[97]+ControlShift");
    EXPECT_EQ(KeyInfo::Numbers()[7].NumericValue(), 7);
    EXPECT_EQ(KeyInfo(KeyInfo::D7(), Shift).NumericValue(), -1);
    for (char character = ' '; character <= '~'; ++character)
        EXPECT_EQ(KeyInfo::Typing(QLatin1Char(character)).Ascii(), QLatin1Char(character));
    EXPECT_EQ(KeyInfo::Typing(u'é'), KeyInfo());
}

TEST(KeyInfo, ReadsKeysFromXml) {
    Stage stage;
    const std::pair<const char*, KeyInfo> cases[] = {
        {"<b key='f1' keyModifier='control+shift'/>", KeyInfo(KeyInfo::F1(), KeyModifiers::ControlShift)},
        {"<b key='pagedown'/>", KeyInfo::PageDown()},
        {"<b key='tab' keyModifier='hyper'/>", KeyInfo::Tab()},
        {"<b key='F1'/>", KeyInfo()},
    };
    for (const auto& [xml, key] : cases) {
        const Ref<XmlDocument> document = Make<XmlDocument>();
        document->Parse(xml);
        EXPECT_EQ(KeyInfo::FromXml(document->Root()), key) << xml;
    }
    EXPECT_TRUE(stage.ErrorLog().contains("Key xml not matched: b, F1"));
    EXPECT_TRUE(stage.ErrorLog().contains("Modifier xml not matched: b, hyper"));
}

/// Notes every key as "a", "a+" for a repeat, "a-" for a release.
class KeyRecorder : public Object, public IKeyDownHandler, public IKeyUpHandler {
public:
    void Init() {}
    bool HandleKeyDown(KeyDownEvent& key) override {
        keys.push_back((key.Text().isEmpty() ? key.KeyInfo().ShortcutText() : key.Text()) +
                       (key.IsRepeat() ? "+" : ""));
        times.push_back(Window::Now());
        return true;
    }
    void HandleKeyUp(KeyUpEvent& key) override { keys.push_back(key.KeyInfo().ShortcutText() + "-"); }

    QStringList keys;
    std::vector<TimeSpan> times;
};

struct KeyPollTest : testing::Test {
    KeyPollTest() {
        stage.Run(500ms);
        window->EventManager()->AddLink(recorder);
    }
    Stage stage;
    Ref<TestWindow> window = stage.Start<TestWindow>();
    Ref<KeyRecorder> recorder = Make<KeyRecorder>();
};

TEST_F(KeyPollTest, AHeldKeyRepeatsItself) {
    stage.KeyDown('a');
    const TimeSpan pressed = Window::Now();
    stage.KeyDown(Engine::KeyLeftShift);
    stage.Run(700ms);
    stage.KeyUp('a');
    ASSERT_GE(recorder->times.size(), 4u);
    EXPECT_EQ(recorder->keys.first(), "A");
    EXPECT_EQ(recorder->keys.last(), "A-");
    EXPECT_EQ(recorder->keys[1], "A+");
    EXPECT_GT(recorder->times[1], pressed + 500ms);
    EXPECT_LE(recorder->times[1], pressed + 520ms);
    for (size_t i = 2; i < recorder->times.size(); ++i)
        EXPECT_EQ(recorder->times[i] - recorder->times[i - 1], TimeSpan(64ms));
}

/// On a slow machine several letters are typed while a dialog is being shown.
TEST_F(KeyPollTest, BringsComposedCharactersAndSeveralKeysOfAFrame) {
    for (const char key : {'t', 'o', 'o', '\r', '\r'}) {
        stage.Scene().Input().StoreKey(key, true);
        stage.Scene().Input().StoreKey(key, false);
    }
    stage.Scene().Input().StoreText("é@");
    stage.Scene().Input().StoreKey('b', true);
    stage.Frame();
    EXPECT_EQ(recorder->keys, QStringList({"T", "O", "O", "Return", "Return+", "é", "@", "B", "Return-", "O-", "T-"}))
        << "a key that bounces presses once";
    Window::SetDisableKeyEvents(true);
    stage.Press('c');
    Window::SetDisableKeyEvents(false);
    EXPECT_FALSE(recorder->keys.contains("C"));
}

TEST_F(KeyPollTest, HearsFurtherKeysOnceTheyAreRegistered) {
    stage.Press(Engine::KeyInsert);
    EXPECT_EQ(recorder->keys, QStringList());
    const KeyInfo insert = KeyInfo::Register(Engine::KeyInsert, 'q');
    KeyInfo::AddAsciiKey(insert, 'x');
    KeyInfo::AddAsciiKey(KeyInfo(insert, KeyModifiers::Alt), 'x');
    KeyInfo::AddAsciiKey(KeyInfo('a'), 'x');
    stage.Press(Engine::KeyInsert);
    EXPECT_EQ(recorder->keys, QStringList({"Q", "Q-"}));
    using enum KeyModifiers;
    for (const auto& [key, types] : {std::pair(insert, 'q'),
                                     {KeyInfo(insert, Shift), 'Q'},
                                     {KeyInfo(insert, Control), 'q'},
                                     {KeyInfo(insert, Alt), 'x'},
                                     {KeyInfo('a'), 'a'}})
        EXPECT_EQ(key.Ascii(), QLatin1Char(types)) << qPrintable(key.ToString());
}

TEST_F(KeyPollTest, SwitchesComeFirst) {
    struct Case {
        ScanType type;
        int key;
        KeyModifiers modifier;
        bool reachesOthers;
    };
    using enum KeyModifiers;
    // What a switch sends is never heard by others, also while there is nothing to select, and however long it is held.
    const Case cases[] = {
        {ScanType::Disabled, '1', None, true},      {ScanType::DoubleSwitch, '1', None, false},
        {ScanType::DoubleSwitch, '2', None, false}, {ScanType::DoubleSwitch, '1', Shift, true},
        {ScanType::SingleSwitch, 'a', None, true},  {ScanType::SingleSwitch, ' ', None, false},
    };
    for (const Case& c : cases) {
        window->ProgramPreferences()->SetScanType(c.type);
        window->ProgramPreferences()->SetScanningDevice(ScanDevice::SwitchInterface);
        window->ScanManager()->ReloadSettings(window->ProgramPreferences());
        recorder->keys.clear();
        if (c.modifier == Shift)
            stage.KeyDown(Engine::KeyLeftShift);
        stage.KeyDown(c.key);
        stage.Run(600ms);
        stage.KeyUp(c.key);
        stage.KeyUp(Engine::KeyLeftShift);
        EXPECT_EQ(recorder->keys.size() > 1, c.reachesOthers) << char(c.key) << int(c.type);
    }
}

}
}
