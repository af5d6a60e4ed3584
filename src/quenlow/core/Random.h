#pragma once

#include <cstdint>
#include <utility>
#include <vector>

namespace Quenlow {

/// Chance, from one source for the whole program: problems, praise, prizes and blinking eyes all draw from it.
/// It starts from the clock, so that every run differs; only the main thread may draw.
class Random {
public:
    /// Repeats the same draws from here on.
    static void Seed(std::uint64_t seed);

    /// A whole number from 0 up to, but without, `count`; 0 when there is nothing to choose from.
    static int Next(int count);
    /// A whole number from `low` to `high`, both included.
    static int Between(int low, int high);
    /// A fraction from 0 up to, but without, 1.
    static double NextDouble();

    template <class T>
    static void Shuffle(std::vector<T>& values) {
        for (int left = int(values.size()); left > 1; --left)
            std::swap(values[left - 1], values[Next(left)]);
    }
};

}
