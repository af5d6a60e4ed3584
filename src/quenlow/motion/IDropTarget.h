#pragma once

#include "geometry/Rect.h"

namespace Quenlow {

class NativeSprite;

/// Something that takes what students drag onto it: a holder, a slot, a drawer.
class IDropTarget {
public:
    virtual ~IDropTarget() = default;

    /// Where something is put that was placed with a switch instead of being dragged.
    virtual Rect ScanPlacementArea() const = 0;
    /// In window coordinates.
    virtual Rect DropArea() const = 0;
    virtual bool AcceptDrops() const = 0;
    /// The sprite was let go here; true when the target keeps it.
    virtual bool HandleDrop(NativeSprite& sprite) = 0;
    /// The sprite is being dragged across; true takes it out of the student's hand.
    virtual bool HandleDrag(NativeSprite& sprite) = 0;
};

}
