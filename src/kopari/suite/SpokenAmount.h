#pragma once

#include "resources/SpeechResource.h"

#include <optional>
#include <vector>

namespace Quenlow {
class Sound;
class View;
}

namespace Kopari {

using Quenlow::Ref;
using Quenlow::SpeechResource;

/// Amounts of money as speech.
class SpokenAmount {
public:
    /// No display shows more, and no recorded number goes further: every sum in the program stays within it.
    static constexpr int MostCents = 9999;

    /// A number up to 109, in one recording.
    static Ref<SpeechResource> Number(int number);
    /// What says an amount of cents: a single recording, "3 dollars and 10 cents".
    static std::vector<Ref<SpeechResource>> Clips(int cents);
    /// One sound for each clip, each followed by the next; answers the first, null when there are none.
    static Ref<Quenlow::Sound> Chain(Quenlow::View& view, const std::vector<Ref<SpeechResource>>& clips);
    static Ref<Quenlow::Sound> Of(Quenlow::View& view, int cents) { return Chain(view, Clips(cents)); }
    /// Reads "$1.15" and "25¢"; null for any other text.
    static Ref<Quenlow::Sound> Of(Quenlow::View& view, const QString& text);
    /// The cents that such a text tells of.
    static std::optional<int> Cents(const QString& text);
};

}
