#include "engine/TremblingHand.h"

#include <algorithm>
#include <cmath>

namespace Quenlow::Engine {

namespace {

using std::chrono::milliseconds;

/// What a calm hand leaves from press to press, and what it leaves after a finger that has lain there for longer.
constexpr TimeSpan Pause = milliseconds(500), PauseAfterRest = milliseconds(300);
/// Taps closer together than this are at one place, in canvas units.
constexpr double SamePlace = 40;
/// Whoever taps the same thing for longer wants something to happen.
constexpr TimeSpan Longest = milliseconds(2500);
/// The program heard nothing for the rest of a frame that took longer.
constexpr TimeSpan LongestFrame = milliseconds(200);

}

void TremblingHand::OnFrame(TimeSpan now) {
    _time += std::min(now - std::exchange(_frame, now), LongestFrame);
}

bool TremblingHand::Press(int pointer, QPointF at, Node* hit) {
    std::erase_if(_taps, [this](const Taps& taps) { return !taps.held && _time > taps.last + Pause; });
    const auto isOnSame = [hit](const Taps& taps) { return hit && taps.hit.Get() == hit; };
    const auto before = std::ranges::find_if(_taps, [&](const Taps& taps) {
        const QPointF way = at - taps.at;
        return taps.changed && (isOnSame(taps) || std::hypot(way.x(), way.y()) < SamePlace);
    });
    const Taps press{pointer, at, hit, _time, {}};
    if (before == _taps.end()) {
        _taps.push_back(press);
        return true;
    }
    if (isOnSame(*before) && _time > *before->changed + Longest) {
        *before = press;
        return true;
    }
    *before = {pointer, at, before->hit, _time, before->changed};
    return false;
}

void TremblingHand::Release(int pointer) {
    for (Taps& taps : _taps) {
        if (!taps.held || taps.pointer != pointer)
            continue;
        taps.held = false;
        if (_time > taps.last + Pause)
            taps.last = _time + PauseAfterRest - Pause;
    }
}

void TremblingHand::NoteChange() {
    for (Taps& taps : _taps)
        taps.changed = _time;
}

void TremblingHand::NoteChange(const Node& node) {
    for (Taps& taps : _taps)
        if (taps.hit && taps.hit->IsWithin(node))
            taps.changed = _time;
}

}
