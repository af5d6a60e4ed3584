#pragma once

#include "lumbrey/ProblemGenerator.h"
#include "lumbrey/VendingItem.h"

#include <optional>

namespace Lumbrey {

class LuCoinSet;

/// How the student pays. Simple: with exactly the coins that lie there. Normal: with any of them, which come back.
/// Advanced: with some of them, which are used up.
enum class VendingActivity { Simple, Normal, Advanced };

/// Thinks up what the vending machine sells, at a price that can be paid with the student's coins.
class VendingGenerator : public ProblemGenerator {
public:
    void Init(const LuCoinSet& coins, VendingActivity activity);

    /// What is sold in this problem, and for how much.
    const VendingItem& Item() const { return _item; }
    int Price() const { return _price; }

    std::vector<int> NextProblem(bool correct, std::vector<int>& differentCoins) override;

    /// The fewest coins that pay an amount when the largest are taken first. They pay less where the small ones are
    /// missing.
    static std::vector<int> Pay(int amount, const std::vector<int>& kinds);
    /// How many coins it takes at least to pay an amount exactly: with each of them once, or as often as need be.
    /// Nothing when it can't be paid.
    static std::optional<int> FewestCoins(int amount, const std::vector<int>& coins, bool again);
    /// There is room for so many coins on the table, and nobody is asked for more.
    static constexpr int MostCoins = 15;

private:
    /// A price that takes at least one coin, and no more than there is room for.
    int PriceNear(int amount) const;
    void RefillItems();

    bool _isUs = true;
    VendingActivity _activity = VendingActivity::Normal;
    /// The prices that suit the coins.
    PriceRange _coinPrices{};
    /// What hasn't been sold yet, and whether it brings its own prices.
    Bag<VendingItem> _items;
    bool _ownPrices = false;
    VendingItem _item{};
    int _price = 0;
};

}
