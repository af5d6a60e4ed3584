#pragma once

#include "core/Ref.h"

#include <vector>

namespace Quenlow {
class SpriteResource;
}

namespace Lumbrey {

/// What something may cost, in cents; it never costs quite the highest price.
struct PriceRange {
    int Low, High;

    /// One of the prices, by chance.
    int Next() const;
    /// Whether one range ends before, or where, the other begins.
    bool IsApart(PriceRange other) const { return other.Low >= High || Low >= other.High; }
};

/// Something that the vending machine sells.
struct VendingItem {
    /// Of its picture; it is shown nowhere.
    const char* Name;
    PriceRange Prices;

    Quenlow::Ref<Quenlow::SpriteResource> Image() const;

    /// What is sold in the United States, or in Canada.
    static std::vector<VendingItem> All(bool us);
};

}
