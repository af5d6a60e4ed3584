/*
 * Runs each kind of movement on a sprite and checks its path, its end and what the page hears of
 * it. The stage moves the time on frame by frame, and the movements place the sprites as it goes.
 * A movement that was given a command sends it on arrival, and Page, as the handler around the
 * sprites, collects these in heard. Where the path itself matters, Turns or a loop over frames
 * notes its extremes.
 */
#include "Stage.h"
#include "host/TestWindow.h"

#include "framework/NativeSprite.h"
#include "framework/View.h"
#include "host/ICommandHandler.h"
#include "motion/DropTo.h"
#include "motion/FloatUp.h"
#include "motion/MoveBounce.h"
#include "motion/MoveOverlap.h"
#include "motion/MoveTo.h"
#include "motion/MoveWith.h"

#include <gtest/gtest.h>

namespace Quenlow {
namespace {

struct Page : View, ICommandHandler {
    bool HandleCommand(const CommandInfo& command) override {
        // Kept in order of arrival, so a test sees doubled and unwanted commands, too.
        heard.push_back(command);
        return true;
    }
    std::vector<CommandInfo> heard;
};

struct MovementTest : testing::Test {
    Ref<NativeSprite> Sprite(double x, double y, Size size = {20, 20}) {
        const Ref<NativeSprite> sprite = Make<NativeSprite>(*page, size);
        sprite->Place(x, y);
        return sprite;
    }
    /// Where the sprite turns round on one axis while it moves for that long.
    std::vector<int> Turns(const NativeSprite& sprite, TimeSpan time, double Point::*axis) {
        std::vector<int> turns;
        // The last two different positions. As they start out equal, the first step cannot count
        // as a turn.
        double last = sprite.Location().*axis, before = last;
        for (const TimeSpan end = Window::Now() + time; Window::Now() < end;) {
            stage.Frame();
            const double now = sprite.Location().*axis;
            // Two steps in opposite directions: 590, 600, 595 gives 10 · -5, and 600 is noted as
            // the turn.
            if ((last - before) * (now - last) < 0)
                turns.push_back(int(std::lround(last)));
            // Frames without movement are left out; otherwise a rest at the turning point would
            // hide it.
            if (now != last)
                before = std::exchange(last, now);
        }
        return turns;
    }

    Stage stage;
    Ref<TestWindow> window = stage.Start<TestWindow>();
    Ref<Page> page = Make<Page>(*window);
    const CommandInfo first = CommandInfo::Create(), second = CommandInfo::Create();
};

TEST_F(MovementTest, SpeedIsCountedInTwentyFourthsOfASecond) {
    const Ref<NativeSprite> sprite = Sprite(100, 100);
    // The distance divided by the speed gives the steps: 240 / 10 = 24 steps are a second, 30 /
    // 1.5 = 20 are 833 ms. No distance and no speed both come to a single step, 42 ms.
    const struct {
        Point to;
        double speed;
        TimeSpan takes;
    } cases[] = {{{340, 100}, 10, 1s}, {{100, 130}, 1.5, 833ms}, {{100, 100}, 10, 42ms}, {{500, 500}, 0, 42ms}};
    for (const auto& test : cases)
        EXPECT_EQ(MoveTo::DurationFromSpeed(*sprite, test.to, test.speed), test.takes) << test.speed;
}

TEST_F(MovementTest, ArrivesOnceAndTellsThePage) {
    const Ref<NativeSprite> sprite = Sprite(0, 0);
    // Takes 200 ms after a delay of 100 ms. It already counts as moving during the delay, and at
    // 280 ms it has not arrived yet.
    sprite->MoveTo(100, 50, 200ms, 100ms, MoveAcceleration::Both, first);
    stage.Run(80ms);
    EXPECT_EQ(sprite->Location(), Point(0, 0));
    EXPECT_TRUE(sprite->IsMoving());
    stage.Run(200ms);
    EXPECT_TRUE(page->heard.empty());
    stage.Run(200ms);
    EXPECT_EQ(sprite->Location(), Point(100, 50));
    EXPECT_FALSE(sprite->IsMoving());
    EXPECT_EQ(page->heard, std::vector{first});
}

TEST_F(MovementTest, ANewMovementTakesTheSpriteOver) {
    const Ref<NativeSprite> sprite = Sprite(0, 0);
    sprite->MoveTo(100, 0, 160ms, first);
    // Kept just to compare the address.
    const MoveHandler* replaced = sprite->MoveHandler().Get();
    stage.Run(80ms);
    EXPECT_EQ(sprite->Location(), Point(50, 0));
    const Ref<MoveHandler> original = sprite->MoveTo(50, 100, 160ms, second)->OriginalHandler();
    ASSERT_EQ(original.Get(), replaced);
    // Stopping the replaced movement must not touch the one that has taken over.
    original->Stop();
    stage.Run(400ms);
    EXPECT_EQ(sprite->Location(), Point(50, 100));
    EXPECT_EQ(page->heard, std::vector{second});

    // Neither of these two may send its command: one is stopped, the other loses its sprite.
    sprite->MoveTo(0, 0, 160ms, first)->Stop();
    sprite->MoveTo(0, 0, 160ms, first);
    sprite->Purge();
    stage.Run(400ms);
    EXPECT_EQ(page->heard.size(), 1u) << "neither a stopped nor a purged sprite arrives";
}

TEST_F(MovementTest, BouncesLowerAndLower) {
    const Ref<NativeSprite> sprite = Sprite(10, 100);
    Make<DropTo>(*sprite, 10.0, 600.0, first);
    const std::vector<int> turns = Turns(*sprite, 15s, &Point::Y);
    ASSERT_GE(turns.size(), 5u);
    // Each bounce reaches 0.8 of the height before: a fall of 500 comes back up 400, to 200, and
    // then 320, to 280. A turn is seen at the frame next to it, hence the tolerance.
    const int expected[] = {600, 200, 600, 280, 600};
    for (int i = 0; i < 5; ++i)
        EXPECT_NEAR(turns[i], expected[i], 16) << "turn " << i;
    EXPECT_EQ(sprite->Location(), Point(10, 600));
    EXPECT_EQ(page->heard, std::vector{first});

    Make<DropTo>(*sprite, 300.0, 600.0);
    stage.Run(200ms);
    EXPECT_GT(sprite->X(), 10);
    EXPECT_EQ(sprite->Y(), 600) << "at its own height it slides";
}

TEST_F(MovementTest, WandersBetweenTheEdges) {
    const Rect bounds(100, 100, 220, 220);
    const Ref<NativeSprite> sprite = Sprite(200, 200);
    const Ref<MoveBounce> movement = Make<MoveBounce>(*sprite, bounds, Point(10, 10));
    // The sprite is 20 wide, so it turns at 300, where the bounds end at 320. At 10 for each
    // twenty-fourth of a second it has gone 120 by now: 100 into the corner and 20 back.
    stage.Run(500ms);
    EXPECT_EQ(movement->Velocity(), Point(-10, -10)) << "a corner turns both ways round";
    // From 280, another 600 of way turns at 100, at 300 and at 100 again.
    EXPECT_EQ(Turns(*sprite, 2500ms, &Point::X).size(), 3u);
    EXPECT_TRUE(sprite->IsMoving());

    // It is 300 wide in bounds of 220, so it has no room to go anywhere.
    const Ref<NativeSprite> stuck = Sprite(100, 100, {300, 300});
    Make<MoveBounce>(*stuck, bounds, Point(10, 0));
    EXPECT_TRUE(stage.RunUntil([&] { return !stuck->IsMoving(); }, 5s)) << "too large to move for ever";
    EXPECT_THROW(Make<MoveBounce>(*sprite, Rect::Empty(), Point(1, 1)), std::invalid_argument);
}

TEST_F(MovementTest, ComesBackOnTheOtherSide) {
    const Ref<NativeSprite> cloud = Sprite(250, 150);
    Make<MoveOverlap>(*cloud, Point(5, 0), Rect(100, 100, 200, 200));
    // Start values beyond reach, so that the first frame replaces both.
    double least = 1000, most = 0;
    for (int i = 0; i < 200; ++i) {
        stage.Frame();
        least = std::min(least, cloud->X());
        most = std::max(most, cloud->X());
        EXPECT_EQ(cloud->Y(), 150);
    }
    // It leaves when its left edge passes 300 and comes back at 80, its own width of 20 outside
    // the left edge. The tolerance covers one frame's step of about 2.
    EXPECT_NEAR(least, 80, 2.5);
    EXPECT_NEAR(most, 300, 2.5);
}

TEST_F(MovementTest, FollowsWhileBothExist) {
    // Compared after the block below has let go of its references, so a leader and a follower that
    // kept each other alive would show up here.
    const int before = Object::LiveCount();
    {
        const Ref<NativeSprite> leader = Sprite(10, 10), follower = Sprite(0, 0);
        // Held weakly, so that the test does not keep the movement alive itself. It has to go once
        // the leader is purged.
        const Weak<MoveWith> movement = Make<MoveWith>(*follower, *leader, Point(5, -5), 3).Get();
        leader->Place(100, 100, 7);
        stage.Frame(2);
        EXPECT_EQ(follower->Location(), Point(105, 95));
        // The leader's 7 and the 3 given above.
        EXPECT_EQ(follower->Z(), 10);
        movement->Offset = {0, 0};
        // Applies the new offset at once, without waiting for a frame.
        movement->Update();
        EXPECT_EQ(follower->Location(), Point(100, 100));
        leader->Purge();
        stage.Frame(2);
        EXPECT_FALSE(movement);
        follower->Purge();
        stage.Frame(2);
    }
    EXPECT_EQ(Object::LiveCount(), before);
}

TEST_F(MovementTest, FloatsOutOfTheScreen) {
    const Ref<NativeSprite> balloon = Sprite(300, 200);
    Make<FloatUp>(*balloon, 1s, 12.0)->Begin();
    double least = 1000, most = 0;
    while (!balloon->Destroyed()) {
        // Ends the test if the balloon never leaves the screen and is never destroyed.
        ASSERT_LT(Window::Now(), 3s);
        least = std::min(least, balloon->X());
        most = std::max(most, balloon->X());
        stage.Frame();
    }
    // It sways by 12 to the left of where it began.
    EXPECT_NEAR(least, 288, 0.5);
    EXPECT_NEAR(most, 300 + 11, 1.5);
}

}
}
