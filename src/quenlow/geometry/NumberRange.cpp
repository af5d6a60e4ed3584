/*
 * Measures, limits and draws from a range by handing its two ends to NumberUtils and Random.
 */
#include "geometry/NumberRange.h"

#include "geometry/NumberUtils.h"

#include <numeric>

namespace Quenlow {

int NumberRange::NumDigits() const {
    // Both ends count because of the minus sign: -100 to 50 takes 4 characters.
    return std::max(NumberUtils::NumDigits(MinValue), NumberUtils::NumDigits(MaxValue));
}

int NumberRange::Check(int value) const {
    return NumberUtils::RangeCheck(value, MinValue, MaxValue);
}

int NumberRange::GetRandomValue() const {
    return Random::Between(MinValue, MaxValue);
}

std::vector<int> NumberRange::GetRandomValues() const {
    // Counted in 64 bits, as the full range of int has more numbers than an int can hold.
    const auto count = std::min<std::int64_t>(std::int64_t(MaxValue) - MinValue + 1, 32768);
    std::vector<int> values(std::max<std::int64_t>(count, 0));
    std::iota(values.begin(), values.end(), MinValue);
    Random::Shuffle(values);
    return values;
}

}
