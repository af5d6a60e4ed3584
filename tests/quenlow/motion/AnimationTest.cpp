/*
 * Checks the values that animations show at exact moments, on a clock which the test sets itself.
 * FrameAt puts the stage's clock just before the wanted time and runs one frame; the expectations
 * then compare what the animation has written to a variable or to the view. Times count from a
 * start that is read right before Begin, so a test must not let frames pass in between.
 */
#include "Stage.h"
#include "host/TestWindow.h"

#include "framework/View.h"
#include "motion/Animation.h"

#include <gtest/gtest.h>

namespace Quenlow {
namespace {

struct AnimationTest : testing::Test {
    /// Runs one frame at exactly that time.
    void FrameAt(TimeSpan time) {
        // A frame moves the clock on by 16 ms, so it starts that much earlier.
        stage.Device().now = time - 16ms;
        stage.Frame();
    }

    // The order matters: the window is started on the stage, and the view is made in the window.
    Stage stage;
    Ref<TestWindow> window = stage.Start<TestWindow>();
    Ref<View> view = Make<View>(*window, Rect(100, 200, 50, 40));
};

// A late frame starts the next run instead of skipping it. With two runs of 100 ms, the frame at
// 330 ms shows 0, and the second run lasts from there until 430 ms.
TEST_F(AnimationTest, RunsThereAndBackAsOftenAsItIsTold) {
    struct Sample {
        int at;
        double step;
    };
    struct Case {
        const char* what;
        // In milliseconds. With 0, each way still takes a frame: 1 is shown in the first, and on
        // the way back 0 in the second.
        int duration;
        std::function<void(Animation&)> settings;
        // In order of time. The last one has to be the end of the animation, as its value is
        // expected to stay.
        std::vector<Sample> samples;
    };
    // Easing follows squares: speeding up gives 0.5² = 0.25 at half time, slowing down 1 - 0.5² =
    // 0.75, and both together 2 · 0.25² = 0.125 after a quarter. A delay shifts everything, so
    // with 40 ms of it, half is reached at 90 ms.
    const Case cases[] = {
        {"plain", 100, [](Animation&) {}, {{50, 0.5}, {99, 0.99}, {100, 1}}},
        {"delayed", 100, [](Animation& a) { a.SetBeginTime(40ms); }, {{20, 0}, {40, 0}, {90, 0.5}, {140, 1}}},
        {"eased",
         100,
         [](Animation& a) { a.SetAcceleration(MoveAcceleration::Both); },
         {{25, 0.125}, {50, 0.5}, {75, 0.875}, {100, 1}}},
        {"speeds up",
         100,
         [](Animation& a) { a.SetAcceleration(MoveAcceleration::Accelerate); },
         {{50, 0.25}, {100, 1}}},
        {"slows down",
         100,
         [](Animation& a) { a.SetAcceleration(MoveAcceleration::Decelerate); },
         {{50, 0.75}, {100, 1}}},
        {"no repeats count as one run", 100, [](Animation& a) { a.SetRepeatCount(-1); }, {{50, 0.5}, {100, 1}}},
        {"there and back twice",
         100,
         [](Animation& a) {
             a.SetAutoReverse(true);
             // One run is 200 ms there and back, two are 400 ms. 170 ms is 70 ms into the way
             // back, so 0.3 is left; 230 ms is 30 ms into the second run, which gives 0.3 again.
             a.SetRepeatCount(2);
         },
         {{60, 0.6}, {100, 1}, {170, 0.3}, {200, 0}, {230, 0.3}, {370, 0.3}, {400, 0}}},
        {"eased on the way back, too",
         100,
         [](Animation& a) {
             a.SetAutoReverse(true);
             a.SetAcceleration(MoveAcceleration::Both);
         },
         {{125, 0.875}, {175, 0.125}, {200, 0}}},
        {"a very late frame skips nothing",
         100,
         [](Animation& a) { a.SetRepeatCount(2); },
         {{50, 0.5}, {330, 0}, {380, 0.5}, {430, 1}}},
        {"no duration", 0, [](Animation&) {}, {{1, 1}}},
        {"no duration, there and back", 0, [](Animation& a) { a.SetAutoReverse(true); }, {{1, 1}, {2, 0}}},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.what);
        // No sample has this value, so the 0 expected after Begin proves that the start is shown
        // at once, before any frame and in spite of a delay.
        double shown = -1;
        int completed = 0;
        const TimeSpan start = Window::Now();
        const auto show = [&shown](double value) { shown = value; };
        // It runs from 0.0 to 1.0: the end is given before the start.
        const Ref<StepAnimation> animation =
            Make<StepAnimation>(*view, std::chrono::milliseconds(test.duration), show, 1.0, 0.0);
        animation->Completed.Add(view, [&completed] { ++completed; });
        test.settings(*animation);
        animation->Begin();
        EXPECT_EQ(shown, 0);
        for (const Sample& sample : test.samples) {
            // Checked before each frame, so nothing but the last sample's frame may complete it.
            EXPECT_EQ(completed, 0);
            FrameAt(start + std::chrono::milliseconds(sample.at));
            EXPECT_NEAR(shown, sample.step, 1e-9) << "at " << sample.at << " ms";
        }
        // Well past the end, to see that it completes once and keeps its last value.
        stage.Run(500ms);
        EXPECT_EQ(completed, 1);
        EXPECT_TRUE(animation->Finished());
        EXPECT_NEAR(shown, test.samples.back().step, 1e-9);
    }
}

TEST_F(AnimationTest, EasingSharesLeaveRoomForEachOther) {
    const Ref<RotationAnimation> animation = Make<RotationAnimation>(*view, 1s, 90.0);
    animation->SetAccelerationRatio(0.7);
    // The two shares may not exceed 1 together, and the one set last wins: 0.5 here cuts the 0.7
    // down to 0.5.
    animation->SetDecelerationRatio(0.5);
    EXPECT_DOUBLE_EQ(animation->AccelerationRatio(), 0.5);
    // Limited to 1, which leaves nothing for the acceleration.
    animation->SetDecelerationRatio(3);
    EXPECT_DOUBLE_EQ(animation->DecelerationRatio(), 1);
    EXPECT_DOUBLE_EQ(animation->AccelerationRatio(), 0);
}

TEST_F(AnimationTest, EachKindStartsFromWhatIsShown) {
    view->SetScaleX(0.5);
    view->SetScaleY(0.2);
    view->SetRotate(10);
    view->SetOpacity(0.8);
    const TimeSpan start = Window::Now();
    Make<PositionAnimation>(*view, 100ms, Point(200, 0))->Begin();
    Make<ScaleAnimation>(*view, ScaleType::ScaleY, 100ms, 1.0)->Begin();
    Make<RotationAnimation>(*view, 100ms, 90.0)->Begin();
    Make<SpriteOpacityAnimation>(*view, 100ms, 0.0)->Begin();
    // Half time is halfway between the value shown before and the target: the scale from 0.2 to 1
    // is at 0.6, the rotation from 10 to 90 at 50. The horizontal scale was not animated and keeps
    // its 0.5.
    FrameAt(start + 50ms);
    EXPECT_EQ(view->Location(), Point(150, 100));
    EXPECT_DOUBLE_EQ(view->ScaleX(), 0.5);
    EXPECT_DOUBLE_EQ(view->ScaleY(), 0.6);
    EXPECT_DOUBLE_EQ(view->Rotate(), 50);
    EXPECT_DOUBLE_EQ(view->Opacity(), 0.4);

    Make<ScaleAnimation>(*view, 100ms, 1.0)->Begin();
    EXPECT_DOUBLE_EQ(view->ScaleY(), 0.5) << "one scale for both axes starts from the horizontal one";
}

TEST_F(AnimationTest, StoppingLeavesTheElementAsItIs) {
    const Ref<View> inner = Make<View>(*view, Rect(10, 10));
    const TimeSpan start = Window::Now();
    const Ref<RotationAnimation> animation = Make<RotationAnimation>(*view, 100ms, 90.0);
    bool completed = false;
    animation->Completed.Add(view, [&completed] { completed = true; });
    animation->Begin();
    // Neither the turning view nor the one inside it clips while the rotation runs; Stop has to
    // bring that back for both.
    EXPECT_FALSE(view->SceneObject()->Clips() || inner->SceneObject()->Clips());
    FrameAt(start + 50ms);
    animation->Stop();
    EXPECT_TRUE(view->SceneObject()->Clips() && inner->SceneObject()->Clips());
    stage.Run(200ms);
    // Half of the 90 degrees, neither finished nor taken back.
    EXPECT_DOUBLE_EQ(view->Rotate(), 45);
    EXPECT_FALSE(completed);

    animation->Begin();
    view->Purge();
    stage.Run(200ms);
    EXPECT_FALSE(completed) << "what was purged never arrives";
}

}
}
