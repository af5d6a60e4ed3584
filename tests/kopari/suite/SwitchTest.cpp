#include "ActivityTest.h"
#include "core/Random.h"
#include "lumbrey/LuActivity.h"
#include "tezzaro/TzActivity.h"
#include "velloro/VlActivity.h"

namespace Kopari {

namespace {

/// Notes what is chosen by switch.
class SwitchWindow : public KopWindow {
public:
    bool HandleCommand(const CommandInfo& command) override {
        if (command == ScanManager::ScanSelectCommand())
            chosen.push_back(command.As<IScannable>());
        return KopWindow::HandleCommand(command);
    }
    std::vector<Ref<IScannable>> chosen;
};

/// A student whose hand presses in its own way, and who tries whatever lights up.
struct Hand {
    const char* name;
    ScanType switches;
    TimeSpan held;
    /// Until the press that wasn't meant; none for 0.
    TimeSpan again;
};

class SwitchTest : public ActivityTest, public testing::WithParamInterface<Hand> {
public:
    KopWindow::Activities Activities() const override {
        return {Make<Lumbrey::LuActivity>(), Make<Velloro::VlActivity>(), Make<Tezzaro::TzActivity>()};
    }
    Ref<IScannable> Highlighted() const { return window->ScanManager()->CurrentScannable(); }
    /// Waits until something is highlighted; with two switches the student brings that about.
    bool SeeNext() {
        if (GetParam().switches == ScanType::DoubleSwitch)
            stage->Press(Engine::KeySpace);
        else
            stage->Run(1s);
        return stage->RunUntil([this] {
            if (!Highlighted() && GetParam().switches == ScanType::DoubleSwitch)
                stage->Press(Engine::KeySpace);
            return bool(Highlighted());
        });
    }
    void PressSwitch() {
        stage->Press(Engine::KeyReturn, GetParam().held);
        if (GetParam().again > TimeSpan()) {
            stage->Run(GetParam().again);
            stage->Press(Engine::KeyReturn, GetParam().held);
        }
        stage->Frame(2);
    }
};

}

/// However it is pressed, the switch chooses what the student meant and nothing else, and something always comes next.
TEST_P(SwitchTest, ChoosesOnlyWhatWasMeant) {
    Prepare([](KopPreferences& settings) {
        settings.SetScanType(GetParam().switches);
        settings.SetScanningDevice(ScanDevice::AbleNet);
        settings.StoredQuizProblems()->SetValue(2);
    });
    stage = nullptr;
    stage = std::make_unique<Stage>(folder.path());
    const Ref<SwitchWindow> program = stage->Start<SwitchWindow>(Activities());
    window = program;
    stage->Run(1s);
    for (const TimeSpan end = Window::Now() + 5min; Window::Now() < end;) {
        ASSERT_TRUE(SeeNext()) << "nothing lights up in " << qPrintable(ClassName(*window->TopView()));
        if (Random::Next(4) != 0)
            continue;
        const Ref<IScannable> meant = Highlighted();
        const QString page = ClassName(*window->TopView());
        program->chosen.clear();
        PressSwitch();
        for (const Ref<IScannable>& item : program->chosen)
            EXPECT_TRUE(item == meant || item->ScanParent() == meant.As<ScanGroup>())
                << "another press in " << qPrintable(page);
    }
    EXPECT_EQ(stage->ErrorLog(), "");
}

INSTANTIATE_TEST_SUITE_P(Hands, SwitchTest,
                         testing::Values(Hand{"Long", ScanType::SingleSwitch, 700ms, 0ms},
                                         Hand{"Twice", ScanType::SingleSwitch, 48ms, 100ms},
                                         Hand{"TwiceSlowly", ScanType::SingleSwitch, 48ms, 700ms},
                                         Hand{"LongWithTwoSwitches", ScanType::DoubleSwitch, 700ms, 0ms},
                                         Hand{"TwiceWithTwoSwitches", ScanType::DoubleSwitch, 48ms, 300ms}),
                         [](const auto& test) { return test.param.name; });

}
