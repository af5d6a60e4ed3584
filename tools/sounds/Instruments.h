#pragma once

#include "Clip.h"

#include <functional>
#include <string>

namespace Sounds {

/// Empty tape to play on.
Clip Tape(double seconds);

/// How often a second the note swings: "A4" is 440; "#" after the letter raises it by half a tone.
double Pitch(const std::string& note);

/// A wooden bar struck with a soft mallet.
void StrikeBar(Clip& tape, double at, double pitch, double loudness);

/// A plucked string, warm and low.
void PluckString(Clip& tape, double at, double pitch, double loudness);

/// A small metal bell.
void RingBell(Clip& tape, double at, double pitch, double loudness);

/// A short dull blow; the higher the pitch, the smaller the thing that is hit.
void Knock(Clip& tape, double at, double pitch, double loudness);

/// A pure tone that slides from one pitch to another and swells and fades once.
void Glide(Clip& tape, double at, double seconds, double from, double to, double loudness);

/// Breath, paper, rubbing: noise around a pitch that may change, swelling and fading once.
void Rustle(Clip& tape, double at, double seconds, double from, double to, double loudness);

}
