#pragma once

namespace Quenlow {

/// How the lines of a talking text lie in its rectangle. `Left` leaves room for the play arrow in the first line.
enum class Justify { Left, LeftNoIndent, Center };
enum class VerticalJustify { Top, Center, Bottom };

/// How a talking text is read aloud.
enum class NarrationStyle { Off, Natural, WordByWord, SlowedDown, Faster };

/// What is marked while it is spoken.
enum class HighlightingMode { Off, Word, Phrase, Sentence, Line };

/// What a talking text is doing.
enum class NowPlaying {
    Stopped,
    Playing,
    PlayingSlowedDown,
    PlayingFaster,
    PlayingSingleWord,
    PlayingGlossaryDefinition,
    PlayingGlossaryWord,
    PlayingMusicWord,
    PlayingSyllables,
    PlayingSyllablesWord
};

}
