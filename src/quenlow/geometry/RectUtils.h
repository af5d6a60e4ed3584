#pragma once

#include "geometry/Rect.h"

namespace Quenlow {

/// Centring and shrinking things to the room there is.
class RectUtils {
public:
    /// The offset that centres a length in a longer one.
    static constexpr double Centered(double dimension, double bounds) { return (bounds - dimension) / 2; }
    static constexpr double Centered(double dimension, double location, double bounds) {
        return location + (bounds - dimension) / 2;
    }
    static constexpr Rect Centered(double width, double height, const Rect& bounds) {
        return {Centered(width, bounds.X, bounds.Width), Centered(height, bounds.Y, bounds.Height), width, height};
    }
    static constexpr Rect Centered(Size size, const Rect& bounds) { return Centered(size.Width, size.Height, bounds); }

    /// The factor that makes a length fit. It only shrinks: what fits already keeps its size.
    static constexpr double ScaleToFit(double dimension, double bounds) {
        return dimension > 0 && dimension > bounds ? bounds / dimension : 1;
    }
};

}
