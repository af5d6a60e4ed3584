#include "Clip.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>

namespace Sounds {
namespace {

constexpr double Silence = 0.010;
constexpr double Fade = 0.003;
constexpr double Frame = 0.005;
constexpr double AudibleBelowLoudest = 0.01; // -40 dB
constexpr double SpokenBelowLoudest = 0.1;   // -20 dB: leaves out pauses and fading ends
constexpr double RoundedAbove = 0.8;

using SoundFile = std::unique_ptr<SNDFILE, int (*)(SNDFILE*)>;

SoundFile Open(const std::filesystem::path& file, int mode, SF_INFO& info) {
    return {sf_open(file.string().c_str(), mode, &info), sf_close};
}

/// The loudness of each 5 ms.
std::vector<double> Envelope(const Clip& clip) {
    const size_t frame = clip.At(Frame);
    std::vector<double> levels;
    for (size_t from = 0; from < clip.samples.size(); from += frame) {
        const size_t to = std::min(from + frame, clip.samples.size());
        double power = 0;
        for (size_t i = from; i < to; ++i)
            power += clip.samples[i] * clip.samples[i];
        levels.push_back(std::sqrt(power / double(to - from)));
    }
    return levels;
}

/// High sounds stand out in the result: a breathed "f" counts as speech, the hum of closed lips before a "d" doesn't.
Clip Brightened(Clip clip) {
    for (size_t i = clip.samples.size(); i-- > 1;)
        clip.samples[i] -= 0.95f * clip.samples[i - 1];
    return clip;
}

/// Keeps quiet samples as they are and bends loud ones towards full scale, which they never reach.
float RoundPeak(double sample) {
    const double size = std::abs(sample);
    if (size <= RoundedAbove)
        return float(sample);
    const double room = 0.98 - RoundedAbove;
    return float(std::copysign(RoundedAbove + room * std::tanh((size - RoundedAbove) / room), sample));
}

}

Clip ReadClip(const std::filesystem::path& file) {
    SF_INFO info{};
    const SoundFile sound = Open(file, SFM_READ, info);
    if (!sound || info.channels != 1)
        throw std::runtime_error(file.string() + " is no mono recording");
    Clip clip{info.samplerate, std::vector<float>(size_t(info.frames))};
    sf_readf_float(sound.get(), clip.samples.data(), info.frames);
    return clip;
}

void WriteFlac(const std::filesystem::path& file, const Clip& clip, const std::string& note) {
    std::filesystem::create_directories(file.parent_path());
    const std::filesystem::path unfinished = file.string() + ".part";
    SF_INFO info{};
    info.samplerate = clip.rate;
    info.channels = 1;
    info.format = SF_FORMAT_FLAC | SF_FORMAT_PCM_16;
    SoundFile sound = Open(unfinished, SFM_WRITE, info);
    if (!sound)
        throw std::runtime_error(unfinished.string() + " cannot be written");
    if (!note.empty())
        sf_set_string(sound.get(), SF_STR_COMMENT, note.c_str());
    const auto count = sf_count_t(clip.samples.size());
    if (sf_writef_float(sound.get(), clip.samples.data(), count) != count || sf_close(sound.release()) != 0)
        throw std::runtime_error(unfinished.string() + " cannot be written whole");
    std::filesystem::rename(unfinished, file);
}

std::string ReadNote(const std::filesystem::path& file) {
    SF_INFO info{};
    const SoundFile sound = Open(file, SFM_READ, info);
    const char* note = sound ? sf_get_string(sound.get(), SF_STR_COMMENT) : nullptr;
    return note ? note : "";
}

void TrimEnds(Clip& clip) {
    const std::vector<double> levels = Envelope(Brightened(clip));
    if (levels.empty())
        return;
    const double audible = AudibleBelowLoudest * *std::max_element(levels.begin(), levels.end());
    const auto isAudible = [audible](double level) { return level > audible; };
    const auto first = std::find_if(levels.begin(), levels.end(), isAudible);
    const auto last = std::find_if(levels.rbegin(), levels.rend(), isAudible);
    const size_t frame = clip.At(Frame);
    const size_t begin = size_t(first - levels.begin()) * frame;
    const size_t end = std::min(size_t(levels.rend() - last) * frame, clip.samples.size());

    const size_t silence = clip.At(Silence);
    std::vector<float> trimmed(silence + (end - begin) + silence);
    const size_t fade = clip.At(Fade);
    for (size_t i = begin; i < end; ++i) {
        const double fromEdge = double(std::min(i - begin, end - 1 - i)) / double(fade);
        trimmed[silence + i - begin] = clip.samples[i] * float(std::min(fromEdge, 1.0));
    }
    clip.samples = std::move(trimmed);
}

void SetLoudness(Clip& clip, double loudness) {
    const std::vector<double> levels = Envelope(clip);
    const double loudest = levels.empty() ? 0 : *std::max_element(levels.begin(), levels.end());
    double power = 0;
    int count = 0;
    for (const double level : levels) {
        if (level <= SpokenBelowLoudest * loudest)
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
