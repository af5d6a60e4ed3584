/*
 * Draws whole numbers and fractions from one shared 64-bit Mersenne Twister.
 */
#include "core/Random.h"

#include <chrono>
#include <random>

namespace Quenlow {

static std::mt19937_64& Source() {
    static std::mt19937_64 source(std::uint64_t(std::chrono::system_clock::now().time_since_epoch().count()));
    return source;
}

void Random::Seed(std::uint64_t seed) {
    Source().seed(seed);
}

int Random::Next(int count) {
    return Between(0, count - 1);
}

int Random::Between(int low, int high) {
    // The distribution must not get a reversed range; Next(0) asks for 0 to -1 and gets 0.
    return high > low ? std::uniform_int_distribution(low, high)(Source()) : low;
}

double Random::NextDouble() {
    // Keeps 53 bits, which a double holds exactly, so the largest result stays just below 1.
    return double(Source()() >> 11) * 0x1p-53;
}

}
