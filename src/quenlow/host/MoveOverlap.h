#pragma once

#include "framework/Rect.h"
#include "host/MoveHandler.h"

namespace Quenlow {

/// Lets a sprite cross a rectangle again and again, like a cloud: it leaves on one side and comes back on the other.
class MoveOverlap : public MoveHandler {
public:
    void Init(NativeSprite& sprite, Point velocity, const Rect& bounds);

protected:
    void OnCompleted() override;

private:
    void BeginLeg(NativeSprite& sprite);

    Rect _bounds;
    Point _velocity;
    /// Where the sprite comes back.
    Point _next;
};

}
