#pragma once

#include "framework/Rect.h"
#include "host/MoveAcceleration.h"
#include "host/MoveHandler.h"

namespace Quenlow {

class PositionAnimation;
class Sound;

/// Lets a sprite wander in a rectangle and bounce off its edges, until it is stopped.
class MoveBounce : public MoveHandler {
public:
    void Init(NativeSprite& sprite, const Rect& bounds, Point velocity, Sound* bounceSound = nullptr);

    Point Velocity() const { return _velocity; }
    /// For the ways between two bounces, from the next one on.
    void SetAcceleration(MoveAcceleration acceleration) { _acceleration = acceleration; }

protected:
    void OnCompleted() override;

private:
    /// The way to the edge that the sprite meets first.
    Ref<PositionAnimation> NextLeg(NativeSprite& sprite) const;

    Rect _bounds;
    Point _velocity;
    Ref<Sound> _bounceSound;
    MoveAcceleration _acceleration = MoveAcceleration::None;
};

}
