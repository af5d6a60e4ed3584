#pragma once

#include "talkingtext/Paragraph.h"
#include "talkingtext/TextLines.h"

namespace Quenlow {

class TalkingView;

/// Sets a paragraph word by word into lines, in the coordinates of the view that it stands in.
class TextLayout {
public:
    TextLayout(TalkingText& text, TalkingView* talker, const Paragraph& paragraph, const Rect& bounds, Justify justify,
               Color color);

    TextLines Lines;
    /// From the first phrase that is spoken to the last.
    TimeCode Duration;

private:
    struct WordFont {
        Ref<FontDef> font;
        double offset = 0;
    };

    void AddPhrase(const Phrase& phrase);
    void StartLine(const Phrase& phrase);
    void AddWord(const Phrase& phrase, const Word& word);
    void SetTogether(const Phrase& phrase, const TextLines::Words& together);
    void Wrap(const Phrase& phrase);
    WordFont FontFor(const Word& word, const TalkingWord* talking) const;
    Ref<GlossaryEntry> Explanation(const Word& word, const TalkingWord* talking) const;
    /// Returns the word, behind the one before when both share a picture.
    TextLines::Words AddIcon(const Ref<WordSegment>& segment, const TalkingWord& word);
    Ref<WordSegment> MakeSegment(const QString& text, const WordSegment::Speech& speech, const WordFont& font,
                                 Color color, SpacePadding padding) const;

    TalkingText& _text;
    TalkingView* _talker;
    Ref<FontDef> _font;
    Rect _bounds;
    Color _color;
    Justify _justify;
    double _indent;
    bool _timedWords;

    bool _newLine = true;
    /// Where the marks of a list stand, and the lines behind them.
    struct List {
        double mark, text;
    };
    std::optional<List> _list;
    /// The word before ended with one, in the same phrase.
    bool _afterHyphen = false;
};

}
