/*
 * Checks the arithmetic behind a sale without opening a window. Problems are drawn for currencies
 * that CurrencyOf and AllBut put together, and LiesOnCounter adds up the pieces again to judge
 * what was drawn. The last tests compare fixed amounts with the pieces, the verdict and the words
 * expected of them.
 */
#include "tezzaro/Problem.h"

#include "core/Random.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace Tezzaro {

using Kopari::CountryType;
using Kopari::CurrencyType;
using Kopari::StudentMoney;

namespace {

constexpr int Choices = 1 << Kopari::AllCurrency.size();

// Bit n of choice switches on the kind of money with number n, so 5 leaves only the kinds 0 and 2
// on. Choices - 1 has all bits set, which is where AllBut starts.
StudentMoney CurrencyOf(CountryType country, int choice) {
    StudentMoney currency{country, {}};
    for (const CurrencyType type : Kopari::AllCurrency)
        currency.On[size_t(type)] = choice >> int(type) & 1;
    return currency;
}

StudentMoney AllBut(std::initializer_list<CurrencyType> missing) {
    StudentMoney currency = CurrencyOf(CountryType::UnitedStates, Choices - 1);
    for (const CurrencyType type : missing)
        currency.On[size_t(type)] = false;
    return currency;
}

/// Whether an amount lies on the counter as a handful of money that the student has, counted anew.
testing::AssertionResult LiesOnCounter(const StudentMoney& currency, int cents) {
    int sum = 0, coins = 0, notes = 0;
    std::array<int, Kopari::AllCurrency.size()> count{};
    for (const CurrencyType piece : PiecesFor(currency, cents)) {
        if (!currency.IsOn(piece))
            return testing::AssertionFailure() << "a piece that is switched off";
        sum += currency.Value(piece);
        ++(piece < CurrencyType::LoBill ? coins : notes);
        ++count[size_t(piece)];
    }
    // At most five coins, five notes and four of one kind make a handful. Without any pieces the
    // sum is 0, which fails as well.
    if (sum != cents || cents <= 0 || coins > 5 || notes > 5 || std::ranges::max(count) > 4)
        return testing::AssertionFailure() << cents << " cents as " << coins << " coins and " << notes << " notes";
    return testing::AssertionSuccess();
}

}

TEST(Problem, CanBePaidAndChangedWithWhateverIsSwitchedOn) {
    Quenlow::Random::Seed(7);
    int drawn = 0;
    for (const CountryType country : {CountryType::UnitedStates, CountryType::Canada})
        for (int choice = 0; choice < Choices; ++choice) {
            const StudentMoney currency = CurrencyOf(country, choice);
            if (currency.Coins() + currency.Bills() < 3)
                continue;
            for (int i = 0; i < 5; ++i, ++drawn) {
                const std::optional<Problem> problem = Problem::Draw(currency);
                ASSERT_TRUE(problem) << "choice " << choice;
                ASSERT_TRUE(LiesOnCounter(currency, problem->Tendered)) << "choice " << choice;
                ASSERT_TRUE(LiesOnCounter(currency, problem->Change())) << "choice " << choice;
                ASSERT_GT(problem->Due, 0);
            }
        }
    // Nine kinds give 512 choices per country. Without the 1 that has no kind, the 9 with one and
    // the 36 with two, 466 remain, each drawn five times.
    EXPECT_EQ(drawn, 2 * 466 * 5);
}

TEST(Problem, StaysWithinWhatTheMoneyIsWorth) {
    using enum CurrencyType;
    Quenlow::Random::Seed(7);
    const StudentMoney coins = AllBut({DollarCoin, LoBill, Five, Ten, Twenty});
    for (int i = 0; i < 2000; ++i) {
        const int due = Problem::Draw(coins)->Due;
        ASSERT_TRUE(due >= 20 && due <= 3 * 41) << due;
    }
    int large = 0;
    // A sale above $22 adds 1, so the bounds below ask for more than 5% and less than half of the
    // 2000 sales.
    for (int i = 0; i < 2000; ++i)
        large += Problem::Draw(AllBut({DollarCoin}))->Due > 2200;
    EXPECT_GT(large, 100);
    EXPECT_LT(large, 1000) << "most sales stay below $22";
}

TEST(Problem, EndsWhenNoSaleIsPossible) {
    // These switch on no kind, one kind or two kinds, always fewer than the three that the first
    // test asks for.
    for (const int choice : {0, 1, 256, 2 + 4, 16 + 32})
        EXPECT_FALSE(Problem::Draw(CurrencyOf(CountryType::UnitedStates, choice))) << choice;
}

TEST(Problem, KnowsAHandful) {
    using enum CurrencyType;
    const StudentMoney all = AllBut({}), silver = AllBut({Penny}), notes = AllBut({Penny, Nickel, Dime, Quarter});
    // 85 is three quarters and a dime, but 94 needs nine coins. Without pennies 86 can't be laid
    // at all. 9000 is four twenties and a ten, while 10000 would take a fifth twenty or a sixth
    // note.
    const struct {
        StudentMoney currency;
        int cents;
        bool isHandful;
    } cases[] = {{all, 85, true},     {all, 94, false},   {all, 0, false},     {all, -5, false},     {silver, 85, true},
                 {silver, 86, false}, {notes, 400, true}, {notes, 9000, true}, {notes, 10000, false}};
    for (const auto& [currency, cents, isHandful] : cases)
        EXPECT_EQ(IsHandful(currency, cents), isHandful) << cents;
    EXPECT_EQ(PiecesFor(all, 2667), (std::vector{Twenty, Five, LoBill, Quarter, Quarter, Dime, Nickel, Penny, Penny}));
}

TEST(Problem, IsToldInTheResults) {
    // The correct amount comes first and the student's second. Only a difference adds words, and
    // below a dollar it is written without a zero.
    EXPECT_EQ(DescribeAnswer(150, 150), "$ 1.50");
    EXPECT_EQ(DescribeAnswer(150, 125), "$ 1.50 underpaid by $ .25");
    EXPECT_EQ(DescribeAnswer(150, 200), "$ 1.50 overpaid by $ .50");
}

}
