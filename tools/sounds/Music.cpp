/*
 * Turns tunes written as text into sound. Perform reads both parts of a tune twice: first only to
 * add up the beats and size the tape, then to strike or pluck each note at its time. Both readings
 * go through ReadPart, so the measured length and the played notes follow the same rules.
 */
#include "Music.h"

#include "Instruments.h"

#include <algorithm>
#include <sstream>

namespace Sounds {
namespace {

using Instrument = void (*)(Clip& tape, double at, double pitch, double loudness);

/// Hands each note of a part to `play`, with the beat it begins on, and returns the beat on which the part ends.
double ReadPart(const std::string& part, const std::function<void(const std::string& note, double beat)>& play) {
    double beat = 0;
    std::istringstream chords(part);
    for (std::string chord; chords >> chord;) {
        const size_t colon = chord.find(':');
        std::istringstream notes(chord.substr(0, colon));
        for (std::string note; std::getline(notes, note, '+');)
            if (note != "-")
                play(note, beat);
        // The chord's notes share one start, and the beat moves on once for all of them, also
        // after a rest. Without a colon, npos + 1 wraps to 0, so stod gets the whole chord and
        // throws on a note name.
        beat += std::stod(chord.substr(colon + 1));
    }
    return beat;
}

void PlayPart(Clip& tape, const std::string& part, double beatSeconds, Instrument instrument, double loudness) {
    ReadPart(part, [&](const std::string& note, double beat) {
        instrument(tape, beat * beatSeconds, Pitch(note), loudness);
    });
}

}

const std::vector<Tune>& Tunes() {
    // Adjacent literals join without a gap: a line that goes on must end in a space, or its last
    // chord and the next would be read as one.
    static const std::vector<Tune> tunes{
        {"TzSounds/Music/Intro", 132,
         "C5:.5 E5:.5 G5:.5 E5:.5  C5+A5:.5 G5:.5 E5:1  F5:.5 A5:.5 G5:.5 F5:.5  D5:.5 E5:.5 F5:.5 D5:.5 "
         "C5+E5:.5 G4:.5 E4+G4+C5:2",
         "C3:1 G3:1  A2:1 E3:1  F2:1 C3:1  G2:1 B2:1  C3:1 C2+G2:2"},
        {"LuSounds/Music/introB", 108,
         "D5:.5 G5:.5 B5:1  A5:.5 G5:.5 E5:1  D5:.5 E5:.5 G5:.5 A5:.5  B5:1 A5:1 "
         "D5:.5 G5:.5 B5:1  C6:.5 B5:.5 A5:1  G5:.5 A5:.5 B5:.5 A5:.5  G5:2 "
         "E5:.5 G5:.5 C6:1  B5:.5 A5:.5 G5:1  A5:.5 B5:.5 A5:.5 F#5:.5  D5:1 F#5:1 "
         "G5:.5 B5:.5 A5:1  G5:.5 E5:.5 D5:1  E5:.5 G5:.5 F#5:.5 A5:.5  G5:2",
         "G3:1 D3:1  C3:1 G3:1  G3:1 E3:1  D3:1 F#3:1  G3:1 D3:1  A2:1 E3:1  D3:1 D3:1  G2:1 D3:1 "
         "C3:1 G3:1  C3:1 E3:1  D3:1 A3:1  D3:1 A2:1  G3:1 D3:1  C3:1 G3:1  A2:1 D3:1  G2:1 G3:1",
         true},
        {"LuSounds/Music/prizewinner", 126,
         "G4:.5 C5:.5 E5:.5 G5:1.5 E5:.5 G5+C6:1.5  A5:.5 F5:.5 A5:.5 C6:1.5 B5:.5 G5+B5:1.5 "
         "G5:.5 C6:.5 G5:.5 E5:1.5 F5:.5 A5:1.5  G5:.5 B5:.5 D6:.5 C6:1.5 G5:.5 E5+G5+C6:3",
         "C3:1 G3:1 C3:1 E3:1 G3:1  F3:1 C3:1 F3:1 G3:1 D3:1  C3:1 G3:1 A2:1 F3:1 C3:1  G2:1 G3:1 C3:1 G2:1 "
         "C2+C3:2"},
        {"VlSounds/Music/Intro", 120,
         "G4:.5 C5:.5 E5:.5 G5:.5  F5:.5 E5:.5 D5:1  E5:.5 G5:.5 C6:.5 G5:.5  A5:.5 F5:.5 D5:1 "
         "G5:.5 E5:.5 D5:.5 B4:.5  C5+E5+G5:2",
         "C3:1 E3:1  F3:1 G3:1  C3:1 E3:1  F3:1 G2:1  G3:1 G2:1  C2+C3:2"},
        // Follows the logo: it appears, its hand reaches out, both swing up, and the name grows.
        {"Embedded/quenlowLogo", 60, "G3+D4:1  E4:.5  G4:.25 A4:.25 C5:.25 D5:.25  G4+C5+E5:1",
         "C3:1  A2:.5  F2:.5 G2:.5  C2+C3:1"},
    };
    return tunes;
}

Clip Perform(const Tune& tune) {
    const double beatSeconds = 60 / tune.beatsPerMinute;
    const auto ignore = [](const std::string&, double) {};
    // The longer part sets the length: 11 beats at 132 a minute last 5 seconds.
    const double seconds = beatSeconds * std::max(ReadPart(tune.melody, ignore), ReadPart(tune.bass, ignore));
    // A looping tune gets a second length of tape to catch notes that ring past its end.
    Clip tape = Tape(tune.loops ? 2 * seconds : seconds);
    PlayPart(tape, tune.melody, beatSeconds, StrikeBar, 1);
    PlayPart(tape, tune.bass, beatSeconds, PluckString, 0.6);
    const size_t end = tape.At(seconds);
    // Adds that overhang to the beginning, so it must run before the tape is cut to one length.
    for (size_t i = end; i < tape.samples.size(); ++i)
        tape.samples[i - end] += tape.samples[i];
    tape.samples.resize(end);
    return tape;
}

}
