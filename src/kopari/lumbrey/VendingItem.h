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
    bool WithIn(int cents) const { return Low <= cents && cents <= High; }
    /// Whether the ranges have a price in common; where they only meet, they are apart as well.
    bool WithIn(PriceRange other) const { return other.Low <= High && other.High >= Low; }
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
