#pragma once

#include "geometry/Rect.h"
#include "motion/MoveHandler.h"

namespace Quenlow {

/// Lets a sprite cross a rectangle again and again, like a cloud: it leaves on one side and comes back on the other.
class MoveOverlap : public MoveHandler {
public:
    void Init(NativeSprite& sprite, Point velocity, const Rect& bounds);

    /// What changes meanwhile counts from the next crossing on: the direction, the speed on that way, the rectangle.
    Point Velocity;
    double PixelsPerSecond = 0;
    Rect Bounds;

protected:
    void OnCompleted() override;

private:
    void BeginLeg(NativeSprite& sprite);

    /// Where the sprite comes back.
    Point _next;
};

}
