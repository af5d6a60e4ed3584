#pragma once

#include "suite/StudentMoney.h"

#include <QString>

namespace Velloro {

using Kopari::CurrencyType;
using Kopari::StudentMoney;

/// All pieces of a country, also those that a teacher has switched off.
StudentMoney AllPieces(Kopari::CountryType country);

/// Whether an amount is made up of the fewest pieces, or now and then of a large piece less and more small ones.
enum class Breaking { Fewest, Varied };

/// Takes as many pieces of a kind out of an amount as go into it, and answers how many. `Varied` gives up one of them
/// by chance when fewer than 9 of the next smaller kind make up for it.
int TakeDenom(int& cents, CurrencyType kind, const StudentMoney& currency, Breaking breaking);
/// The same for coins of any value; `Varied` gives up one of them every other time.
int TakeRandomCoin(int& cents, int coinValue, Breaking breaking);

/// How many coins and notes of each kind there are.
class Wallet {
public:
    /// Breaks an amount into the pieces that are switched on. What they can't make up is left in it.
    static Wallet Break(int& cents, const StudentMoney& currency, Breaking breaking);

    int Count(CurrencyType kind) const { return _counts[size_t(kind)]; }
    void Add(CurrencyType kind, int count) { _counts[size_t(kind)] += count; }
    /// The most pieces of one kind.
    int HighestCount() const;
    /// In cents.
    int Total(const StudentMoney& currency) const;

private:
    std::array<int, Kopari::AllCurrency.size()> _counts{};
};

}
