/*
 * Picks an item and a price for each problem and the coins to pay it with. NextProblem draws a
 * price in cents, PriceNear moves it to one that Pay can make up exactly with at most MostCoins
 * coins, and those coins are laid out, with random others among them unless the activity is
 * Simple. Init must come first, since the coin values set the range of fallback prices.
 */
#include "lumbrey/VendingGenerator.h"

#include "core/Random.h"
#include "lumbrey/LuCoinSet.h"

#include <algorithm>
#include <functional>
#include <numeric>

namespace Lumbrey {

using Quenlow::Random;

namespace {

/// The coins of a problem that has others beside those of the exact price.
constexpr int MostWithOthers = 12;
/// Prices go from six of the smallest coins to six of the largest.
constexpr int CoinsInPrice = 6;
/// Below that there is too little to sell, and everything is offered.
constexpr size_t FewestItems = 11;

int Sum(const std::vector<int>& coins) {
    return std::accumulate(coins.begin(), coins.end(), 0);
}

}

void VendingGenerator::Init(const LuCoinSet& coins, VendingActivity activity) {
    ProblemGenerator::Init(coins.Values(), {{1, 1}});
    _isUs = coins.IsUs();
    _activity = activity;
    _coinPrices = {CoinsInPrice * Values().front(), CoinsInPrice * Values().back()};
}

// Kinds must be above zero, or the inner loop wouldn't end. With 25 and 10, an amount of 30 gives
// a single 25, and the 5 left over is dropped, so callers compare the sum.
std::vector<int> VendingGenerator::Pay(int amount, const std::vector<int>& kinds) {
    std::vector<int> sorted = kinds, coins;
    std::ranges::sort(sorted, std::greater());
    for (const int kind : sorted)
        for (; amount >= kind; amount -= kind)
            coins.push_back(kind);
    return coins;
}

std::optional<int> VendingGenerator::FewestCoins(int amount, const std::vector<int>& coins, bool again) {
    if (amount < 0)
        return {};
    // For each amount; none takes more coins than it has cents.
    const int never = amount + 1;
    // Each entry is the fewest coins found so far for that many cents, and amount + 1 means none
    // yet.
    std::vector<int> fewest(size_t(amount) + 1, never);
    fewest[0] = 0;
    for (const int coin : coins) {
        // Going up, a coin counts on top of itself; going down, only once.
        for (int i = coin; i <= amount; ++i) {
            // For 20 cents and one coin of 10, going up fills 10 and then 20 with two coins. Going
            // down looks at 20 while 10 is still unreached, so 20 stays unpaid.
            const int sum = again ? i : amount + coin - i;
            fewest[size_t(sum)] = std::min(fewest[size_t(sum)], fewest[size_t(sum - coin)] + 1);
        }
    }
    return fewest.back() < never ? std::optional(fewest.back()) : std::nullopt;
}

int VendingGenerator::PriceNear(int amount) const {
    const auto takesAFewCoins = [&](int price) {
        const std::vector<int> coins = Pay(price, Values());
        return Sum(coins) == price && !coins.empty() && coins.size() <= MostCoins;
    };
    // Adding the remainder rounds to the nearest multiple of the smallest coin, as Pay drops what
    // is left. With 5, 10 and 25, 32 becomes 34 and pays 30, while 33 becomes 36 and pays 35.
    const int price = Sum(Pay(amount + amount % Values().front(), Values()));
    if (takesAFewCoins(price))
        return price;
    // The rounded price may be zero or take too many coins; then any price in the coins' range
    // that passes the same test will do.
    std::vector<int> others;
    for (int other = _coinPrices.Low; other < _coinPrices.High; ++other)
        if (takesAFewCoins(other))
            others.push_back(other);
    return others[size_t(Random::Next(int(others.size())))];
}

void VendingGenerator::RefillItems() {
    const std::vector<VendingItem> all = VendingItem::All(_isUs);
    std::ranges::copy_if(all, std::back_inserter(_items),
                         [&](const VendingItem& item) { return item.Prices.IsApart(_coinPrices); });
    // A list that is too short is replaced by the whole one, and NextProblem then takes its prices
    // from the coins instead of the items.
    _ownPrices = _items.size() >= FewestItems;
    if (!_ownPrices)
        _items = all;
}

std::vector<int> VendingGenerator::NextProblem(bool, std::vector<int>& differentCoins) {
    if (_items.IsEmpty())
        RefillItems();
    _item = _items.Get();
    _price = PriceNear((_ownPrices ? _item.Prices : _coinPrices).Next());
    // PriceNear has tested this price with the same Pay, so these coins add up to it exactly.
    std::vector<int> coins = Pay(_price, Values());
    // Nine coins for the price leave room for at most three others; with twelve or more none are
    // added.
    if (_activity != VendingActivity::Simple && coins.size() < MostWithOthers)
        for (int others = Random::Between(1, MostWithOthers - int(coins.size())); others > 0; --others)
            coins.push_back(Values()[size_t(Random::Next(int(Values().size())))]);
    differentCoins = coins;
    // Equal values must lie side by side, because unique drops only neighbours.
    std::ranges::sort(differentCoins, std::greater());
    differentCoins.erase(std::unique(differentCoins.begin(), differentCoins.end()), differentCoins.end());
    return coins;
}

}
