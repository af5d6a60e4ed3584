#pragma once

#include <QByteArray>

#include <cstdint>
#include <span>

namespace Quenlow {

/// The plainest kind of sound file, which every program plays.
class WavFile {
public:
    /// The content of a file with these samples, 16 bits each.
    static QByteArray Encode(std::span<const std::int16_t> samples, int channels, int rate);
};

}
