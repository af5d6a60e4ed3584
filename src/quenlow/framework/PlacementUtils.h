#pragma once

#include "framework/NativeSprite.h"
#include "geometry/RectUtils.h"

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

    // The same for a sprite that moves with another one from now on. Without bounds it is centred on that.
    static void MoveWithXCentered(NativeSprite& sprite, NativeElement& parent, const Rect& bounds, double y, int z) {
        sprite.SetParent(&parent);
        PlaceXCentered(sprite, bounds, y, z);
    }
    static void MoveWithXCentered(NativeSprite& sprite, NativeElement& parent, double y, int z) {
        MoveWithXCentered(sprite, parent, Rect(parent.Size()), y, z);
    }
    static void MoveWithYCentered(NativeSprite& sprite, NativeElement& parent, const Rect& bounds, double x, int z) {
        sprite.SetParent(&parent);
        PlaceYCentered(sprite, bounds, x, z);
    }
    static void MoveWithYCentered(NativeSprite& sprite, NativeElement& parent, double x, int z) {
        MoveWithYCentered(sprite, parent, Rect(parent.Size()), x, z);
    }
};

}
