/*
 * Sends a sprite along its velocity until it is just outside the bounds, then OnCompleted puts it
 * at the place that BeginLeg stored in _next, beyond the opposite side, and begins the next leg.
 */
#include "host/MoveOverlap.h"

#include "framework/NativeSprite.h"
#include "host/Animation.h"

#include <cmath>
#include <stdexcept>

namespace Quenlow {

void MoveOverlap::Init(NativeSprite& sprite, Point velocity, const Rect& bounds) {
    if (bounds.IsEmpty() || velocity == Point::Zero())
        throw std::invalid_argument("MoveOverlap: empty bounds or no velocity");
    MoveHandler::Init(sprite);
    _bounds = bounds;
    _velocity = velocity;
    BeginLeg(sprite);
}

void MoveOverlap::BeginLeg(NativeSprite& sprite) {
    const Rect at = sprite.Bounds();
    const double left = _bounds.Left() - at.Width, right = _bounds.Right();
    const double top = _bounds.Top() - at.Height, bottom = _bounds.Bottom();
    // The side reached in fewer steps ends the leg. With bounds from 0 to 100 both ways, a 20 by
    // 20 sprite at (40, 40) and velocity (5, 1), that is 12 steps against 60: it ends at (100, 52)
    // and comes back at (-20, 52).
    const double stepsX = StepsFor((_velocity.X > 0 ? right : left) - at.X, _velocity.X);
    const double stepsY = StepsFor((_velocity.Y > 0 ? bottom : top) - at.Y, _velocity.Y);
    const bool leavesSideways = std::abs(stepsX) < std::abs(stepsY);
    const Point way = _velocity.Scale(leavesSideways ? stepsX : stepsY);
    const Point end = at.Location() + way;
    _next =
        leavesSideways ? Point(_velocity.X > 0 ? left : right, end.Y) : Point(end.X, _velocity.Y > 0 ? top : bottom);
    BeginAnimation(*Make<PositionAnimation>(sprite, TravelTime(way.Magnitude(), _velocity.Magnitude()), end));
}

void MoveOverlap::OnCompleted() {
    const Ref<NativeSprite> sprite = MovingSprite();
    if (!sprite)
        return;
    sprite->SetLocation(_next);
    BeginLeg(*sprite);
}

}
