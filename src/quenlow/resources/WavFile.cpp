/*
 * Writes a RIFF header of 44 bytes and then the samples, all little-endian, which QDataStream is
 * not by default.
 */
#include "resources/WavFile.h"

#include <QDataStream>
#include <QIODevice>

#include <algorithm>

namespace Quenlow {

QByteArray WavFile::Encode(std::span<const std::int16_t> samples, int channels, int rate) {
    constexpr quint32 HeaderSize = 36, FormatSize = 16;
    constexpr quint16 Pcm = 1, SampleBytes = 2;
    // The span counts the samples of all channels together: 100 of them make 200 bytes, and 236 in
    // the RIFF size.
    const quint32 dataSize = quint32(samples.size()) * SampleBytes;

    QByteArray file;
    QDataStream out(&file, QIODevice::WriteOnly);
    out.setByteOrder(QDataStream::LittleEndian);
    out.writeRawData("RIFF", 4);
    out << HeaderSize + dataSize;
    out.writeRawData("WAVEfmt ", 8);
    out << FormatSize << Pcm << quint16(channels) << quint32(rate) << quint32(rate * channels * SampleBytes)
        << quint16(channels * SampleBytes) << quint16(SampleBytes * 8);
    out.writeRawData("data", 4);
    out << dataSize;
    // The lowest value, -32768, is raised by one so that the range is the same on both sides of
    // zero.
    for (const std::int16_t sample : samples)
        out << std::max<qint16>(sample, -32767);
    return file;
}

}
