#pragma once

#include "geometry/Rect.h"

#include <vector>

namespace Lumbrey {

/// Lays coins out as they lie on a table: one loose heap, close together and never alike.
class CoinPlacement {
public:
    struct Place {
        /// Which of the coins it is.
        int coin;
        /// Its top left corner.
        Quenlow::Point at;
    };

    /// The heap stands in the middle of the area, and reaches beyond it only if the area is too small. The places are
    /// in reading order, top row first.
    static std::vector<Place> Heap(const std::vector<Quenlow::Size>& coins, const Quenlow::Rect& area);
};

}
