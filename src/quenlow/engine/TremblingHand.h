#pragma once

#include "core/TimeSpan.h"
#include "engine/Node.h"

#include <vector>

namespace Quenlow::Engine {

/// Tells the taps of a trembling hand from calm ones. It taps on where it has pressed something, and still means that,
/// whatever has come to that place meanwhile: until it pauses, those taps are one with the first.
class TremblingHand {
public:
    /// What a calm hand leaves from press to press: half a second, but no hand is as even as a clock.
    static constexpr TimeSpan Pause = std::chrono::milliseconds(400);
    /// What else has come to the place of the last press waits longer.
    static constexpr TimeSpan PauseBeforeOther = std::chrono::milliseconds(480);
    /// No finger that has been lifted comes back as soon as that: its contact broke off.
    static constexpr TimeSpan ShortestLift = std::chrono::milliseconds(130);
    /// Whoever taps the same thing for longer wants something to happen.
    static constexpr TimeSpan Longest = std::chrono::milliseconds(2500);

    /// Comes with every frame, before its presses.
    void OnFrame(TimeSpan now);
    /// Whether the press means anything. `hit` is what it would reach.
    bool Press(int pointer, QPointF at, Node* hit, bool isMouse = false);
    void Release(int pointer, QPointF at);
    /// A press did something, or a dialog has come: taps that go on don't mean what is there now. The thing that they
    /// do mean hears them again after the given time.
    void NoteChange(TimeSpan again = Longest);
    /// What lay on the node, or below it, is gone or means something else.
    void NoteChange(const Node& node);

private:
    /// Presses that follow each other closely, at one place or on one node.
    struct Taps {
        int pointer;
        QPointF at;
        Weak<Node> hit;
        /// When the hand has paused for what it taps, and for anything else there.
        TimeSpan paused, over;
        /// They have changed something, and what they mean hears them again then. Before, each of them is heard.
        std::optional<TimeSpan> again;
        /// A finger lies there now.
        bool held = true;
        /// It was let go there after a way, and means what it taps there next.
        bool cameFromElsewhere = false;
    };

    std::vector<Taps> _taps;
    /// How long the program has listened. Taps that waited while a page was loading came soon after the one before.
    TimeSpan _time{};
    TimeSpan _frame{};
};

}
