/*
 * Feeds a TremblingHand with taps and a clock of the test's own, and checks which presses it lets
 * through. Time reaches the hand only through OnFrame, so each test calls that between its taps.
 * After a press that was heard, the test calls NoteChange, as a program would whose screen has
 * changed.
 */
#include "engine/TremblingHand.h"

#include "Stage.h"

#include <gtest/gtest.h>

namespace Quenlow::Engine {

/// Also while another finger rests beside it.
TEST(TremblingHand, IsToldFromACalmOne) {
    constexpr int Pointer = 0, Thumb = 1;
    // The pause between taps counts as well as their pace. Held for 400ms, taps every 550ms leave
    // a pause of 150ms and are calm, while taps every 500ms leave 100ms and are not. In the
    // expected text each tap is a 1 if heard and a 0 if not.
    const struct {
        const char* hand;
        TimeSpan every, held;
        /// From tap to tap.
        double way;
        /// Of a program that hears a press each time.
        TimeSpan frame;
        const char* heard;
        bool isMouse = true;
        /// From where a finger comes down to where it leaves.
        double slip = 0;
    } cases[] = {
        {"calm", 550ms, 100ms, 0, 10ms, "111111"},
        {"calm, in time", 500ms, 100ms, 0, 16ms, "111111"},
        {"calm and slow", 550ms, 400ms, 0, 10ms, "111111"},
        {"trembling", 150ms, 50ms, 0, 10ms, "100000"},
        {"trembling slowly", 450ms, 100ms, 0, 10ms, "100000"},
        {"trembling to the side", 220ms, 50ms, 20, 10ms, "100000"},
        {"trembling far to the side", 220ms, 50ms, 30, 10ms, "100000", false},
        {"trembling and slipping", 220ms, 50ms, 0, 10ms, "100000", false, 100},
        {"on its way with a mouse", 220ms, 50ms, 30, 10ms, "111111"},
        {"on its way over a keypad", 150ms, 50ms, 80, 10ms, "111111", false},
        {"slow, with a contact that breaks off", 500ms, 400ms, 0, 10ms, "100000"},
        {"bouncing after each rest", 1000ms, 900ms, 0, 10ms, "100000"},
        {"calm after each rest", 1250ms, 900ms, 0, 10ms, "111111"},
        {"trembling while pages are loading", 400ms, 50ms, 0, 800ms, "100000"},
    };
    // The names are bound by position, so they have to follow the order of the members.
    for (const auto& [name, every, held, way, frame, heard, isMouse, slip] : cases) {
        TremblingHand hand;
        // This finger is never lifted, so it rests there through all six taps.
        hand.Press(Thumb, {90, 100}, nullptr);
        std::string result;
        TimeSpan now{};
        const auto wait = [&](TimeSpan until) {
            // Time goes on in whole frames and may overshoot. With frames of 800ms and taps every
            // 400ms, the second and third tap have no frame between them.
            for (; now < until; now += frame)
                hand.OnFrame(now);
        };
        for (int tap = 0; tap < 6; ++tap) {
            wait(tap * every);
            const QPointF at(100 + tap * way, 100);
            const bool isHeard = hand.Press(Pointer, at, nullptr, isMouse);
            result += isHeard ? '1' : '0';
            wait(tap * every + held);
            hand.Release(Pointer, at + QPointF(slip, 0));
            if (isHeard)
                hand.NoteChange();
        }
        EXPECT_EQ(result, heard) << name;
    }
}

/// Whoever taps a button for long wants something to happen, but never on what has taken its place.
TEST(TremblingHand, IsHeardAgainAfterAWhileByWhatItMeant) {
    Stage stage;
    const Ref<Node> meant = Make<Node>("meant", &stage.Scene().Root()), other = Make<Node>("other", meant->Parent());
    // Both rounds tap the same point at the same pace, so only the node under the finger differs.
    // The first tap always lands on the meant node.
    for (const auto& [later, heard] : {std::pair(meant, 2), std::pair(other, 1)}) {
        TremblingHand hand;
        int count = 0;
        for (int tap = 0; tap < 20; ++tap) {
            // Twenty taps 200ms apart span 3.8 seconds, long enough for one more of them to be
            // heard.
            hand.OnFrame((tap + 1) * 200ms);
            if (hand.Press(0, {100, 100}, tap == 0 ? meant : later)) {
                hand.NoteChange();
                ++count;
            }
            hand.Release(0, {100, 100});
        }
        EXPECT_EQ(count, heard) << qPrintable(later->Name());
    }
}

/// It trembles where it has dragged a thing, and may take the next one at once.
TEST(TremblingHand, GoesOnWithWhatItDrags) {
    Stage stage;
    const Ref<Node> coin = Make<Node>("coin", &stage.Scene().Root()), key = Make<Node>("key", coin->Parent());
    for (const TimeSpan held : {300ms, 3000ms}) {
        TremblingHand hand;
        TimeSpan now{};
        const auto wait = [&](TimeSpan time) {
            for (const TimeSpan end = now + time; now < end; now += 10ms)
                hand.OnFrame(now);
        };
        hand.Press(0, {100, 100}, coin);
        wait(held);
        hand.Release(0, {400, 100});
        hand.NoteChange();
        wait(200ms);
        // The coin was picked up here but dropped 300 away. Trembling is expected around the drop,
        // so a press at the old place is heard at once.
        EXPECT_TRUE(hand.Press(1, {100, 100}, coin));
        // Whoever goes on tapping there means what is there.
        for (const bool isHeard : {false, true}) {
            // Only 10 away from the drop, the first tap is refused. The next one on the same node,
            // 420ms later, is heard.
            EXPECT_EQ(hand.Press(0, {410, 100}, key), isHeard);
            hand.Release(0, {410, 100});
            wait(420ms);
        }
    }
}

}
