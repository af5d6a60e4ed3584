#pragma once

#include "geometry/Rect.h"
#include "motion/MoveAcceleration.h"
#include "motion/MoveHandler.h"

namespace Quenlow {

class PositionAnimation;
class Sound;

/// Lets a sprite wander in a rectangle and bounce off its edges, until it is stopped.
class MoveBounce : public MoveHandler {
public:
    void Init(NativeSprite& sprite, const Rect& bounds, Point velocity, Sound* bounceSound = nullptr);

    /// What changes meanwhile counts from the next bounce on.
    Rect Bounds;
    Ref<Sound> BounceSound;
    Point Velocity() const { return _velocity; }
    double PixelsPerSecond() const { return _velocity.Magnitude() * StepsPerSecond; }
    /// For the ways between two bounces, from the next one on.
    void SetAcceleration(MoveAcceleration acceleration) { _acceleration = acceleration; }

protected:
    void OnCompleted() override;

private:
    /// The way to the edge that the sprite meets first.
    Ref<PositionAnimation> NextLeg(NativeSprite& sprite) const;

    Point _velocity;
    MoveAcceleration _acceleration = MoveAcceleration::None;
};

}
