/*
 * Chains straight legs, each ending at the edge that the sprite meets first. `OnCompleted` turns
 * the velocity at that edge and asks `NextLeg` for the next way, so bounds, sound and velocity are
 * read afresh at each bounce.
 */
#include "motion/MoveBounce.h"

#include "framework/NativeSprite.h"
#include "motion/Animation.h"
#include "resources/Sound.h"

#include <cmath>
#include <stdexcept>

namespace Quenlow {

namespace {

/// An edge that close has been met.
constexpr double Touching = 1;

// Sets the sign by the edge instead of flipping it: a sprite still within one unit of an edge
// after a short leg would otherwise be turned back outwards.
double Bounced(double position, double size, double velocity, double low, double high) {
    if (position - low < Touching)
        return std::abs(velocity);
    return high - (position + size) < Touching ? -std::abs(velocity) : velocity;
}

}

void MoveBounce::Init(NativeSprite& sprite, const Rect& bounds, Point velocity, Sound* bounceSound) {
    if (bounds.IsEmpty())
        throw std::invalid_argument("MoveBounce: empty bounds");
    MoveHandler::Init(sprite);
    Bounds = bounds;
    _velocity = velocity;
    BounceSound = bounceSound;
    BeginAnimation(*NextLeg(sprite));
}

Ref<PositionAnimation> MoveBounce::NextLeg(NativeSprite& sprite) const {
    const Rect at = sprite.Bounds();
    const double edgeX = _velocity.X > 0 ? Bounds.Right() - at.Width : Bounds.Left();
    const double edgeY = _velocity.Y > 0 ? Bounds.Bottom() - at.Height : Bounds.Top();
    // A sprite of 50 x 50 at (0, 0) in 800 x 600 with velocity (3, 2) needs 750 / 3 = 250 steps to
    // the right edge and 550 / 2 = 275 to the bottom. The smaller count wins, so the way is (750,
    // 500).
    const double stepsX = StepsFor(edgeX - at.X, _velocity.X);
    const double stepsY = StepsFor(edgeY - at.Y, _velocity.Y);
    const double steps = std::abs(stepsX) < std::abs(stepsY) ? stepsX : stepsY;
    // Without velocity on either axis both counts are infinite; the way is then zero, and so is
    // the duration.
    const Point way = std::isfinite(steps) ? _velocity.Scale(steps) : Point::Zero();
    const TimeSpan duration = TravelTime(way.Magnitude(), _velocity.Magnitude());
    const Ref<PositionAnimation> leg = Make<PositionAnimation>(sprite, duration, at.Location() + way);
    leg->SetAcceleration(_acceleration);
    return leg;
}

void MoveBounce::OnCompleted() {
    const Ref<NativeSprite> sprite = MovingSprite();
    if (!sprite)
        return;
    if (BounceSound)
        BounceSound->Play();
    const Rect at = sprite->Bounds();
    _velocity.X = Bounced(at.X, at.Width, _velocity.X, Bounds.Left(), Bounds.Right());
    _velocity.Y = Bounced(at.Y, at.Height, _velocity.Y, Bounds.Top(), Bounds.Bottom());
    const Ref<PositionAnimation> leg = NextLeg(*sprite);
    // A sprite that doesn't fit into the rectangle has nowhere to go.
    if (leg->Duration() > TimeSpan())
        BeginAnimation(*leg);
    else
        Stop();
}

}
