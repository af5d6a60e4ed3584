/*
 * Draws sales by chance and judges whether they can be laid out. Draw picks an amount due, lets
 * Pay act the customer, and keeps the first sale whose change and payment both pass IsHandful.
 * IsHandful in turn rests on PiecesFor, which splits an amount from the largest piece down. The
 * amounts are whole cents throughout.
 */
#include "tezzaro/Problem.h"

#include "core/Random.h"
#include "suite/KopView.h"

#include <algorithm>
#include <array>

namespace Tezzaro {

using Kopari::CurrencyType;
using Kopari::StudentMoney;
using Quenlow::Random;

namespace {

bool OneInTwo() {
    return Random::Between(0, 1) == 1;
}

bool TwoInThree() {
    return Random::Between(0, 2) > 0;
}

/// Some customers add coins to have fewer of them back: for $3.60 they begin with 75 cents.
int EvenChange(int due) {
    struct Habit {
        int upTo;
        std::vector<int> coins;
    };
    static const std::vector<Habit> habits{{4, {5, 10, 100}}, {9, {10, 100}}, {24, {100}}, {25, {}},
                                           {49, {50}},        {50, {}},       {74, {75}},  {99, {}}};
    if (!OneInTwo())
        return 0;
    // The first row whose upTo reaches the cents is taken; the last, 99, catches what is left, so
    // a row is found for any due above zero. For 1003 the cents are 3 and the coins 5, 10 and 100
    // are tossed for in turn, while 80 meets an empty list and adds nothing.
    const auto habit = std::ranges::find_if(habits, [&](const Habit& other) { return due % 100 <= other.upTo; });
    const auto coins = std::ranges::find_if(habit->coins, [](int) { return OneInTwo(); });
    return coins == habit->coins.end() ? 0 : *coins;
}

/// The next note of a customer who still lacks so much.
int NextNote(int lacking) {
    if (lacking >= 1000)
        return 2000;
    // A toss that fails falls through to the next larger note. Lacking 50, the customer gives 100
    // in 2 of 3 cases, 500 in 2 of 9, 1000 in 2 of 27 and 2000 in 1 of 27.
    if (lacking < 100 && TwoInThree())
        return 100;
    if (lacking < 500 && TwoInThree())
        return 500;
    return TwoInThree() ? 1000 : 2000;
}

int Pay(int due) {
    // For 360 with 75 cents put down first, 285 is lacking; a 500 note then makes 575, and the
    // change is 215.
    int paid = EvenChange(due);
    while (paid < due)
        paid += NextNote(due - paid);
    return paid;
}

}

std::optional<Problem> Problem::Draw(const StudentMoney& currency) {
    constexpr int MostDraws = 200000, SmallSum = 50, LargeSum = 3000, UsualMost = 2200;
    const int sum = currency.OneOfEach();
    if (currency.Largest(true) == currency.Smallest(true))
        return {};
    const int least = sum < SmallSum ? sum / 2 : SmallSum;
    // When OneOfEach gives 41, due lies from 20 to 123. When it gives 4000, due lies from 50 to
    // 2200 in two of three draws, else up to 12000.
    const int most = sum > LargeSum && TwoInThree() ? UsualMost : 3 * sum;
    for (int i = 0; i < MostDraws; ++i) {
        const int due = Random::Between(least, most);
        const Problem problem{due, Pay(due)};
        // An exact payment is drawn again too, as change of 0 has no pieces and so is no handful.
        if (IsHandful(currency, problem.Change()) && IsHandful(currency, problem.Tendered))
            return problem;
    }
    return {};
}

std::vector<CurrencyType> PiecesFor(const StudentMoney& currency, int cents) {
    std::vector<CurrencyType> pieces;
    while (cents > 0) {
        const std::optional<CurrencyType> piece = currency.LargestWithin(cents);
        // The pieces found so far are dropped, so a caller never gets part of an amount. Zero or
        // less gives an empty list as well.
        if (!piece)
            return {};
        pieces.push_back(*piece);
        cents -= currency.Value(*piece);
    }
    return pieces;
}

bool IsHandful(const StudentMoney& currency, int cents) {
    constexpr int MostOfAKind = 4, MostCoins = 5, MostNotes = 5;
    const std::vector<CurrencyType> pieces = PiecesFor(currency, cents);
    // Relies on the order of CurrencyType: what stands from LoBill on counts as a note, the rest
    // as coins.
    const auto notes = std::ranges::count_if(pieces, [](CurrencyType type) { return type >= CurrencyType::LoBill; });
    return !pieces.empty() && notes <= MostNotes && std::ssize(pieces) - notes <= MostCoins &&
           std::ranges::all_of(Kopari::AllCurrency,
                               [&](CurrencyType type) { return std::ranges::count(pieces, type) <= MostOfAKind; });
}

int DenomMaxChange(const StudentMoney& currency, CurrencyType type) {
    // Indexed by the value of CurrencyType, so the numbers must stay in the order of that enum.
    static constexpr std::array most{4, 1, 2, 3, 4, 4, 1, 1, 0};
    const bool isTwoDollars = type == CurrencyType::LoBill && currency.Country == Kopari::CountryType::Canada;
    return isTwoDollars ? 2 : most[size_t(type)];
}

QString DescribeAnswer(int owed, int given) {
    const QString text = Kopari::KopView::AmountToString(owed);
    if (given == owed)
        return text;
    return text + (given < owed ? " underpaid by " : " overpaid by ") +
           Kopari::KopView::AmountToString(std::abs(given - owed));
}

}
