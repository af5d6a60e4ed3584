#pragma once

namespace Quenlow {

/// How an element is made to fill the rectangle it is placed in.
enum class BoundsFit { None, Fit, FlipX, FlipY, Flip, Fill, StretchToFill };

/// Where something stands in a rectangle that is larger than itself.
enum class BoundsJustify {
    TopLeft,
    TopCenter,
    TopRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    BottomLeft,
    BottomCenter,
    BottomRight
};

}
