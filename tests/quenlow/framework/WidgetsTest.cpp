/*
 * Puts help balloons, a menu bar, progress displays and buttons on a page and checks what a user
 * would meet: positions, texts, pixels and answers to clicks. Time passes when the stage runs, so
 * a balloon is looked for after the pointer has rested for 600ms, and must be gone 200ms after it
 * left.
 */
#include "Stage.h"
#include "host/TestWindow.h"

#include "controls/GelButton.h"
#include "controls/MenuBar.h"
#include "framework/ProgressBar.h"
#include "framework/ProgressDots.h"
#include "framework/View.h"
#include "users/UserIcon.h"

#include <gtest/gtest.h>

#include <set>

namespace Quenlow {
namespace {

struct WidgetsTest : testing::Test {
    void SetUp() override {
        stage.Run(1s);
        page = Make<View>(*window);
        stage.Frame();
    }

    Stage stage;
    Ref<TestWindow> window = stage.Start<TestWindow>();
    Ref<View> page;
};

TEST_F(WidgetsTest, HelpStandsBesideItsSpriteOnTheScreen) {
    const auto sprite = Make<NativeSprite>(*page, Size(10, 10));
    sprite->SetRolloverHelp(Make<TextResource>("What this is good for"));
    // The balloon stands above unless an edge is in the way: at the top it goes below, in a corner
    // also sideways, and next to a sprite as high as the window it goes right or left, level with
    // its middle.
    const struct {
        Rect target;
        /// From the middle of the sprite to that of the balloon.
        bool left, right, above, below;
    } cases[] = {
        {{600, 300, 100, 50}, false, false, true, false}, {{600, 0, 100, 50}, false, false, false, true},
        {{0, 0, 20, 20}, false, true, false, true},       {{1348, 748, 20, 20}, true, false, true, false},
        {{0, 0, 100, 768}, false, true, false, false},    {{1268, 0, 100, 768}, true, false, false, false},
    };
    std::set<int> objects;
    for (const auto& c : cases) {
        sprite->SetBounds(c.target);
        stage.Frame();
        stage.MouseMove(c.target.Center().X, c.target.Center().Y);
        stage.Run(600ms);
        const Ref<Engine::Node> balloon = stage.Find("Tooltip");
        ASSERT_TRUE(balloon) << c.target.ToString().toStdString();
        const Rect shown(balloon->Placed().point, balloon->Size());
        EXPECT_TRUE(window->VisibleBounds().Contains(shown)) << shown.ToString().toStdString();
        EXPECT_FALSE(shown.IntersectsWith(c.target)) << shown.ToString().toStdString();
        const Point way = shown.Center() - c.target.Center();
        // A difference of up to 1 unit counts as the same middle, so neither flag of a pair is set
        // then.
        EXPECT_TRUE((way.X < -1) == c.left && (way.X > 1) == c.right && (way.Y < -1) == c.above &&
                    (way.Y > 1) == c.below)
            << way.ToString().toStdString();
        // This point is outside every target, so the balloon goes before the next case.
        stage.MouseMove(684, 600);
        stage.Run(200ms);
        EXPECT_FALSE(stage.Find("Tooltip"));
        // Equal counts make a single entry; an object left over from one round would add another.
        objects.insert(Object::LiveCount());
    }
    EXPECT_EQ(objects.size(), 1u) << "balloons stay behind";
}

TEST_F(WidgetsTest, HelpLeavesOtherChoicesInSight) {
    std::vector<Ref<GelButton>> choices;
    for (int i = 0; i < 3; ++i) {
        choices.push_back(
            Make<GelButton>(*page, GelColor::Yellow, ButtonStyle::PillMini, Make<TextResource>("Choice")));
        choices.back()->SetRolloverHelp(Make<TextResource>("What this is good for"));
        choices.back()->Place(500, 300 + 50 * i);
    }
    stage.Frame();
    for (const Ref<GelButton>& choice : choices) {
        stage.MouseMove(choice->ActualBounds().Center().X, choice->ActualBounds().Center().Y);
        stage.Run(600ms);
        const Ref<Engine::Node> balloon = stage.Find("Tooltip");
        ASSERT_TRUE(balloon);
        // The choice under the pointer is among them, so the balloon has to keep off all three.
        for (const Ref<GelButton>& other : choices)
            EXPECT_FALSE(Rect(balloon->Placed().point, balloon->Size()).IntersectsWith(other->ActualBounds()));
    }
}

TEST_F(WidgetsTest, MenuBarNamesTheUser) {
    const auto bar = Make<MenuBar>(*page, nullptr, true, false);
    EXPECT_TRUE(stage.Shows("User: Guest"));
    window->SetUser(Make<UserIcon>("Ann"));
    EXPECT_TRUE(stage.Shows("User: Ann"));
    bar->Purge();
    stage.Frame();
    // With the bar gone, the change of user must not bring its text back.
    window->SetUser(nullptr);
    EXPECT_TRUE(stage.Texts().isEmpty());
}

TEST_F(WidgetsTest, ProgressIsShownAndPressed) {
    const auto bar = Make<ProgressBar>(*page, 300, 30);
    // The first element names the type, and the braces after it are converted to it. Values are
    // kept between 0 and 100: 30 fills 300 * 0.3 = 90 pixels, 150 fills all 300.
    for (const auto& [value, text, filled] :
         {std::tuple(30, "30 / 100", 90), {150, "100 / 100", 300}, {-5, "0 / 100", 0}}) {
        bar->SetValue(value);
        EXPECT_TRUE(stage.Shows(text));
        const QImage& pixels = bar->Canvas()->Native()->Pixels();
        int red = 0;
        // The width is asked first, as a full bar has no pixel after its last.
        while (red < pixels.width() && pixels.pixelColor(red, 3) == Qt::red)
            ++red;
        EXPECT_EQ(red, filled);
    }

    const auto dots = Make<ProgressDots>(*page, 10, 200);
    std::vector<int> pressed;
    dots->SetOnDotSelect(page, [&](int dot) { pressed.push_back(dot); });
    // Past its ten dots the row hides; a smaller value brings it back.
    dots->UpdateProgress(11);
    EXPECT_FALSE(dots->Visible());
    dots->UpdateProgress(3);
    stage.Run(100ms);
    // The first dot begins 10 units from the edge, each next one 18.67 further.
    for (const int dot : {0, 4, 9}) {
        // 6 units into the dot: dot 4 begins at 10 + 4 * 18.67 = 84.68 and is clicked at 90.68.
        // Dots beyond the progress of 3 can be pressed too.
        stage.Click(dots->X() + 16 + dot * 18.67, dots->Y() + 11);
        stage.Run(1s);
    }
    EXPECT_EQ(pressed, (std::vector{0, 4, 9}));
}

TEST_F(WidgetsTest, GelButtonsCarryWhatFits) {
    const auto button = Make<GelButton>(*page, GelColor::Red, ButtonStyle::PillMini,
                                        Make<TextResource>("Much longer than a small button is wide"));
    stage.Frame();
    // A long caption doesn't widen the button; the text has to fit into the 116 units instead.
    EXPECT_EQ(button->Size(), Size(116, 42));
    EXPECT_LE(stage.Find("Much longer than a small button is wide")->Size().width(), 116);
    // An empty caption makes no text at all.
    EXPECT_FALSE(Make<GelButton>(*page, GelColor::Red, ButtonStyle::Pill, TextResource::Empty())->CaptionText());
}

}
}
