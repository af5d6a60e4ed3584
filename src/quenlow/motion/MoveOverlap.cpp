/*
 * Repeats one crossing: `BeginLeg` leads the sprite until it is just outside the rectangle and
 * notes the matching place on the opposite side, and `OnCompleted` puts it there and starts the
 * next leg.
 */
#include "motion/MoveOverlap.h"

#include "framework/NativeSprite.h"
#include "motion/Animation.h"

#include <cmath>
#include <stdexcept>

namespace Quenlow {

void MoveOverlap::Init(NativeSprite& sprite, Point velocity, const Rect& bounds) {
    if (bounds.IsEmpty() || velocity == Point::Zero())
        throw std::invalid_argument("MoveOverlap: empty bounds or no velocity");
    MoveHandler::Init(sprite);
    Bounds = bounds;
    Velocity = velocity;
    PixelsPerSecond = velocity.Magnitude() * StepsPerSecond;
    BeginLeg(sprite);
}

void MoveOverlap::BeginLeg(NativeSprite& sprite) {
    if (Velocity == Point::Zero())
        return Stop();
    const Rect at = sprite.Bounds();
    // The sprite's own size is added on the left and top, so that it is wholly outside before it
    // jumps.
    const double left = Bounds.Left() - at.Width, right = Bounds.Right();
    const double top = Bounds.Top() - at.Height, bottom = Bounds.Bottom();
    const double stepsX = StepsFor((Velocity.X > 0 ? right : left) - at.X, Velocity.X);
    const double stepsY = StepsFor((Velocity.Y > 0 ? bottom : top) - at.Y, Velocity.Y);
    const bool leavesSideways = std::abs(stepsX) < std::abs(stepsY);
    const Point way = Velocity.Scale(leavesSideways ? stepsX : stepsY);
    const Point end = at.Location() + way;
    // A sprite of 100 x 50 at (0, 0) in 800 x 600 with velocity (4, 1) needs 200 steps sideways
    // and 600 down. It leaves at (800, 200) and comes back at (-100, 200).
    _next = leavesSideways ? Point(Velocity.X > 0 ? left : right, end.Y) : Point(end.X, Velocity.Y > 0 ? top : bottom);
    // Only `PixelsPerSecond` sets the pace; `Velocity` gives the direction.
    BeginAnimation(
        *Make<PositionAnimation>(sprite, TravelTime(way.Magnitude(), PixelsPerSecond / StepsPerSecond), end));
}

void MoveOverlap::OnCompleted() {
    const Ref<NativeSprite> sprite = MovingSprite();
    if (!sprite)
        return;
    sprite->SetLocation(_next);
    BeginLeg(*sprite);
}

}
