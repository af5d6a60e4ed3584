/*
 * Brings clips to a common loudness and writes them as 16-bit mono FLAC. The loudness is measured
 * over short frames, and the quiet ones are left out, so that pauses don't make a clip seem softer
 * than it sounds. One gain then applies to the whole clip, and peaks that it lifts too high are
 * bent. Writing changes no samples of the clip, so the loudness has to be set before.
 */
#include "Clip.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>

namespace Sounds {
namespace {

constexpr double Frame = 0.005;
constexpr double HeardBelowLoudest = 0.1; // -20 dB: leaves out pauses and fading ends
constexpr double RoundedAbove = 0.8;

/// The loudness of each 5 ms.
std::vector<double> Envelope(const Clip& clip) {
    // The rate must be at least 100, or the step would round to 0 and the loop would not advance.
    const size_t frame = clip.At(Frame);
    std::vector<double> levels;
    for (size_t from = 0; from < clip.samples.size(); from += frame) {
        const size_t to = std::min(from + frame, clip.samples.size());
        double power = 0;
        for (size_t i = from; i < to; ++i)
            power += clip.samples[i] * clip.samples[i];
        // The last frame may be shorter, so it is divided by its own length.
        levels.push_back(std::sqrt(power / double(to - from)));
    }
    return levels;
}

/// Keeps quiet samples as they are and bends loud ones towards full scale, which they never reach.
float RoundPeak(double sample) {
    const double size = std::abs(sample);
    if (size <= RoundedAbove)
        return float(sample);
    // The curve leaves 0.8 with slope 1, so there is no kink, and nears 0.98: a sample of 1.0
    // becomes about 0.945.
    const double room = 0.98 - RoundedAbove;
    return float(std::copysign(RoundedAbove + room * std::tanh((size - RoundedAbove) / room), sample));
}

}

void WriteFlac(const std::filesystem::path& file, const Clip& clip) {
    std::filesystem::create_directories(file.parent_path());
    const std::filesystem::path unfinished = file.string() + ".part";
    SF_INFO info{};
    info.samplerate = clip.rate;
    info.channels = 1;
    info.format = SF_FORMAT_FLAC | SF_FORMAT_PCM_16;
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> sound(sf_open(unfinished.string().c_str(), SFM_WRITE, &info), sf_close);
    if (!sound)
        throw std::runtime_error(unfinished.string() + " cannot be written");
    const auto count = sf_count_t(clip.samples.size());
    // `release` hands the file over to this `sf_close`, whose result counts as well, and keeps the
    // pointer from closing it again.
    if (sf_writef_float(sound.get(), clip.samples.data(), count) != count || sf_close(sound.release()) != 0)
        throw std::runtime_error(unfinished.string() + " cannot be written whole");
    std::filesystem::rename(unfinished, file);
}

void SetLoudness(Clip& clip, double loudness) {
    const std::vector<double> levels = Envelope(clip);
    const double loudest = levels.empty() ? 0 : *std::max_element(levels.begin(), levels.end());
    double power = 0;
    int count = 0;
    for (const double level : levels) {
        // With `<=` a silent clip has no frame that counts, and the return below avoids a division
        // by zero.
        if (level <= HeardBelowLoudest * loudest)
            continue;
        power += level * level;
        ++count;
    }
    if (count == 0)
        return;
    const double gain = loudness / std::sqrt(power / count);
    for (float& sample : clip.samples)
        sample = RoundPeak(sample * gain);
}

}
