#pragma once

#include "geometry/Point.h"

#include <cmath>

namespace Quenlow {

class PointUtils {
public:
    /// A place on a circle. The angle is in radians, starts straight up and grows clockwise.
    static Point CirclePoint(Point center, double radius, double angle) {
        return {center.X + std::sin(angle) * radius, center.Y - std::cos(angle) * radius};
    }
};

}
