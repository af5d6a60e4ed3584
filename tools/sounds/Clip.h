#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace Sounds {

/// A short mono recording in memory, and what makes it ready to be played beside others.
struct Clip {
    int rate = 44100;
    std::vector<float> samples;

    double Seconds() const { return double(samples.size()) / rate; }
    size_t At(double seconds) const { return size_t(seconds * rate + 0.5); }
};

Clip ReadClip(const std::filesystem::path& file);

/// Writes the whole file or none; the note travels in it and can be read back.
void WriteFlac(const std::filesystem::path& file, const Clip& clip, const std::string& note = {});

/// The note of a clip, empty when the clip is missing.
std::string ReadNote(const std::filesystem::path& file);

/// Leaves 10 ms of silence at both ends and fades the sound in and out beside it, so that joined clips never click.
void TrimEnds(Clip& clip);

/// Brings the audible part of the clip to the loudness that all clips of its kind share; rare peaks are rounded off.
void SetLoudness(Clip& clip, double loudness);

}
