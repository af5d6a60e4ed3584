/*
 * Checks the arithmetic of coins and prices on fixed numbers first: paying, price ranges and the
 * fewest coins for an amount. The last test then judges random problems with Pay and FewestCoins,
 * for the choices of at least three coins in both countries. The random numbers are seeded, so a
 * run can be repeated.
 */
#include "lumbrey/VendingGenerator.h"
#include "core/Random.h"
#include "lumbrey/LuCoinSet.h"
#include "lumbrey/VendingItem.h"

#include <gtest/gtest.h>

#include <numeric>

namespace Lumbrey {

using namespace Quenlow;

using Coins = std::vector<int>;

TEST(VendingGenerator, PaysWithTheLargestCoinsFirst) {
    EXPECT_EQ(VendingGenerator::Pay(35, {1, 5, 10, 25}), (Coins{25, 10}));
    // Pay doesn't go back on a coin: for 30 it takes 25 and leaves 5 unpaid, though three tens
    // would do.
    EXPECT_EQ(VendingGenerator::Pay(30, {10, 25}), (Coins{25}));
    EXPECT_EQ(VendingGenerator::Pay(20, {25, 100}), Coins{});
}

TEST(PriceRange, TellsWhatLiesWithinIt) {
    const PriceRange range{25, 60};
    // Both ends count, and one shared cent is enough: 60 to 80 touches the range, 61 to 80
    // doesn't.
    const std::pair<PriceRange, bool> others[] = {{{60, 80}, true},  {{61, 80}, false}, {{10, 25}, true},
                                                  {{10, 24}, false}, {{30, 40}, true},  {{0, 99}, true}};
    for (const auto& [other, isWithin] : others)
        EXPECT_EQ(range.WithIn(other), isWithin) << other.Low << " to " << other.High;
    for (const auto& [cents, isWithin] : {std::pair(24, false), {25, true}, {60, true}, {61, false}})
        EXPECT_EQ(range.WithIn(cents), isWithin) << cents;
}

TEST(VendingGenerator, KnowsWhatCanStillBePaid) {
    struct Case {
        int amount;
        Coins coins;
        std::optional<int> once, again;
    };
    // `once` takes each listed coin at most one time, `again` as often as needed; empty means it
    // can't be paid. 30 from 25, 10, 10, 10 needs the three tens, as 25 would leave 5.
    for (const Case& each :
         {Case{0, {}, 0, 0}, Case{30, {25, 10, 10, 10}, 3, 3}, Case{20, {25, 5}, {}, 4}, Case{5, {10, 25}, {}, {}},
          Case{35, {10, 25}, 2, 2}, Case{40, {25, 25}, {}, {}}, Case{40, {1, 10, 25}, {}, 4}, Case{-5, {5}, {}, {}}}) {
        EXPECT_EQ(VendingGenerator::FewestCoins(each.amount, each.coins, false), each.once) << each.amount;
        EXPECT_EQ(VendingGenerator::FewestCoins(each.amount, each.coins, true), each.again) << each.amount;
    }
}

/// All choices of three coins and more, in both countries.
TEST(VendingGenerator, EveryPriceTakesAFewOfTheStudentsCoins) {
    Random::Seed(2);
    for (const bool us : {true, false}) {
        std::vector<Ref<LuCoinInfo>> all;
        for (const Ref<LuCoinInfo>& kind : LuCoinSet::Coins())
            if (kind->Normal(us))
                all.push_back(kind);
        // Each bit of `choice` stands for one kind. Shifts bind tighter than < and &, so no
        // brackets are needed.
        for (unsigned choice = 0; choice < 1u << all.size(); ++choice) {
            std::vector<Ref<LuCoinInfo>> kinds;
            for (size_t i = 0; i < all.size(); ++i)
                if (choice & 1u << i)
                    kinds.push_back(all[i]);
            if (kinds.size() < 3)
                continue;
            for (const auto activity : {VendingActivity::Simple, VendingActivity::Normal, VendingActivity::Advanced}) {
                const Ref<VendingGenerator> generator = Make<VendingGenerator>(*Make<LuCoinSet>(us, kinds), activity);
                for (int i = 0; i < 40; ++i) {
                    Coins different;
                    const Coins coins = generator->NextProblem(true, different);
                    const int sum = std::accumulate(coins.begin(), coins.end(), 0);
                    ASSERT_GT(generator->Price(), 0);
                    ASSERT_LE(coins.size(), 15u);
                    ASSERT_TRUE(VendingGenerator::FewestCoins(generator->Price(), coins, false));
                    const size_t needed = VendingGenerator::Pay(generator->Price(), generator->Values()).size();
                    // The coins can pay the price, so where this expects false they add up to
                    // exactly the price. That holds for Simple and when twelve or more coins are
                    // needed.
                    ASSERT_EQ(sum > generator->Price(), activity != VendingActivity::Simple && needed < 12);
                    ASSERT_TRUE(std::ranges::is_sorted(different, std::greater()));
                }
            }
        }
    }
}

}
