/*
 * Checks how CoinPlacement::Heap lays out coins: apart and inside the area when there is room, and
 * centred on it when there is not. Both tests read the heap through Lay, which joins Heap's
 * positions with the sizes passed in and checks that no coin was left out.
 */
#include "lumbrey/CoinPlacement.h"
#include "core/Random.h"

#include <gtest/gtest.h>

#include <set>

namespace Lumbrey {

using namespace Quenlow;

namespace {

constexpr double Diameters[] = {72, 80, 68, 92, 101, 107};

std::vector<Size> AnyCoins(int count) {
    std::vector<Size> coins;
    while (int(coins.size()) < count) {
        const double diameter = Diameters[Random::Next(std::size(Diameters))];
        coins.push_back({diameter, diameter});
    }
    return coins;
}

std::vector<Rect> Lay(const std::vector<Size>& coins, const Rect& area) {
    std::vector<Rect> laid;
    std::set<int> seen;
    for (const auto& [coin, at] : CoinPlacement::Heap(coins, area)) {
        // Heap names a coin by its index in the input, so the size is looked up there and doesn't
        // depend on the order of the results.
        laid.push_back({at, coins[size_t(coin)]});
        seen.insert(coin);
    }
    EXPECT_EQ(seen.size(), coins.size());
    return laid;
}

}

TEST(CoinPlacement, HeapsLieLooselyInsideTheirArea) {
    Random::Seed(1);
    struct Case {
        const char* where;
        Rect area;
        int mostCoins;
    };
    for (const Case& each : {Case{"sorting", {283, 0, 802, 460}, 12}, Case{"vending machine", {184, 137, 380, 611}, 15},
                             Case{"containers", {500, 150, 368, 460}, 8}}) {
        for (int round = 0; round < 2000; ++round) {
            // The heap size cycles from 1 to mostCoins: with 12, round 11 lays 12 coins and round
            // 12 lays 1.
            const std::vector<Rect> laid = Lay(AnyCoins(1 + round % each.mostCoins), each.area);
            for (size_t i = 0; i < laid.size(); ++i) {
                ASSERT_TRUE(each.area.Contains(laid[i])) << each.where << ", " << laid.size() << " coins";
                for (size_t j = 0; j < i; ++j)
                    ASSERT_FALSE(laid[i].IntersectsWith(laid[j])) << each.where << ", " << laid.size() << " coins";
            }
        }
    }
}

TEST(CoinPlacement, AreasThatAreTooSmallAreOverflownEvenly) {
    const Rect area(500, 300, 100, 100);
    Rect all = Rect::Empty();
    for (const Rect& coin : Lay(std::vector<Size>(9, {80, 80}), area))
        all.Union(coin);
    // Nine coins of 80 by 80 can't fit into 100 by 100, so only the middle of their joint bounds
    // is compared, with (550, 350).
    EXPECT_NEAR(all.Center().X, area.Center().X, 1);
    EXPECT_NEAR(all.Center().Y, area.Center().Y, 1);
    EXPECT_TRUE(CoinPlacement::Heap({}, area).empty());
}

}
