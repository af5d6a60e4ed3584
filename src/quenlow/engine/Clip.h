#pragma once

#include "core/Ref.h"

#include <QByteArray>
#include <QString>

#include <cstdint>
#include <vector>

namespace Quenlow::Engine {

/// A sound that is ready to be played: its samples, decoded.
class Clip : public Object {
public:
    /// Decodes the content of a sound file (FLAC, WAV, Ogg, MP3 ...). What can't be read is logged under `name` and
    /// gives none.
    static Ref<Clip> Decode(const QByteArray& content, const QString& name);
    /// Reads a whole sound file from disk.
    static Ref<Clip> Load(const QString& path);

    /// The samples of one moment, one for each channel, stand together.
    void Init(std::vector<std::int16_t> samples, int channels, int rate);

    /// In seconds.
    double Length() const { return double(_samples.size()) / _channels / _rate; }
    /// 1 or 2.
    int Channels() const { return _channels; }
    /// Samples of one channel per second.
    int Rate() const { return _rate; }
    const std::vector<std::int16_t>& Samples() const { return _samples; }
    /// Replaces samples from `first` on, as a recording does while it runs; what lies past the end is dropped.
    void Write(size_t first, const std::vector<std::int16_t>& samples);

private:
    std::vector<std::int16_t> _samples;
    int _channels = 1;
    int _rate = 44100;
};

}
