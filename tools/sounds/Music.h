#pragma once

#include "Clip.h"

namespace Sounds {

/// A piece of music as it is written down.
struct Tune {
    std::string path;
    double beatsPerMinute;
    std::string melody; ///< on wooden bars
    std::string bass;   ///< on strings
    /// It is played again and again: what still rings at its end is heard at its beginning.
    bool loops = false;
};

const std::vector<Tune>& Tunes();

/// Plays a tune. A note is its name, a colon and its beats ("C5:1"); notes joined by "+" sound together, "-" is a rest.
Clip Perform(const Tune& tune);

}
