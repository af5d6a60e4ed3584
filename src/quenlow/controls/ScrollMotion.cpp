#include "controls/ScrollMotion.h"

#include <algorithm>
#include <cmath>

namespace Quenlow {

namespace {

/// What is left of the speed after a second.
constexpr double Friction = 0.135;
/// Units in a second; what is slower stands.
constexpr double LeastSpeed = 5;
/// How quickly the speed follows the finger, and how quickly the content springs back.
constexpr double SpeedRate = 10, SpringRate = 12;
/// How much of the finger's way counts beyond the ends.
constexpr double Stretch = 0.5;
constexpr double Same = 0.5;

}

double ScrollMotion::Clamped(double offset) const {
    return _movement == ScrollMovement::Unrestricted ? offset : std::clamp(offset, 0.0, _room);
}

void ScrollMotion::SetOffset(double offset) {
    const double before = std::exchange(_offset, Clamped(offset));
    // A finger that holds the content goes on from here.
    _grabbedOffset += _offset - before;
    _stepOffset = _offset;
    _velocity = 0;
}

void ScrollMotion::SetRoom(double room) {
    room = std::max(0.0, room);
    if (room == _room)
        return;
    _room = room;
    if (!_held)
        _offset = Clamped(_offset);
}

void ScrollMotion::Grab(double at) {
    _held = true;
    _grabbedAt = at;
    _grabbedOffset = _stepOffset = _offset;
    _velocity = 0;
}

void ScrollMotion::Drag(double at) {
    const double wanted = _grabbedOffset - (at - _grabbedAt);
    const double inside = Clamped(wanted);
    _offset = _movement == ScrollMovement::Elastic && _room > 0 ? inside + (wanted - inside) * Stretch : inside;
}

void ScrollMotion::Step(double seconds) {
    if (seconds <= 0)
        return;
    if (_held) {
        // A finger that rests before it is lifted throws nothing.
        const double speed = (_offset - std::exchange(_stepOffset, _offset)) / seconds;
        _velocity += (speed - _velocity) * std::min(1.0, SpeedRate * seconds);
        return;
    }
    if (const double inside = Clamped(_offset); inside != _offset) {
        const double beyond = (_offset - inside) * std::exp(-SpringRate * seconds);
        _offset = std::abs(beyond) < Same ? inside : inside + beyond;
        _velocity = 0;
        return;
    }
    if (std::abs(_velocity) < LeastSpeed)
        return;
    const double wanted = _offset + _velocity * seconds;
    _offset = Clamped(wanted);
    _velocity = _offset == wanted ? _velocity * std::pow(Friction, seconds) : 0;
}

}
