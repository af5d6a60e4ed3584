/*
 * Draws the problems of the quiz and judges the payments. Draw picks an amount from a range that
 * depends on the currency and the rules, fills a wallet for it, and starts again while the amount
 * is too low or a stack too high. For exact payment the wallet holds the amount itself and spares
 * on top; otherwise the amount and the extra are broken into pieces together.
 */
#include "velloro/QuizProblem.h"

#include "core/Random.h"
#include "suite/KopView.h"

#include <algorithm>

namespace Velloro {

using Kopari::AllCurrency;
using Kopari::KopView;
using Quenlow::Random;

namespace {

struct Range {
    int low, high;
    int Draw() const { return Random::Between(low, high); }
};

// Goes from the value of the largest piece to the sum of one of each. TwentyOrLess lowers the ends
// to 500 and 2000 at most. The low end is then raised to the smallest piece if need be: if that is
// worth 1000, the range begins at 1000 and not at 500.
Range AmountsFor(const StudentMoney& currency, const QuizRules& rules) {
    constexpr int SmallLow = 500, SmallHigh = 2000;
    Range range{currency.Value(*currency.Largest(true)), currency.OneOfEach()};
    if (rules.TwentyOrLess)
        range = {std::min(range.low, SmallLow), std::min(range.high, SmallHigh)};
    range.low = std::max(range.low, currency.Value(*currency.Smallest(true)));
    return range;
}

/// An amount that the smallest piece can make up.
int DrawExact(const StudentMoney& currency, const Range& range, std::deque<int>& recent) {
    constexpr size_t Remembered = 5;
    constexpr int Tries = 1000;
    const int smallest = currency.Value(*currency.Smallest(true));
    int cents = 0, tries = 0;
    // Rounds down to a multiple of the smallest piece: with quarters, 1234 becomes 1225. When
    // there are few possible amounts, all may be among the recent ones, so after a thousand
    // further draws a repeated one is taken.
    do
        cents = range.Draw() / smallest * smallest;
    while (std::ranges::count(recent, cents) > 0 && ++tries <= Tries);
    if (recent.size() == Remembered)
        recent.pop_front();
    recent.push_back(cents);
    return cents;
}

/// What the wallet holds above what is owed: up to three times one of each piece, but no more than is owed unless it
/// is only once.
int DrawExtra(const StudentMoney& currency, int owed) {
    const int once = currency.OneOfEach();
    int extra = Random::Between(1, 3) * once;
    // If one of each makes 3000 and 4500 is owed, a draw of 9000 falls to 6000 and then to 3000,
    // where it stays.
    while (extra > once && extra > owed)
        extra -= once;
    return extra;
}

/// Some pieces of each kind, so that the student has to choose.
void AddSpares(Wallet& wallet, const StudentMoney& currency, int extra) {
    using enum CurrencyType;
    const auto add = [&](CurrencyType kind, int cents) {
        wallet.Add(kind, TakeDenom(cents, kind, currency, Breaking::Varied));
        return cents;
    };
    add(Twenty, extra);
    add(Ten, 1000);
    add(Five, 500);
    // The inner call runs first, and the cents that it returns are the sum for the dollar coins.
    add(DollarCoin, add(LoBill, 200));
    add(Quarter, 25);
    add(Dime, 10);
    add(Nickel, 5);
    add(Penny, 3);
}

}

QuizProblem QuizProblem::Draw(const StudentMoney& currency, const QuizRules& rules, std::deque<int>& recent) {
    constexpr int HighestStack = 14;
    const Range range = AmountsFor(currency, rules);
    QuizProblem problem;
    do {
        problem.Owed = rules.ExactAmount ? DrawExact(currency, range, recent) : range.Draw();
        const int extra = DrawExtra(currency, problem.Owed);
        int left = rules.ExactAmount ? problem.Owed : problem.Owed + extra;
        problem.Money = Wallet::Break(left, currency, Breaking::Varied);
        // What Break couldn't make up is taken off the amount. If 3 cents are left of it, 1234
        // becomes 1231, and the wallet still holds just as much above the amount as was planned.
        problem.Owed -= left;
        if (rules.ExactAmount)
            AddSpares(problem.Money, currency, extra);
    } while (problem.Owed < range.low || problem.Money.HighestCount() > HighestStack);
    return problem;
}

bool IsPaid(int owed, int paid, const QuizRules& rules) {
    return paid == owed || (paid > owed && !rules.ExactAmount);
}

QString DescribePayment(int owed, int paid, const QuizRules& rules) {
    const QString amount = KopView::AmountToString(owed);
    if (paid == owed)
        return amount;
    // With 735 owed and 1000 paid, this is "overpaid by" under the exact rule and "change back"
    // otherwise. The words tell the direction, so the difference is given without a sign.
    const char* const verdict = paid < owed ? "underpaid by" : rules.ExactAmount ? "overpaid by" : "change back";
    return QStringLiteral("%1 %2 %3").arg(amount, verdict, KopView::AmountToString(std::abs(paid - owed)));
}

}
