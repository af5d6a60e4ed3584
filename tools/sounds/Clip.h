#pragma once

#include <filesystem>
#include <vector>

namespace Sounds {

/// A short mono recording in memory, and what makes it ready to be played beside others.
struct Clip {
    int rate = 44100;
    std::vector<float> samples;

    size_t At(double seconds) const { return size_t(seconds * rate + 0.5); }
};

/// Writes the whole file or none.
void WriteFlac(const std::filesystem::path& file, const Clip& clip);

/// Brings the audible part of the clip to the loudness that all clips of its kind share; rare peaks are rounded off.
void SetLoudness(Clip& clip, double loudness);

}
