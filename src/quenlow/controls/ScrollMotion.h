#pragma once

namespace Quenlow {

/// What happens at the ends of something that is scrolled.
enum class ScrollMovement {
    /// There are no ends.
    Unrestricted,
    /// It can be dragged beyond them and springs back.
    Elastic,
    Clamped
};

/// One direction in which something is scrolled: it follows the finger and glides on when it was thrown.
class ScrollMotion {
public:
    /// How far the beginning lies before the part in view.
    double Offset() const { return _offset; }
    void SetOffset(double offset);
    /// How far it can be scrolled.
    double Room() const { return _room; }
    void SetRoom(double room);
    void SetMovement(ScrollMovement movement) { _movement = movement; }

    // The finger takes hold, moves, and lets go.
    void Grab(double at);
    void Drag(double at);
    void Release() { _held = false; }

    /// Goes on by that many seconds.
    void Step(double seconds);

private:
    double Clamped(double offset) const;

    double _offset = 0;
    double _room = 0;
    double _velocity = 0;
    double _grabbedAt = 0;
    double _grabbedOffset = 0;
    double _stepOffset = 0;
    bool _held = false;
    ScrollMovement _movement = ScrollMovement::Elastic;
};

}
