#pragma once

#include "geometry/Point.h"

namespace Quenlow {

/// An element that follows its own dragging. Points are in window coordinates.
class IDragTarget {
public:
    virtual ~IDragTarget() = default;
    virtual void OnBeginDrag(Point point) = 0;
    virtual void OnDrag(Point point) = 0;
    virtual void OnEndDrag(Point point) = 0;
};

}
