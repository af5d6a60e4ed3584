/*
 * Turns sound files into 16-bit samples with one or two channels, using libsndfile. A file is read
 * into memory whole, and the decoder then reads those bytes through callbacks, block by block, as
 * floats that are rounded to whole numbers. Whatever yields no samples is logged and gives null,
 * so a decoded clip is never empty.
 */
#include "engine/Clip.h"

#include "engine/Log.h"

#include <QFile>
#include <QIODevice>

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <iterator>
#include <memory>

namespace Quenlow::Engine {

namespace {

/// A sound file in memory, as the decoder reads it.
struct Tape {
    // Only a reference: the content must outlive the tape and the decoder that reads from it.
    const QByteArray& bytes;
    sf_count_t at = 0;

    static Tape& Of(void* data) { return *static_cast<Tape*>(data); }
    static sf_count_t Size(void* data) { return Of(data).bytes.size(); }
    static sf_count_t Tell(void* data) { return Of(data).at; }
    // Keeps `at` between 0 and the size, which Read relies on. In 100 bytes, -10 from the end
    // leads to 90 and +10 stays at 100.
    static sf_count_t Seek(sf_count_t offset, int whence, void* data) {
        const sf_count_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? Tell(data) : Size(data);
        return Of(data).at = std::clamp<sf_count_t>(from + offset, 0, Size(data));
    }
    static sf_count_t Read(void* to, sf_count_t count, void* data) {
        Tape& tape = Of(data);
        // Near the end fewer bytes are given than asked for, and at the end 0.
        count = std::clamp<sf_count_t>(count, 0, Size(data) - tape.at);
        std::memcpy(to, tape.bytes.constData() + tape.at, size_t(count));
        tape.at += count;
        return count;
    }
    static sf_count_t Write(const void*, sf_count_t, void*) { return 0; }
};

// Full scale is lopsided: -1 becomes -32768, but 1 would become 32768, which doesn't fit and is
// held at 32767. 0.5 becomes 16384.
std::int16_t ToSample(float value) {
    return std::int16_t(std::lrint(std::clamp(value * 32768, -32768.f, 32767.f)));
}

/// All samples, as loud as they were recorded; of more than two channels the first two.
std::vector<std::int16_t> ReadAll(SNDFILE* file, const SF_INFO& info) {
    // Counted in frames, one sample for each channel, so the buffer needs this many times the
    // channels.
    constexpr sf_count_t Block = 1 << 16;
    const int kept = std::min(info.channels, 2);
    std::vector<std::int16_t> samples;
    // Read as whole numbers, a compressed recording would come out silent or blown up to full scale.
    std::vector<float> block(size_t(Block * info.channels));
    // A negative count ends the loop like the end of the file.
    while (const sf_count_t count = std::max<sf_count_t>(0, sf_readf_float(file, block.data(), Block))) {
        // The stated length isn't trusted: a broken file may name any.
        for (sf_count_t frame = 0; frame < count; ++frame) {
            // With 6 channels, frame 2 begins at 12, and samples 12 and 13 are kept.
            const auto first = block.begin() + frame * info.channels;
            std::transform(first, first + kept, std::back_inserter(samples), ToSample);
        }
    }
    samples.shrink_to_fit();
    return samples;
}

}

Ref<Clip> Clip::Decode(const QByteArray& content, const QString& name) {
    Tape tape{content};
    SF_VIRTUAL_IO reader{Tape::Size, Tape::Seek, Tape::Read, Tape::Write, Tape::Tell};
    SF_INFO info{};
    const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file(sf_open_virtual(&reader, SFM_READ, &info, &tape), sf_close);
    std::vector<std::int16_t> samples;
    if (file)
        samples = ReadAll(file.get(), info);
    // When opening failed, `file` is null, and sf_strerror then tells why the last opening failed.
    if (samples.empty()) {
        Log::Write(LogKind::Error, QStringLiteral("Clip.Decode no sound in %1: %2").arg(name, sf_strerror(file.get())));
        return nullptr;
    }
    return Make<Clip>(std::move(samples), std::min(info.channels, 2), info.samplerate);
}

Ref<Clip> Clip::Load(const QString& path) {
    QFile file(path);
    if (file.open(QIODevice::ReadOnly))
        return Decode(file.readAll(), path);
    Log::Write(LogKind::Error, QStringLiteral("Clip.Load %1: %2").arg(path, file.errorString()));
    return nullptr;
}

void Clip::Init(std::vector<std::int16_t> samples, int channels, int rate) {
    _samples = std::move(samples);
    _channels = channels;
    _rate = rate;
}

void Clip::Write(size_t first, const std::vector<std::int16_t>& samples) {
    // The check comes first because the subtraction is unsigned and would wrap. With 10 samples
    // stored, 5 new ones from 8 on replace only the last 2.
    if (first < _samples.size())
        std::copy_n(samples.begin(), std::min(samples.size(), _samples.size() - first), _samples.begin() + first);
}

}
