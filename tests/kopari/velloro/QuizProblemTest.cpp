/*
 * Checks the arithmetic behind the quiz without any page: breaking an amount into pieces, drawing
 * problems and judging payments. Draws are random but seeded, and the checks state what must hold
 * for each draw rather than one expected result. CanPay works out independently whether a drawn
 * wallet can make the amount exactly.
 */
#include "velloro/QuizProblem.h"

#include "core/Random.h"

#include <gtest/gtest.h>

#include <set>

namespace Velloro {

namespace {

using enum CurrencyType;
using Kopari::AllCurrency;
using Kopari::CountryType;

// Starts with no kind switched on and adds only those named.
StudentMoney Pieces(CountryType country, std::initializer_list<CurrencyType> on) {
    StudentMoney currency{country, {}};
    for (const CurrencyType kind : on)
        currency.On[size_t(kind)] = true;
    return currency;
}

/// Whether the pieces in a wallet make up exactly this amount.
bool CanPay(const Wallet& wallet, const StudentMoney& currency, int cents) {
    // Entry n tells whether the pieces seen so far can make n cents. Sums run downwards so that
    // each piece is used once: going up, a single quarter would mark 25 and then, from that, 50 as
    // well. The amount must not be negative.
    std::vector<bool> reached(size_t(cents) + 1);
    reached[0] = true;
    for (const CurrencyType kind : AllCurrency)
        for (int piece = 0; piece < wallet.Count(kind); ++piece)
            for (int sum = cents; sum >= currency.Value(kind); --sum)
                reached[size_t(sum)] = reached[size_t(sum)] || reached[size_t(sum - currency.Value(kind))];
    return reached[size_t(cents)];
}

}

TEST(Wallet, BreaksAmounts) {
    const StudentMoney all = AllPieces(CountryType::UnitedStates);
    const auto take = [](int cents, CurrencyType kind, const StudentMoney& currency, Breaking breaking) {
        return TakeDenom(cents, kind, currency, breaking);
    };
    // The kind that is asked for must be switched on, and a negative amount needs no pieces.
    EXPECT_EQ(take(30, Quarter, all, Breaking::Fewest), 1);
    EXPECT_EQ(take(30, Dime, Pieces(CountryType::Canada, {Penny}), Breaking::Fewest), 0);
    EXPECT_EQ(take(-5, Penny, all, Breaking::Varied), 0);

    // Varied breaking may leave out the quarter in 30 cents, and fifty draws are enough to see
    // both outcomes. The ten is never left out, because quarters would have to replace it.
    std::set<int> quarters, tens;
    for (int i = 0; i < 50; ++i) {
        quarters.insert(take(30, Quarter, all, Breaking::Varied));
        tens.insert(take(1000, Ten, Pieces(CountryType::UnitedStates, {Ten, Quarter, Penny}), Breaking::Varied));
    }
    EXPECT_EQ(quarters, (std::set{0, 1}));
    EXPECT_EQ(tens, std::set{1}) << "40 quarters are too many";

    // Break lowers the amount by what it has put into the wallet, so 0 means that nothing is left
    // over. Here 265 is 2 x 100 + 2 x 25 + 10 + 5.
    int change = 265;
    const Wallet wallet = Wallet::Break(change, all, Breaking::Fewest);
    EXPECT_EQ(change, 0);
    EXPECT_EQ(wallet.Total(all), 265);
    for (const auto& [kind, count] : {std::pair(LoBill, 2), {Quarter, 2}, {Dime, 1}, {Nickel, 1}, {Penny, 0}})
        EXPECT_EQ(wallet.Count(kind), count);
}

/// Every choice of three or more pieces makes problems that can be solved, and whose money fits on the page.
TEST(QuizProblem, CanAlwaysBeSolved) {
    Quenlow::Random::Seed(4);
    std::deque<int> recent;
    // Each bit of the number switches one kind on, so counting up goes through all combinations;
    // 0b111 stands for the first three kinds.
    for (int choice = 0; choice < 1 << AllCurrency.size(); ++choice) {
        StudentMoney currency;
        for (const CurrencyType kind : AllCurrency)
            currency.On[size_t(kind)] = choice >> int(kind) & 1;
        if (std::ranges::count(currency.On, true) < 3)
            continue;
        for (const CountryType country : {CountryType::UnitedStates, CountryType::Canada})
            for (const QuizRules rules : {QuizRules{true, true}, {true, false}, {false, true}, {false, false}}) {
                currency.Country = country;
                // The list of recent amounts is carried on from one combination to the next, so a
                // draw must also cope with amounts left by quite different money.
                const QuizProblem problem = QuizProblem::Draw(currency, rules, recent);
                SCOPED_TRACE(testing::Message() << "choice " << choice << ", exact " << rules.ExactAmount << ", owed "
                                                << problem.Owed << " of " << problem.Money.Total(currency));
                ASSERT_GT(problem.Owed, 0);
                ASSERT_LE(problem.Owed, rules.TwentyOrLess ? 2000 : 9999);
                ASSERT_LE(problem.Money.HighestCount(), 14);
                // An exact answer needs pieces that make up the sum itself; otherwise it is enough
                // that the wallet holds as much.
                if (rules.ExactAmount)
                    ASSERT_TRUE(CanPay(problem.Money, currency, problem.Owed));
                else
                    ASSERT_GE(problem.Money.Total(currency), problem.Owed);
            }
    }
}

TEST(QuizProblem, DoesNotRepeatSoon) {
    Quenlow::Random::Seed(5);
    const StudentMoney notes = Pieces(CountryType::UnitedStates, {LoBill, Five, Ten});
    std::deque<int> recent;
    for (int i = 0; i < 200; ++i) {
        // Copied first, because Draw changes the list. Only seven amounts are possible here, 1000
        // to 1600 in steps of 100, so the list must never hold all seven.
        const std::set<int> before(recent.begin(), recent.end());
        const int owed = QuizProblem::Draw(notes, {true, false}, recent).Owed;
        ASSERT_TRUE(owed >= 1000 && owed <= 1600 && owed % 100 == 0) << owed;
        ASSERT_FALSE(before.contains(owed)) << owed;
    }
}

TEST(QuizProblem, IsScored) {
    // Paying 1000 for 735 is 265 too much: wrong when the exact amount is asked for, otherwise
    // right and described as change. Amounts below a dollar have no leading zero, as in "$ .25"
    // for 735 less 710.
    const struct {
        int owed, paid;
        bool exact, right;
        const char* text;
    } cases[] = {{735, 735, true, true, "$ 7.35"},
                 {735, 1000, true, false, "$ 7.35 overpaid by $ 2.65"},
                 {735, 1000, false, true, "$ 7.35 change back $ 2.65"},
                 {735, 500, false, false, "$ 7.35 underpaid by $ 2.35"},
                 {735, 710, true, false, "$ 7.35 underpaid by $ .25"}};
    for (const auto& [owed, paid, exact, right, text] : cases) {
        const QuizRules rules{exact, false};
        EXPECT_EQ(IsPaid(owed, paid, rules), right) << text;
        EXPECT_EQ(DescribePayment(owed, paid, rules), text);
    }
}

}
