/*
 * Answers questions about the coins and notes that a student has switched on. Much rests on the
 * order of CurrencyType and AllCurrency: it is the index for values and switches, separates coins
 * from notes, and makes the first hit from either end the smallest or largest piece. Searches that
 * find nothing give an empty optional.
 */
#include "suite/StudentMoney.h"

#include "core/Random.h"

#include <algorithm>
#include <ranges>
#include <vector>

namespace Kopari {

int StudentMoney::Value(CurrencyType type) const {
    // In the order of CurrencyType, so a new piece needs its value at the same place. 100 stands
    // twice, for the dollar coin and the dollar bill.
    static constexpr std::array values{1, 5, 10, 25, 100, 100, 500, 1000, 2000};
    if (type == CurrencyType::LoBill && Country == CountryType::Canada)
        return 200;
    return values[size_t(type)];
}

bool StudentMoney::IsCoin(CurrencyType type) const {
    return type < CurrencyType::LoBill || (type == CurrencyType::LoBill && Country == CountryType::Canada);
}

int StudentMoney::Count(bool coins) const {
    return int(std::count_if(AllCurrency.begin(), AllCurrency.end(),
                             [&](CurrencyType type) { return IsOn(type) && IsCoin(type) == coins; }));
}

int StudentMoney::OneOfEach() const {
    int cents = 0;
    // With everything switched on this comes to 3741 cents in the United States and 3841 in
    // Canada, where LoBill counts 200.
    for (const CurrencyType type : AllCurrency)
        cents += IsOn(type) ? Value(type) : 0;
    return cents;
}

bool StudentMoney::IsValueOn(int cents, bool coin) const {
    return std::any_of(AllCurrency.begin(), AllCurrency.end(),
                       [&](CurrencyType type) { return IsOn(type) && IsCoin(type) == coin && Value(type) == cents; });
}

namespace {

template <class Pieces, class Fits>
std::optional<CurrencyType> FirstOf(const Pieces& pieces, Fits fits) {
    const auto found = std::ranges::find_if(pieces, fits);
    return found == std::ranges::end(pieces) ? std::nullopt : std::optional(*found);
}

const auto FromLargest = AllCurrency | std::views::reverse;

}

std::optional<CurrencyType> StudentMoney::LargestWithin(int cents) const {
    // For 100 cents in the United States, LoBill wins over DollarCoin when both are on, as the
    // search starts at the top.
    return FirstOf(FromLargest, [&](CurrencyType type) { return IsOn(type) && Value(type) <= cents; });
}

std::optional<CurrencyType> StudentMoney::Smaller(CurrencyType than, bool onlyOn) const {
    // Compares places in the enum, not values: below LoBill comes DollarCoin, even where both are
    // worth 100.
    return FirstOf(FromLargest, [&](CurrencyType type) { return type < than && (IsOn(type) || !onlyOn); });
}

std::optional<CurrencyType> StudentMoney::Largest(bool onlyOn) const {
    return FirstOf(FromLargest, [&](CurrencyType type) { return IsOn(type) || !onlyOn; });
}

std::optional<CurrencyType> StudentMoney::Smallest(bool onlyOn) const {
    return FirstOf(AllCurrency, [&](CurrencyType type) { return IsOn(type) || !onlyOn; });
}

std::optional<CurrencyType> StudentMoney::AnyWithin(int cents) const {
    std::vector<CurrencyType> pieces;
    for (const CurrencyType type : AllCurrency)
        if (IsOn(type) && Value(type) <= cents)
            pieces.push_back(type);
    if (pieces.empty())
        return {};
    return pieces[size_t(Quenlow::Random::Next(int(pieces.size())))];
}

QString Figures(int cents) {
    // The cents are padded to two digits: 1205 gives "12.05", not "12.5".
    return QStringLiteral("%1.%2").arg(cents / 100).arg(cents % 100, 2, 10, QLatin1Char('0'));
}

}
