#pragma once

#include "suite/StudentMoney.h"

#include <QString>

#include <optional>
#include <vector>

namespace Tezzaro {

/// A sale, in cents: what the customer owes, and what the customer pays with.
struct Problem {
    int Due = 0;
    int Tendered = 0;
    int Change() const { return Tendered - Due; }

    /// A sale by chance, in which the payment and the change are a handful each of the pieces that are switched on.
    /// None when these pieces allow no such sale.
    static std::optional<Problem> Draw(const Kopari::StudentMoney& currency);
};

/// The fewest pieces for an amount, from the largest; none when those that are switched on can't make it up.
std::vector<Kopari::CurrencyType> PiecesFor(const Kopari::StudentMoney& currency, int cents);
/// Whether an amount can be laid out so that a student still sees what is there: no more than 4 of a kind, 5 coins and
/// 5 notes. The dollar piece counts as a note in both countries.
bool IsHandful(const Kopari::StudentMoney& currency, int cents);

/// How many of a piece change ever needs, when all pieces are switched on.
int DenomMaxChange(const Kopari::StudentMoney& currency, Kopari::CurrencyType type);

/// How the student's results tell of the change that was given.
QString DescribeAnswer(int owed, int given);

}
