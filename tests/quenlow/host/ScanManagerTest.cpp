#include "Stage.h"
#include "TestWindow.h"

#include "files/FilePath.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "geometry/Colors.h"
#include "host/ScanManager.h"
#include "host/ScanTest.h"
#include "resources/Embedded.h"
#include "resources/Sound.h"
#include "resources/WavFile.h"

#include <gtest/gtest.h>

namespace Quenlow {
namespace {

/// Notes what scanning tells the program, each with the time in tenths of a second.
class ScanWindow : public TestWindow {
public:
    bool HandleCommand(const CommandInfo& command) override {
        const auto name = [&] {
            const auto sprite = command.As<NativeSprite>();
            const Ref<Text> caption = sprite ? sprite->CaptionText() : nullptr;
            return caption ? caption->ToString() : sprite ? sprite->Name() : "group";
        };
        if (command == ScanManager::ScanCommand())
            heard += name();
        else if (command == ScanManager::ScanSelectCommand())
            heard += name() + "!";
        else
            return TestWindow::HandleCommand(command);
        times.push_back(int(ToSeconds(Now() - start) * 10 + 0.5));
        return true;
    }
    /// What was heard since the last call.
    std::string Heard() { return std::exchange(heard, {}).join(' ').toStdString(); }

    QStringList heard;
    std::vector<int> times;
    TimeSpan start{};
};

/// A coloured square that can be chosen.
class Square : public NativeSprite, public IScannable {
public:
    void Init(View& view, const QString& name, double x) {
        NativeSprite::Init(view, Quenlow::Size(50, 50));
        SetName(name);
        Place(x, 300);
        SetBackColor(Colors::Blue());
    }

    Rect ActualBounds() const override { return NativeSprite::ActualBounds(); }
    Ref<ScanGroup> ScanParent() const override { return parent.Lock(); }
    void SetScanParent(ScanGroup* group) override { parent = group; }
    std::vector<Ref<SoundResource>> ScanSpeakSounds() const override { return speech; }
    void ScanSelect() override { ++selections; }
    bool WantsToScan() const override { return Visible(); }
    Ref<NativeSprite> CreateHighlight(Quenlow::Color color) override {
        return Embedded::HighlightRect()->CreateHighlight(*this, color);
    }
    void OnScanStateChanged(bool on) override { highlighted = on; }

    Weak<ScanGroup> parent;
    std::vector<Ref<SoundResource>> speech;
    int selections = 0;
    bool highlighted = false;
};

struct ScanManagerTest : testing::Test {
    void SetUp() override {
        stage.Run(1s);
        page = Make<View>(*window);
        scan = window->ScanManager();
    }
    Ref<Square> Add(const QString& name, ScanGroup* group = nullptr) {
        const auto square = Make<Square>(*page, name, 200 + 100 * added++);
        (group ? group : page->Scanning().Get())->Add(square);
        return square;
    }
    void UseSwitches(ScanType type, int delay, int debounce, AuditoryCueType cue = AuditoryCueType::None) {
        const Ref<Preferences> settings = window->ProgramPreferences();
        settings->SetScanType(type);
        settings->SetScanningDevice(ScanDevice::AbleNet);
        settings->SetAutoScanDelay(delay);
        settings->SetDebounce(debounce);
        settings->SetAuditoryCue(cue);
        scan->ReloadSettings(settings);
        window->start = Window::Now();
        window->times.clear();
    }
    Ref<SoundResource> Recording(double seconds) {
        const QString path = FilePath::GetPath("", QString("%1s.wav").arg(seconds), true);
        FilePath::Write(path, WavFile::Encode(std::vector<std::int16_t>(size_t(seconds * 8000)), 1, 8000));
        return Make<SoundResource>(path, SoundType::Speech);
    }

    Stage stage;
    Ref<ScanWindow> window = stage.Start<ScanWindow>();
    Ref<View> page;
    Ref<ScanManager> scan;
    int added = 0;
};

TEST_F(ScanManagerTest, OneSwitchWorksAPage) {
    const auto a = Add("a"), b = Add("b"), c = Add("c");
    UseSwitches(ScanType::SingleSwitch, 1, 1);
    stage.Run(2500ms);
    EXPECT_EQ(window->Heard(), "a b c");
    ASSERT_EQ(window->times.size(), 3u);
    EXPECT_NEAR(window->times[0], 3, 1);
    EXPECT_NEAR(window->times[1] - window->times[0], 10, 1);
    EXPECT_TRUE(c->highlighted && !a->highlighted && !b->highlighted);

    // A trembling hand presses three times.
    for (int press = 0; press < 3; ++press) {
        stage.Press(Engine::KeyReturn);
        stage.Run(100ms);
    }
    EXPECT_EQ(c->selections, 1);
    EXPECT_FALSE(c->highlighted);
    EXPECT_EQ(window->Heard(), "c!");
    // The highlight comes back to what was chosen, then goes on.
    stage.Run(2s);
    EXPECT_EQ(window->Heard(), "c a");
    stage.Press(Engine::KeyReturn);
    EXPECT_EQ(a->selections, 1);

    scan->SetPaused(true);
    window->Heard();
    stage.Run(5s);
    EXPECT_EQ(window->Heard(), "");
    scan->SetPaused(false);
    stage.Run(1200ms);
    EXPECT_EQ(window->Heard(), "a");
}

TEST_F(ScanManagerTest, TwoSwitchesStepAndSelect) {
    const auto a = Add("a");
    const auto box = Make<ScanGroup>(*page, ScanGroupStyle::ShowBox);
    page->Scanning()->Add(box);
    const auto b = Add("b", box), c = Add("c", box);
    UseSwitches(ScanType::DoubleSwitch, 1, 3);
    stage.Run(5s);
    EXPECT_EQ(window->Heard(), "");
    const auto press = [&](const char* keys) {
        for (; *keys; ++keys)
            stage.Press(*keys == '!' ? int(Engine::KeyReturn) : ' ');
        stage.Frame();
        return window->Heard();
    };
    EXPECT_EQ(press("  "), "a group");
    stage.Run(500ms);
    const Rect frame = box->CreateHighlight(Colors::Red())->Bounds();
    EXPECT_EQ(frame, Rect(-27, -27, 150 + 54, 50 + 54));
    // Into the group: it shows once more, then its members three times, then what comes after it.
    EXPECT_EQ(press("!"), "group! group");
    EXPECT_EQ(press("       "), "b c b c b c a");
    EXPECT_EQ(press(" ! !"), "group group! group b b!");
    EXPECT_EQ(b->selections, 1);
    // With one member left, there is nothing to enter.
    c->SetVisible(false);
    scan->ResetScanning();
    EXPECT_EQ(press("  !"), "a b b!");
}

/// Otherwise every second item would be out of reach.
TEST_F(ScanManagerTest, ASwitchThatBouncesPressesOnce) {
    Add("a"), Add("b"), Add("c"), Add("d");
    UseSwitches(ScanType::DoubleSwitch, 1, 0);
    stage.Run(1s);
    for (int press = 0; press < 4; ++press) {
        for (int bounce = 0; bounce < 3; ++bounce)
            stage.Press(Engine::KeySpace, 16ms);
        stage.Run(100ms);
    }
    EXPECT_EQ(window->Heard(), "a b c d");
}

/// The contact bounces once more when it is let go, whichever key it sends.
TEST_F(ScanManagerTest, ASwitchThatIsLetGoPressesNothing) {
    Add("a"), Add("b"), Add("c"), Add("d");
    for (const ScanDevice device : {ScanDevice::AbleNet, ScanDevice::SwitchInterface}) {
        UseSwitches(ScanType::DoubleSwitch, 1, 0);
        window->ProgramPreferences()->SetScanningDevice(device);
        scan->ReloadSettings(window->ProgramPreferences());
        stage.Run(1s);
        for (int press = 0; press < 4; ++press) {
            const int key = device == ScanDevice::AbleNet ? ' ' : '1';
            stage.KeyDown(key);
            stage.Run(200ms);
            for (const bool isDown : {false, true, false}) {
                stage.Scene().Input().StoreKey(key, isDown);
                // Sometimes a frame begins in between.
                if (press % 2) {
                    stage.Device().now += 8ms;
                    stage.Scene().RunFrame();
                }
            }
            stage.Run(100ms);
        }
        EXPECT_EQ(window->Heard(), "a b c d");
    }
}

/// Somebody who sees no difference on the screen must hear that the switch works, and what it does.
TEST_F(ScanManagerTest, NamesTheOnlyChoiceAgainAndAgain) {
    const auto only = Add("only");
    only->speech = {Recording(0.5)};
    UseSwitches(ScanType::SingleSwitch, 1, 0, AuditoryCueType::Speech);
    stage.Run(3s);
    EXPECT_FALSE(Sound::IsAnybodySpeaking());
    EXPECT_TRUE(stage.RunUntil([] { return Sound::IsAnybodySpeaking(); }, 15s));
    stage.Run(3s);
    UseSwitches(ScanType::DoubleSwitch, 1, 0, AuditoryCueType::Speech);
    for (int press = 0; press < 3; ++press) {
        stage.Press(' ');
        stage.Run(100ms);
        EXPECT_TRUE(Sound::IsAnybodySpeaking()) << press;
        stage.Run(2s);
    }
}

/// Also when nothing else was named in the dialog.
TEST_F(ScanManagerTest, NamesTheFirstChoiceAgainAfterADialog) {
    const auto first = Add("first"), second = Add("second");
    first->speech = second->speech = {Recording(0.5)};
    UseSwitches(ScanType::SingleSwitch, 8, 0, AuditoryCueType::Speech);
    for (size_t times = 1; times <= 2; ++times) {
        stage.Run(2s);
        EXPECT_TRUE(first->highlighted);
        EXPECT_EQ(stage.Heard().size(), times);
        const Ref<View> dialog = Make<ModalDialog>(*window, Make<TextResource>("Guide"), 400, 300);
        stage.Run(100ms);
        dialog->Purge();
    }
}

TEST_F(ScanManagerTest, GoesThroughGroupsInTheirOrder) {
    Make<ScanTest>(*window);
    UseSwitches(ScanType::SingleSwitch, 1, 0);
    stage.Run(7s);
    EXPECT_EQ(window->Heard(), "1 2 3 4 5 6 group");
    stage.Save("scan-test.png");
    stage.Press(Engine::KeyReturn);
    stage.Run(5s);
    EXPECT_EQ(window->Heard(), "group! group 7 8 9 7");
}

TEST_F(ScanManagerTest, TheHighlightIsSentOnlyWhereItComesBy) {
    const auto a = Add("a"), b = Add("b"), c = Add("c"), hidden = Add("hidden");
    hidden->SetVisible(false);
    UseSwitches(ScanType::DoubleSwitch, 1, 0);
    stage.Press(' ');
    scan->ScanHighlightIfScanningEnabled(b);
    EXPECT_TRUE(b->highlighted && !a->highlighted);
    scan->ScanHighlightIfScanningEnabled(hidden);
    EXPECT_EQ(scan->CurrentScannable(), b);
    stage.Press(' ');
    EXPECT_EQ(scan->CurrentScannable(), c) << "and goes on from there";

    const auto box = Make<ScanGroup>(*page, ScanGroupStyle::ShowBox);
    page->Scanning()->Add(box);
    const auto d = Add("d", box), e = Add("e", box);
    scan->ScanHighlightIfScanningEnabled(e);
    EXPECT_EQ(scan->CurrentScannable(), c) << "nobody has entered the group";
    stage.Press(' ');
    stage.Press(Engine::KeyReturn);
    scan->ScanHighlightIfScanningEnabled(e);
    EXPECT_EQ(scan->CurrentScannable(), e);
    stage.Press(' ');
    EXPECT_EQ(scan->CurrentScannable(), d) << "the student is still in the group";
}

/// Who presses twice mustn't choose what has just come up.
TEST_F(ScanManagerTest, ASecondPressMeetsNothing) {
    for (const TimeSpan pause : {100ms, 400ms, 800ms}) {
        const auto a = Add("a");
        UseSwitches(ScanType::SingleSwitch, 1, 0);
        stage.Run(500ms);
        stage.Press(Engine::KeyReturn);
        page->Purge();
        page = Make<View>(*window);
        const auto exit = Add("exit");
        stage.Run(pause);
        stage.Press(Engine::KeyReturn);
        EXPECT_EQ(exit->selections, 0) << ToSeconds(pause);
        EXPECT_TRUE(stage.RunUntil([&] { return exit->highlighted; }, 1500ms));
        page->Purge();
        page = Make<View>(*window);
    }
}

/// A dialog that offers nothing to switches is left by its cross; others aren't.
TEST_F(ScanManagerTest, LeadsOutOfADialog) {
    for (const bool offers : {false, true}) {
        const Ref<ModalDialog> dialog = Make<ModalDialog>(*window, Make<TextResource>("Guide"), 400, 300);
        dialog->SetCloseButton(true);
        if (offers)
            dialog->Scanning()->Add(Make<Square>(*dialog, "a", 100));
        UseSwitches(ScanType::SingleSwitch, 1, 0);
        EXPECT_TRUE(stage.RunUntil([this] { return bool(scan->CurrentScannable()); }));
        stage.Run(200ms);
        stage.Save("scan-way-out.png");
        stage.Press(Engine::KeyReturn);
        stage.Run(200ms);
        EXPECT_EQ(dialog->Destroyed(), !offers);
        dialog->Purge();
    }
}

TEST_F(ScanManagerTest, FollowsDialogsAndForgetsWhatIsGone) {
    const auto a = Add("a"), b = Add("b");
    UseSwitches(ScanType::SingleSwitch, 1, 0);
    stage.Run(500ms);
    stage.Press(Engine::KeyReturn);
    EXPECT_EQ(window->Heard(), "a a!");

    const auto pageBelow = page;
    page = Make<View>(*window);
    page->SetZ(10);
    const auto ok = Add("ok");
    stage.Run(1s);
    EXPECT_EQ(window->Heard(), "ok");
    page->Purge();
    stage.Press(Engine::KeyReturn);
    EXPECT_EQ(ok->selections, 0);
    stage.Run(400ms);
    EXPECT_EQ(window->Heard(), "a");
    a->Purge();
    b->Purge();
    stage.Run(3s);
    EXPECT_EQ(window->Heard(), "");
    EXPECT_FALSE(scan->CurrentScannable());
}

TEST_F(ScanManagerTest, WaitsForWhatItSays) {
    const auto a = Add("a"), b = Add("b");
    a->speech = {Recording(2), Recording(1)};
    UseSwitches(ScanType::SingleSwitch, 1, 0, AuditoryCueType::Speech);
    stage.Run(6s);
    EXPECT_EQ(window->Heard(), "a b a");
    ASSERT_EQ(window->times.size(), 3u);
    // Three seconds of speech, then the student's second to press.
    EXPECT_NEAR(window->times[1] - window->times[0], 40, 3);

    // The program speaks itself: scanning waits, unless nothing is to be named.
    for (const AuditoryCueType cues : {AuditoryCueType::None, AuditoryCueType::Speech}) {
        stage.Run(1s);
        UseSwitches(ScanType::SingleSwitch, 1, 0, cues);
        const auto praise = Make<Sound>(page.Get(), Recording(4));
        praise->Play();
        window->Heard();
        stage.Run(3900ms);
        EXPECT_EQ(window->Heard().empty(), cues == AuditoryCueType::Speech);
    }
    stage.Run(600ms);
    EXPECT_EQ(window->Heard(), "a");
}

/// Who steps on while the program speaks hears it to its end, then what the frame stands on by then.
TEST_F(ScanManagerTest, NamesWaitForTheirTurn) {
    const auto said = [this] {
        QString all;
        for (const Utterance& each : stage.Heard())
            all += each.words + (each.wasCut ? "- " : " ");
        return all.toStdString();
    };
    const auto a = Add("a"), b = Add("b");
    a->speech = {Recording(3)};
    b->speech = {Recording(4)};
    UseSwitches(ScanType::DoubleSwitch, 1, 0, AuditoryCueType::Speech);
    const auto question = Make<Sound>(page.Get(), Recording(1)), more = Make<Sound>(page.Get(), Recording(2));
    question->SetNext(more);
    question->Play();
    stage.Run(300ms);
    stage.Press(' ');
    stage.Run(300ms);
    stage.Press(' ');
    EXPECT_TRUE(b->highlighted);
    stage.Run(8s);
    EXPECT_EQ(said(), "1s 2s 4s ");

    // The program has a word of its own while something is being named.
    stage.Press(' ');
    stage.Run(100ms);
    question->Play();
    stage.Run(8s);
    EXPECT_EQ(said(), "1s 2s 4s 3s- 1s 2s 3s ");
}

}
}
