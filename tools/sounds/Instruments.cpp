/*
 * Builds sounds by adding waves onto a tape of fixed length, so that instruments played at the
 * same time mix. The instruments describe their sound as a function of the time since the start,
 * and `Play` turns it into samples. Bars, strings and bells share `Strike` and differ in their
 * overtones; a knock is a falling tone with a short burst of noise. Nothing here limits the sum,
 * which may go beyond full scale.
 */
#include "Instruments.h"

#include <cmath>
#include <numbers>
#include <random>
#include <span>
#include <stdexcept>

namespace Sounds {
namespace {

constexpr double Turn = 2 * std::numbers::pi;
constexpr double Attack = 0.002;

/// One of the tones that a struck thing sounds with at the same time.
struct Overtone {
    // `ratio` multiplies the pitch; `ring` is the time in seconds in which a tone of 440 Hz falls
    // to 1/e, about 37 percent.
    double ratio, loudness, ring;
};

/// Adds what `wave` gives for each moment since `at`; what would play past the end of the tape is left out.
void Play(Clip& tape, double at, double seconds, const std::function<double(double)>& wave) {
    const size_t from = tape.At(at), to = std::min(tape.At(at + seconds), tape.samples.size());
    for (size_t i = from; i < to; ++i)
        tape.samples[i] += float(wave(double(i - from) / tape.rate));
}

/// High notes ring shorter than low ones, as on real instruments.
void Strike(Clip& tape, double at, double pitch, double loudness, std::span<const Overtone> overtones) {
    // 1 at 440 Hz, about 0.71 at 880 Hz.
    const double shorter = std::sqrt(440 / pitch);
    for (const Overtone& tone : overtones) {
        const double ring = tone.ring * shorter;
        // After 7 rings less than a thousandth is left, so the end makes no click.
        Play(tape, at, 7 * ring, [=](double t) {
            return loudness * tone.loudness * std::min(t / Attack, 1.0) * std::exp(-t / ring) *
                   std::sin(Turn * pitch * tone.ratio * t);
        });
    }
}

// Takes 0 to 1 and is 0 at both ends. The root moves the peak forward to a quarter of the time.
double SwellAndFade(double progress) {
    return std::pow(std::sin(std::numbers::pi * std::sqrt(progress)), 2);
}

}

Clip Tape(double seconds) {
    Clip tape;
    tape.samples.resize(tape.At(seconds));
    return tape;
}

double Pitch(const std::string& note) {
    // A letter's place is its distance from C in semitones: E is at 4, A at 9. The spaces stand
    // for the black keys, so a space as a note has to be refused below.
    const std::string letters = "C D EF G A B";
    const size_t letter = note.empty() ? std::string::npos : letters.find(note.front());
    if (letter == std::string::npos || note.front() == ' ')
        throw std::runtime_error("\"" + note + "\" is no note");
    const bool sharp = note.size() > 1 && note[1] == '#';
    const int octave = std::stoi(note.substr(sharp ? 2 : 1));
    // A4 gives 440. C5 gives (0 - 9) / 12 + 1 = 0.25 octaves above it, about 523 Hz.
    return 440 * std::exp2((int(letter) + sharp - 9) / 12.0 + octave - 4);
}

void StrikeBar(Clip& tape, double at, double pitch, double loudness) {
    static constexpr Overtone Wood[] = {{1, 1, 0.28}, {3.95, 0.18, 0.06}, {9.6, 0.04, 0.02}};
    Strike(tape, at, pitch, loudness, Wood);
}

void PluckString(Clip& tape, double at, double pitch, double loudness) {
    static constexpr Overtone String[] = {
        {1, 1, 0.35}, {2, 0.45, 0.25}, {3, 0.22, 0.16}, {4, 0.1, 0.1}, {5, 0.05, 0.07}};
    Strike(tape, at, pitch, loudness, String);
}

void RingBell(Clip& tape, double at, double pitch, double loudness) {
    // The tone at 1.006 lies so close to the first that the two beat, about five times a second at
    // 880 Hz.
    static constexpr Overtone Metal[] = {{1, 1, 0.45}, {1.006, 0.5, 0.45}, {2.76, 0.3, 0.2}, {5.4, 0.08, 0.08}};
    Strike(tape, at, pitch, loudness, Metal);
}

void Knock(Clip& tape, double at, double pitch, double loudness) {
    const double ring = 6 / pitch;
    Play(tape, at, 7 * ring, [=](double t) {
        // Counts turns, not pitch: the tone starts at 1.3 times `pitch` and soon settles at it.
        const double falling = pitch * (t + 0.3 * ring * (1 - std::exp(-t / ring)));
        return loudness * std::min(t / 0.0007, 1.0) * std::exp(-t / ring) * std::sin(Turn * falling);
    });
    Rustle(tape, at, 0.006, 4 * pitch, 4 * pitch, 0.3 * loudness);
}

void Glide(Clip& tape, double at, double seconds, double from, double to, double loudness) {
    // Sums the turns sample by sample, which keeps the wave unbroken while the pitch moves. This
    // relies on `Play` asking for the moments in order, once each.
    double swings = 0;
    Play(tape, at, seconds, [=, &tape](double t) mutable {
        const double progress = t / seconds;
        swings += from * std::pow(to / from, progress) / tape.rate;
        return loudness * SwellAndFade(progress) * std::sin(Turn * swings);
    });
}

void Rustle(Clip& tape, double at, double seconds, double from, double to, double loudness) {
    // Seeded by the start time, so a repeated call gives the same noise; 0.5 seconds gives the
    // seed 501.
    std::minstd_rand random(unsigned(1 + at * 1000));
    double low = 0, band = 0, soft = 0;
    Play(tape, at, seconds, [=, &tape](double t) mutable {
        const double progress = t / seconds;
        const double noise = 2.0 * double(random()) / double(std::minstd_rand::max()) - 1;
        const double speed = 2 * std::sin(std::numbers::pi * from * std::pow(to / from, progress) / tape.rate);
        // These two steps form a filter that lets through noise around a moving pitch; `soft` then
        // takes off more of the highs. The values carry over from sample to sample.
        low += speed * band;
        band += speed * (noise - low - band);
        soft += speed * (band - soft);
        return loudness * SwellAndFade(progress) * soft;
    });
}

}
