#pragma once

#include <QString>

#include <array>
#include <optional>

namespace Kopari {

/// The coins and notes, from the smallest to the largest. `LoBill` is the dollar bill in the United States and the
/// two-dollar coin in Canada.
enum class CurrencyType { Penny, Nickel, Dime, Quarter, DollarCoin, LoBill, Five, Ten, Twenty };

constexpr std::array AllCurrency{CurrencyType::Penny,   CurrencyType::Nickel,     CurrencyType::Dime,
                                 CurrencyType::Quarter, CurrencyType::DollarCoin, CurrencyType::LoBill,
                                 CurrencyType::Five,    CurrencyType::Ten,        CurrencyType::Twenty};

enum class CountryType { UnitedStates, Canada };

/// The money that a student works with: a country and the pieces that are switched on.
struct StudentMoney {
    CountryType Country = CountryType::UnitedStates;
    std::array<bool, AllCurrency.size()> On{};

    bool IsOn(CurrencyType type) const { return On[size_t(type)]; }
    /// In cents.
    int Value(CurrencyType type) const;
    bool IsCoin(CurrencyType type) const;
    /// How many different coins and notes there are.
    int Coins() const { return Count(true); }
    int Bills() const { return Count(false); }
    /// What one of each piece is worth together.
    int OneOfEach() const;
    /// Whether there is a coin, or a note, of that many cents.
    bool IsValueOn(int cents, bool coin) const;

    /// The largest piece that is switched on and not worth more than the amount.
    std::optional<CurrencyType> LargestWithin(int cents) const;
    /// The next smaller piece; only those that are switched on count, or all.
    std::optional<CurrencyType> Smaller(CurrencyType than, bool onlyOn) const;
    std::optional<CurrencyType> Largest(bool onlyOn) const;
    std::optional<CurrencyType> Smallest(bool onlyOn) const;
    /// One of the pieces that are switched on and not worth more than the amount, by chance.
    std::optional<CurrencyType> AnyWithin(int cents) const;

private:
    int Count(bool coins) const;
};

/// The figures of an amount, as people write them: "0.05".
QString Figures(int cents);

}
