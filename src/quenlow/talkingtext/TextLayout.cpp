/*
 * Turns the phrases of a paragraph into placed word segments, all within the constructor. Each
 * phrase goes through AddPhrase, which may begin a line, and each of its words through AddWord,
 * which picks font, padding, time and picture. SetTogether then adds the word to Lines, after Wrap
 * when the line is full. The line breaks, the place of a list and a hyphen just passed are
 * remembered from word to word, so phrases and words must come in reading order.
 */
#include "talkingtext/TextLayout.h"

#include "files/Error.h"
#include "resources/FontResource.h"
#include "resources/SpeechResource.h"
#include "resources/SpriteResource.h"
#include "talkingtext/Glossary.h"
#include "talkingtext/TalkingText.h"
#include "talkingtext/TalkingView.h"

#include <QFontMetricsF>

#include <cmath>

namespace Quenlow {

namespace {

/// Whether a phrase is an item of a list: it begins with a bullet, or with what draws one in a page's own typeface.
bool IsListItem(const Phrase& phrase) {
    const QString first = phrase.Count() ? WordSegment::TrimSpace(phrase.GetWords().front()->Text) : QString();
    return first == Phrase::Bullet || first == u"ï";
}

/// From the top of a word to where its letters stand.
double AscentOf(const FontDef& font) {
    const bool bold = font.Style() & FontDefStyles::Bold, italic = font.Style() & FontDefStyles::Italic;
    return QFontMetricsF(font.Font()->FontSource()->At(font.Size(), bold, italic)).ascent();
}

/// The word without the punctuation that ends it, which goes behind the picture.
QString WithoutPunctuation(const QString& text) {
    // Takes off one mark at most: when TrimClosing leaves "dog," the result is "dog", and "wait!?"
    // becomes "wait!".
    const QString open = WordSegment::TrimClosing(text);
    return !open.isEmpty() && QStringView(u".,!?:").contains(open.back()) ? open.chopped(1) : open;
}

}

TextLayout::TextLayout(TalkingText& text, TalkingView* talker, const Paragraph& paragraph, const Rect& bounds,
                       Justify justify, Color color)
    : Lines({bounds.X + (justify == Justify::Left ? text.Font()->Height() : 0), bounds.Y}, bounds.Right(),
            (text.Font()->Height() + 1) * std::max(1.0, paragraph.LineHeight)),
      _text(text), _talker(talker), _font(text.Font()), _bounds(bounds), _color(color), _justify(justify),
      _indent(_font->Height() * 0.949), _timedWords(paragraph.SupportsTalkingWord()) {
    bool spoken = false;
    for (const Ref<Phrase>& phrase : paragraph.GetPhrases()) {
        // The start is taken once and the end each time: phrases from 3 to 4.5 and 4.5 to 7 give 3
        // to 7. Phrases without a time don't count.
        if (phrase->TimeCode) {
            if (!std::exchange(spoken, true))
                Duration.AudioStart = phrase->TimeCode->AudioStart;
            Duration.AudioEnd = phrase->TimeCode->AudioEnd;
        }
        AddPhrase(*phrase);
        // An unset NewLine means a new line here, but none in AddPhrase. Centred phrases thus get
        // lines of their own unless they refuse, and AddPhrase doesn't break a second time at the
        // start of a line.
        if (justify == Justify::Center && phrase->NewLine.value_or(true))
            Lines.StartLine(_bounds.X);
    }
    Lines.MoveApart(bounds.Y);
}

void TextLayout::AddPhrase(const Phrase& phrase) {
    // Without a break, a spacing above 1 adds only what exceeds one line: 2.5 moves down by 1.5.
    if (phrase.NewLine.value_or(false) && !Lines.IsAtLineStart())
        StartLine(phrase);
    else if (phrase.Spacing > 1)
        Lines.MoveDown(phrase.Spacing - 1);
    _afterHyphen = false;
    // Hidden words add no segment. If the whole phrase adds none, the last segment belongs to an
    // earlier phrase and must not be marked as the end of this one.
    const size_t first = Lines.All().size();
    bool beginsItem = Lines.IsAtLineStart() && IsListItem(phrase);
    for (const Ref<Word>& word : phrase.GetWords()) {
        // Measured before and after the bullet is set: from 40 to 52 it makes a list with marks at
        // 40 and text at 52.
        const double x = Lines.X();
        AddWord(phrase, *word);
        if (std::exchange(beginsItem, false))
            _list = {x, Lines.X()};
    }
    if (Lines.All().size() > first)
        Lines.All().back()->SetEndsPhrase(true);
}

void TextLayout::StartLine(const Phrase& phrase) {
    const bool isItem = IsListItem(phrase);
    if (!isItem && !phrase.Indent)
        _list.reset();
    // With marks at 40 and text at 52, the next bullet begins at 40 and an indented phrase at 52.
    // A phrase that is neither has just ended the list and begins at the left edge.
    const double x = !_list ? _bounds.X + (phrase.Indent ? _indent : 0) : isItem ? _list->mark : _list->text;
    Lines.StartLine(x, phrase.Spacing);
    _newLine = true;
}

void TextLayout::AddWord(const Phrase& phrase, const Word& word) {
    const TalkingWord* talking = dynamic_cast<const TalkingWord*>(&word);
    const bool hasIcon = talking && !talking->Icon.isEmpty();
    if (talking && talking->HiddenWord && !hasIcon)
        return;

    const WordFont font = FontFor(word, talking);
    const Color color = word.Color.A != 0 ? word.Color : _color;
    const bool hyphen = WordSegment::EndsWithHyphen(WordSegment::TrimSpace(word.Text));
    // Leaves no space inside a hyphenated word: "mother-", "in-", "law" get Left, None and Right,
    // so only the outer sides are padded.
    const SpacePadding padding = hyphen ? (_afterHyphen ? SpacePadding::None : SpacePadding::Left)
                                        : (_afterHyphen ? SpacePadding::Right : SpacePadding::Both);
    _afterHyphen = hyphen;
    QString shown = word.Text, rest;
    if (hasIcon && talking->HiddenWord)
        shown.clear();
    else if (hasIcon && talking->IconPlacement != IconPlacement::Top)
        if (const QString core = WithoutPunctuation(shown); !core.isEmpty()) {
            // The mark becomes a segment of its own behind the picture, without an explanation,
            // but with the same time, so both are marked together.
            rest = shown.mid(core.size());
            shown = core;
        }

    // A word without its own timing is marked for as long as its phrase speaks.
    const std::optional<TimeCode> time = talking && _timedWords ? talking->TimeCode : phrase.TimeCode;
    const Ref<WordSegment> segment =
        MakeSegment(shown, {time, word.Vocabulary, word.Syllables, Explanation(word, talking)}, font, color, padding);
    if (talking) {
        segment->Id = talking->Id;
        segment->MusicSyncInfo = Vocabulary::GetMusicSyncInfo(talking->MusicSyncFile);
    }
    TextLines::Words together = hasIcon ? AddIcon(segment, *talking) : TextLines::Words{segment};
    if (!rest.isEmpty())
        together.push_back(MakeSegment(rest, {time, {}, {}, {}}, font, color, padding));
    SetTogether(phrase, together);
}

void TextLayout::SetTogether(const Phrase& phrase, const TextLines::Words& together) {
    // Measured as one group, so a word never parts from its punctuation or from the word that
    // shares its picture. HasRoomFor agrees at the start of a line, where another break wouldn't
    // help.
    if (!Lines.HasRoomFor(together))
        Wrap(phrase);
    for (const Ref<WordSegment>& segment : together)
        segment->CantOrphan = _newLine;
    Lines.Add(together);
}

void TextLayout::Wrap(const Phrase& phrase) {
    // What is marked while the whole phrase speaks reaches to the end of the line. Centred lines have none.
    const Ref<WordSegment> last = Lines.All().back();
    // Only a word that ends in time with its phrase, but isn't its last, is stretched. At 540 in
    // bounds that end at 600, a word 45 wide grows to 60; one that is already wider stays as it
    // is.
    if (_justify != Justify::Center && last->TimeCode() && phrase.TimeCode && !last->EndsPhrase() &&
        TalkingText::SameAudioPosition(last->Time().AudioEnd, phrase.TimeCode->AudioEnd))
        if (const double width = _bounds.Right() - last->X(); width > last->WidthWithIcon())
            last->Stretch(width);
    Lines.StartLine(_list ? _list->text : _bounds.X);
    _newLine = false;
}

TextLayout::WordFont TextLayout::FontFor(const Word& word, const TalkingWord* talking) const {
    WordFont result{_font};
    if (talking) {
        const int size = talking->FontSize >= 1 ? talking->FontSize : _font->Size();
        if (!talking->Font.isEmpty() && _talker)
            result.font = Make<FontDef>(*_talker->LoadSpecialFont(talking->Font), size, FontDefStyles::Regular, false);
        else if (size != _font->Size())
            result.font = Make<FontDef>(*_font, size);
        // Moves a word of another size onto the common baseline: an ascent of 18 for the text and
        // 12 for the word lowers it by 6.
        result.offset = talking->FontOffset;
        if (result.font != _font)
            result.offset += AscentOf(*_font) - AscentOf(*result.font);
    }
    if (word.Italic && !(result.font->Style() & FontDefStyles::Italic))
        result.font = Make<FontDef>(*result.font, _font->Style() | FontDefStyles::Italic);
    if (word.Bold && !(result.font->Style() & FontDefStyles::Bold))
        result.font = Make<FontDef>(*result.font, result.font->Style() | FontDefStyles::Bold);
    return result;
}

Ref<GlossaryEntry> TextLayout::Explanation(const Word& word, const TalkingWord* talking) const {
    // MakeDefinition switches GlossaryActive off while it makes its text, which is how the words
    // of an explanation end up without entries here.
    if (!talking || !talking->IsGlossaryWord || !word.Vocabulary || !_talker || !_talker->GlossaryActive ||
        !_talker->Glossary())
        return nullptr;
    return _talker->Glossary()->GetEntry(word.Key);
}

TextLines::Words TextLayout::AddIcon(const Ref<WordSegment>& segment, const TalkingWord& word) {
    const Ref<SpriteResource> icon = _talker ? _talker->GetIconResource(word.Icon) : nullptr;
    // The previous word is already set, so it is taken back and returned with this one; the two
    // are then measured, wrapped and placed as a group.
    if (icon && !Lines.All().empty() && Lines.All().back()->CanShareIcon(*segment, *icon, word.IconPlacement)) {
        const Ref<WordSegment> previous = Lines.TakeLast();
        previous->ShareIcon(*segment);
        return {previous, segment};
    }
    if (icon)
        segment->SetIcon(icon, word.IconScale, word.IconPlacement);
    else
        Error::WriteLine("TalkingText.CreatePhrases - Missing icon: " + word.Icon);
    return {segment};
}

Ref<WordSegment> TextLayout::MakeSegment(const QString& text, const WordSegment::Speech& speech, const WordFont& font,
                                         Color color, SpacePadding padding) const {
    const Ref<WordSegment> segment = Make<WordSegment>(_text, *font.font, text, speech, color, padding);
    segment->TextHighlightColor = _text.TextHighlightColor();
    // TextLines::Add puts this on top of the line's height when it places the word.
    segment->LineOffset = font.offset;
    return segment;
}

}
