#pragma once

#include <vector>

namespace Quenlow {

/// The whole numbers from a smallest to a largest one, both included.
struct NumberRange {
    int MinValue = 0;
    int MaxValue = 0;

    constexpr NumberRange() = default;
    /// A range that ends before it begins holds only its first number.
    constexpr NumberRange(int min, int max) : MinValue(min), MaxValue(max > min ? max : min) {}
    constexpr explicit NumberRange(int max) : NumberRange(0, max) {}

    /// How many characters the longest number of the range takes when written.
    int NumDigits() const;
    /// The number of the range that is nearest to `value`.
    int Check(int value) const;
    constexpr bool Contains(int value) const { return MinValue <= value && value <= MaxValue; }

    int GetRandomValue() const;
    /// All numbers in random order; of a very large range only the first 32768.
    std::vector<int> GetRandomValues() const;

    friend constexpr bool operator==(const NumberRange&, const NumberRange&) = default;
};

}
