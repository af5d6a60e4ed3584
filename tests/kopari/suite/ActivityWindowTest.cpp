#include "suite/ActivityWindow.h"

#include "ActivityTest.h"
#include "lumbrey/LuActivity.h"
#include "tezzaro/TzActivity.h"
#include "users/UserSettings.h"
#include "velloro/VlActivity.h"

namespace Kopari {

namespace {

/// Ann's teacher has put single activities on the desktop.
class ActivityWindowTest : public ActivityTest {
public:
    KopWindow::Activities Activities() const override {
        return {Make<Lumbrey::LuActivity>(), Make<Velloro::VlActivity>(), Make<Tezzaro::TzActivity>()};
    }
    void StartAlone(const Ref<Activity>& activity) {
        window = nullptr;
        stage = nullptr;
        stage = std::make_unique<Stage>(folder.path());
        window = stage->Start<ActivityWindow>(*activity);
        stage->Run(1s);
        LogInAsAnn();
        stage->Run(1s);
    }
};

}

TEST_F(ActivityWindowTest, OpensOnTheMenu) {
    Prepare([](KopPreferences& settings) { settings.Enabled("Velloro")->SetValue(false); });
    const std::pair<const char*, const char*> menus[] = {
        {"Sort", "About"}, {"shop", "About Velloro"}, {"quiz", "About Tezzaro"}};
    for (int i = 0; i < 3; ++i) {
        const auto& [game, about] = menus[i];
        SCOPED_TRACE(game);
        StartAlone(Activities()[size_t(i)]);
        stage->Save(QString("alone-%1.png").arg(i));
        EXPECT_TRUE(Find(game));
        EXPECT_FALSE(Find("exit"));
        EXPECT_FALSE(Find("Exit"));
        window->OnAbout();
        stage->Run(1s);
        EXPECT_TRUE(stage->Texts().join('|').contains(about));
        EXPECT_EQ(stage->ErrorLog(), "");
    }
    Start();
    EXPECT_FALSE(window->Settings()->Enabled("Velloro")->Value()) << "nothing changes for the suite";
}

TEST_F(ActivityWindowTest, SharesStudentsAndResults) {
    Prepare([](KopPreferences& settings) { settings.StoredQuizProblems()->SetValue(1); });
    StartAlone(Make<Tezzaro::TzActivity>());
    Choose("quiz");
    Choose("quarter");
    Choose("enter");
    ASSERT_TRUE(RunUntil([&] { return stage->Shows("OK"); }));
    stage->Click("OK");
    stage->Run(600ms);
    Choose("start");
    Choose("exit");
    stage->Click("OK");
    ASSERT_TRUE(RunUntil([&] { return bool(Find("quiz")); }));
    EXPECT_FALSE(Find("exit")) << "the menu is the front page";
    Start();
    EXPECT_EQ(Stored().size(), 1u);
}

/// The activity can't be switched off here, so its options don't ask for it.
TEST_F(ActivityWindowTest, CantBeSwitchedOff) {
    const char* tabs[] = {"LU", "VL", "TZ"};
    for (size_t i = 0; i < 3; ++i) {
        StartAlone(Activities()[i]);
        Make<UserSettings>(*window);
        stage->Run(1s);
        stage->Click(tabs[i]);
        stage->Run(600ms);
        stage->Save(QString("alone-options-%1.png").arg(tabs[i]));
        EXPECT_FALSE(stage->Texts().join('|').contains("Enable ")) << tabs[i];
    }
}

TEST_F(ActivityWindowTest, HasTheActivitysOptions) {
    Prepare([](KopPreferences& settings) { settings.Enabled("Tezzaro")->SetValue(false); });
    StartAlone(Make<Tezzaro::TzActivity>());
    Make<UserSettings>(*window);
    stage->Run(1s);
    stage->Save("alone-options-money.png");
    stage->Click("TZ");
    stage->Run(600ms);
    stage->Click("Reverse order");
    stage->Run(600ms);
    stage->Click("OK");
    stage->Run(1s);
    Start();
    LogInAsAnn();
    EXPECT_TRUE(window->Settings()->Setting<BoolPreference>("ReverseKeypad", false)->Value());
    EXPECT_FALSE(window->Settings()->Enabled("Tezzaro")->Value());
}

/// By a press, by a key, with a switch, and when everything has been read.
TEST_F(ActivityWindowTest, AboutBoxesClose) {
    Prepare([](KopPreferences& settings) { settings.SetScanType(ScanType::SingleSwitch); });
    StartAlone(Make<Tezzaro::TzActivity>());
    const std::function<void()> ways[] = {[&] { stage->Click(684, 400); }, [&] { stage->Press(Engine::KeyEscape); },
                                          [&] { stage->Press(Engine::KeySpace); }, [&] { stage->Run(40s); }};
    for (const auto& close : ways) {
        window->OnAbout();
        stage->Run(3s);
        ASSERT_TRUE(stage->Shows("About Tezzaro"));
        close();
        stage->Run(1s);
        EXPECT_FALSE(stage->Shows("About Tezzaro"));
    }
}

}
