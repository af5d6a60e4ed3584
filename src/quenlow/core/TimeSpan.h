#pragma once

#include <chrono>
#include <cstdint>

namespace Quenlow {

/// A length of time, or a moment on the window's clock, in steps of 100 nanoseconds.
using TimeSpan = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;

constexpr double ToSeconds(TimeSpan time) {
    return double(time.count()) / 10'000'000;
}

constexpr TimeSpan FromSeconds(double seconds) {
    return TimeSpan(std::int64_t(seconds * 10'000'000));
}

constexpr TimeSpan FromMilliseconds(double milliseconds) {
    return TimeSpan(std::int64_t(milliseconds * 10'000));
}

}
