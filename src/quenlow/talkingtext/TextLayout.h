#pragma once

#include "talkingtext/Paragraph.h"
#include "talkingtext/WordSegment.h"

namespace Quenlow {

class TalkingView;

/// Sets a paragraph word by word into lines, in the coordinates of the view that it stands in.
class TextLayout {
public:
    TextLayout(TalkingText& text, TalkingView* talker, const Paragraph& paragraph, const Rect& bounds, Justify justify,
               Color color);

    void CenterVertically();
    void CenterHorizontally();
    /// What the words cover, with their pictures; empty without any.
    Rect Covered() const;

    std::vector<Ref<WordSegment>> Segments;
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
    void Wrap(const Phrase& phrase);
    double RoomFor(const Word& word, const TalkingWord* talking) const;
    WordFont FontFor(const Word& word, const TalkingWord* talking) const;
    Ref<GlossaryEntry> Explanation(const Word& word, const TalkingWord* talking) const;
    void AddIcon(WordSegment& segment, const TalkingWord& word);
    Ref<WordSegment> AddSegment(const QString& text, const WordSegment::Speech& speech, FontDef& font, Color color,
                                SpacePadding padding);
    void Put(WordSegment& segment, double y);

    TalkingText& _text;
    TalkingView* _talker;
    Ref<FontDef> _font;
    Rect _bounds;
    Color _color;
    Justify _justify;
    double _lineHeight, _indent;
    bool _timedWords;

    // The place of the next word. Whole numbers across, so that letters stay sharp.
    double _x, _y;
    bool _atLineStart = true;
    bool _newLine = true;
    /// Where the marks of a list stand, and the lines behind them.
    struct List {
        double mark, text;
    };
    std::optional<List> _list;
    // Within a phrase.
    Ref<WordSegment> _previous;
    bool _afterHyphen = false;
};

}
