#pragma once

#include "suite/MoneyResource.h"

#include <vector>

namespace Kopari {

/// A piece of money that lies on a counter.
struct MoneyOnCounter {
    MoneyOnCounter(const MoneyResource& picture, double scale)
        : Size(picture.Width * scale, picture.Height * scale), IsCoin(picture.IsCoin) {}

    Quenlow::Size Size;
    bool IsCoin;
};

struct PlaceOnCounter {
    Quenlow::Point Corner;
    /// How high it lies above the counter.
    int Z = 0;
};

/// Spreads money on a counter so that it can be counted: notes below each other, each with its number in sight, and the
/// coins under them in rows.
std::vector<PlaceOnCounter> SpreadMoney(const std::vector<MoneyOnCounter>& pieces, const Quenlow::Rect& counter);

}
