#pragma once

#include "framework/NativeElement.h"
#include "framework/RectUtils.h"

namespace Quenlow {

/// Puts elements in the middle of a rectangle, on one axis or on both.
class PlacementUtils {
public:
    static void PlaceCentered(NativeElement& element, const Rect& bounds) {
        element.Place(RectUtils::Centered(element.Width(), bounds.X, bounds.Width),
                      RectUtils::Centered(element.Height(), bounds.Y, bounds.Height));
    }
    static void PlaceXCentered(NativeElement& element, const Rect& bounds, double y, int z) {
        element.Place(RectUtils::Centered(element.Width(), bounds.X, bounds.Width), y, z);
    }
    static void PlaceYCentered(NativeElement& element, const Rect& bounds, double x, int z) {
        element.Place(x, RectUtils::Centered(element.Height(), bounds.Y, bounds.Height), z);
    }
};

}
