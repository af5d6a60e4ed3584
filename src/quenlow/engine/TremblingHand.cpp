#include "engine/TremblingHand.h"

#include <algorithm>
#include <cmath>

namespace Quenlow::Engine {

namespace {

using std::chrono::milliseconds;

/// What a calm hand leaves after a finger that has lain there for longer than its pause.
constexpr TimeSpan PauseAfterRest = milliseconds(300);
/// Taps closer together than this are at one place, in canvas units. A mouse that has moved as far has an aim.
constexpr double SamePlace = 40, SamePlaceOfMouse = 25;
/// The program heard nothing for the rest of a frame that took longer.
constexpr TimeSpan LongestFrame = milliseconds(200);

}

void TremblingHand::OnFrame(TimeSpan now) {
    _time += std::min(now - std::exchange(_frame, now), LongestFrame);
}

bool TremblingHand::Press(int pointer, QPointF at, Node* hit, bool isMouse) {
    std::erase_if(_taps, [this](const Taps& taps) { return !taps.held && _time > taps.over; });
    const auto isOnSame = [hit](const Taps& taps) { return hit && taps.hit.Get() == hit; };
    const double samePlace = isMouse ? SamePlaceOfMouse : SamePlace;
    const auto before = std::ranges::find_if(_taps, [&](const Taps& taps) {
        const QPointF way = at - taps.at;
        // Beside a finger that rests, another one may press.
        const bool goesOn = taps.again && _time <= taps.over;
        return goesOn && (isOnSame(taps) || std::hypot(way.x(), way.y()) < samePlace);
    });
    Taps press{pointer, at, hit, _time + Pause, _time + PauseBeforeOther, {}};
    if (before == _taps.end()) {
        _taps.push_back(press);
        return true;
    }
    const bool isHeard = isOnSame(*before) && (_time > before->paused || _time > *before->again);
    if (!isHeard) {
        if (!before->cameFromElsewhere)
            press.hit = before->hit;
        press.again = before->again;
    }
    *before = press;
    return isHeard;
}

void TremblingHand::Release(int pointer, QPointF at) {
    const auto taps = std::ranges::find_if(_taps, [&](const Taps& t) { return t.held && t.pointer == pointer; });
    if (taps == _taps.end())
        return;
    taps->held = false;
    const QPointF way = at - taps->at;
    const bool hasGone = std::hypot(way.x(), way.y()) > 2 * SamePlace, hasRested = _time > taps->over;
    taps->paused = std::max(taps->paused, _time + ShortestLift);
    taps->over = std::max(taps->over, _time + ShortestLift);
    if (!hasGone && !hasRested)
        return;
    // It trembles where it leaves, also when it has listened for long.
    Taps next = *taps;
    next.paused = next.over = _time + PauseAfterRest;
    if (next.again)
        next.again = _time + Longest;
    if (hasGone) {
        next.at = at;
        next.hit = nullptr;
        next.cameFromElsewhere = true;
    }
    // What it has dragged away can be taken again at once, but a short tap that slips still means where it began.
    if (hasRested)
        *taps = next;
    else
        _taps.push_back(next);
}

void TremblingHand::NoteChange(TimeSpan again) {
    for (Taps& taps : _taps)
        taps.again = _time + again;
}

void TremblingHand::NoteChange(const Node& node) {
    for (Taps& taps : _taps)
        if (taps.hit && taps.hit->IsWithin(node))
            taps.again = _time + Longest;
}

}
