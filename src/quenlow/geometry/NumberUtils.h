#pragma once

#include "core/Random.h"

#include <QString>

#include <algorithm>
#include <limits>
#include <numbers>
#include <type_traits>

namespace Quenlow {

/// Small arithmetic that many screens share.
class NumberUtils {
public:
    /// The number within its limits; where the limits contradict each other, the lower one wins.
    template <class Number, class Min, class Max>
    static constexpr auto RangeCheck(Number number, Min min, Max max) {
        using Common = std::common_type_t<Number, Min, Max>;
        return std::max(Common(min), std::min(Common(number), Common(max)));
    }

    /// The whole part of a number. What is too large becomes the largest or smallest integer, what is no number 0.
    static constexpr int Truncate(double number) {
        if (number != number)
            return 0;
        return int(RangeCheck(number, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
    }

    /// Whether two lengths are the same once both are cut to whole steps, with so many steps to the unit.
    static constexpr bool Same(double a, double b, int steps) { return Truncate(a * steps) == Truncate(b * steps); }

    /// How many characters the number takes when written, the minus sign included.
    static int NumDigits(int value) { return int(QString::number(value).size()); }

    /// The remainder that stays within 0 and `mod` for negative numbers too, as one needs to go round in a list.
    static constexpr int ActualModulo(int x, int mod) {
        const int remainder = x % mod;
        return remainder < 0 ? remainder + mod : remainder;
    }

    static constexpr double DegreesToRadians(double degrees) { return degrees * std::numbers::pi / 180; }

    static bool CoinFlip() { return Random::Next(2) == 1; }
};

}
