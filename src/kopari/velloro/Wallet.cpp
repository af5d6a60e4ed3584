/*
 * Breaks an amount into pieces of money and adds such pieces up again. Break goes through the
 * kinds in turn, and TakeDenom lowers the shared amount by what it takes, so each kind sees only
 * what the ones before it left.
 */
#include "velloro/Wallet.h"

#include "core/Random.h"

#include <algorithm>
#include <ranges>

namespace Velloro {

using Kopari::AllCurrency;
using Quenlow::Random;

StudentMoney AllPieces(Kopari::CountryType country) {
    StudentMoney currency{country, {}};
    currency.On.fill(true);
    return currency;
}

int TakeDenom(int& cents, CurrencyType kind, const StudentMoney& currency, Breaking breaking) {
    constexpr int TooManySmallOnes = 9;
    if (!currency.IsOn(kind))
        return 0;
    const int value = currency.Value(kind);
    int count = std::max(cents, 0) / value;
    const std::optional<CurrencyType> smaller = currency.Smaller(kind, true);
    // Half the time one piece is held back, unless that needs nine or more of the next smaller
    // kind. With 100 cents and a piece of 25, count is 4; holding one back leaves 25, which is two
    // pieces of 10, so 3 are taken.
    if (breaking == Breaking::Varied && count > 0 && smaller && Random::Next(2) == 0) {
        int rest = cents - value * (count - 1);
        if (TakeDenom(rest, *smaller, currency, Breaking::Fewest) < TooManySmallOnes)
            --count;
    }
    cents -= value * count;
    return count;
}

int TakeRandomCoin(int& cents, int coinValue, Breaking breaking) {
    int count = cents / coinValue;
    if (breaking == Breaking::Varied && count > 0 && Random::Next(2) == 0)
        --count;
    cents -= coinValue * count;
    return count;
}

Wallet Wallet::Break(int& cents, const StudentMoney& currency, Breaking breaking) {
    Wallet wallet;
    // Goes backwards so that large pieces come first. What no piece can cover stays in `cents`.
    for (const CurrencyType kind : AllCurrency | std::views::reverse)
        wallet.Add(kind, TakeDenom(cents, kind, currency, breaking));
    return wallet;
}

int Wallet::HighestCount() const {
    return std::ranges::max(_counts);
}

int Wallet::Total(const StudentMoney& currency) const {
    int cents = 0;
    for (const CurrencyType kind : AllCurrency)
        cents += Count(kind) * currency.Value(kind);
    return cents;
}

}
