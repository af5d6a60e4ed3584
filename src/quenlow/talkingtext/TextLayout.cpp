#include "talkingtext/TextLayout.h"

#include "files/Error.h"
#include "resources/FontResource.h"
#include "resources/SpeechResource.h"
#include "resources/SpriteResource.h"
#include "talkingtext/Glossary.h"
#include "talkingtext/TalkingText.h"
#include "talkingtext/TalkingView.h"

#include <cmath>

namespace Quenlow {

namespace {

double WidthOf(const FontDef& font, const QString& text) {
    return font.MeasureString(text, -1, TextJustify::Left).Width;
}

/// Whether a phrase is an item of a list: it begins with a bullet, or with what draws one in a page's own typeface.
bool IsListItem(const Phrase& phrase) {
    const QString first = phrase.Count() ? WordSegment::TrimSpace(phrase.GetWords().front()->Text) : QString();
    return first == Phrase::Bullet || first == u"ï";
}

/// The word without the punctuation that ends it, which goes behind the picture.
QString WithoutPunctuation(const QString& text) {
    const QString open = WordSegment::TrimClosing(text);
    return !open.isEmpty() && QStringView(u".,!?:").contains(open.back()) ? open.chopped(1) : open;
}

}

TextLayout::TextLayout(TalkingText& text, TalkingView* talker, const Paragraph& paragraph, const Rect& bounds,
                       Justify justify, Color color)
    : _text(text), _talker(talker), _font(text.Font()), _bounds(bounds), _color(color), _justify(justify),
      _lineHeight((_font->Height() + 1) * std::max(1.0, paragraph.LineHeight)), _indent(_font->Height() * 0.949),
      _timedWords(paragraph.SupportsTalkingWord()), _x(bounds.X + (justify == Justify::Left ? _font->Height() : 0)),
      _y(bounds.Y) {
    bool spoken = false;
    for (const Ref<Phrase>& phrase : paragraph.GetPhrases()) {
        if (phrase->TimeCode) {
            if (!std::exchange(spoken, true))
                Duration.AudioStart = phrase->TimeCode->AudioStart;
            Duration.AudioEnd = phrase->TimeCode->AudioEnd;
        }
        AddPhrase(*phrase);
        if (justify == Justify::Center && phrase->NewLine.value_or(true)) {
            _x = std::trunc(_bounds.X);
            _y += _lineHeight;
            _atLineStart = true;
        }
    }
}

void TextLayout::AddPhrase(const Phrase& phrase) {
    if (phrase.NewLine.value_or(false) && !_atLineStart)
        StartLine(phrase);
    else if (phrase.Spacing > 1)
        _y += (phrase.Spacing - 1) * _lineHeight;
    _previous = nullptr;
    _afterHyphen = false;
    bool beginsItem = _atLineStart && IsListItem(phrase);
    for (const Ref<Word>& word : phrase.GetWords()) {
        const double x = _x;
        AddWord(phrase, *word);
        if (std::exchange(beginsItem, false))
            _list = {x, _x};
    }
    if (_previous)
        _previous->SetEndsPhrase(true);
}

void TextLayout::StartLine(const Phrase& phrase) {
    if (_list)
        _x = IsListItem(phrase) ? _list->mark : _list->text;
    else
        _x = std::trunc(std::trunc(_bounds.X) + (phrase.Indent ? _indent : 0));
    _y += phrase.Spacing * _lineHeight;
    _atLineStart = _newLine = true;
}

void TextLayout::AddWord(const Phrase& phrase, const Word& word) {
    const TalkingWord* talking = dynamic_cast<const TalkingWord*>(&word);
    const bool hasIcon = talking && !talking->Icon.isEmpty();
    if (talking && talking->HiddenWord && !hasIcon)
        return;
    if (RoomFor(word, talking) + _x + 3 > _bounds.Right())
        Wrap(phrase);

    const auto [font, offset] = FontFor(word, talking);
    const Color color = word.Color.A != 0 ? word.Color : _color;
    const bool hyphen = WordSegment::EndsWithHyphen(WordSegment::TrimSpace(word.Text));
    const SpacePadding padding = hyphen ? (_afterHyphen ? SpacePadding::None : SpacePadding::Left)
                                        : (_afterHyphen ? SpacePadding::Right : SpacePadding::Both);
    _afterHyphen = hyphen;
    QString shown = word.Text, rest;
    if (hasIcon && talking->HiddenWord)
        shown.clear();
    else if (hasIcon && talking->IconPlacement != IconPlacement::Top)
        if (const QString core = WithoutPunctuation(shown); !core.isEmpty()) {
            rest = shown.mid(core.size());
            shown = core;
        }

    const std::optional<TimeCode> time = talking && _timedWords ? talking->TimeCode : phrase.TimeCode;
    const Ref<WordSegment> segment =
        AddSegment(shown, {time, word.Vocabulary, word.Syllables, Explanation(word, talking)}, *font, color, padding);
    if (talking) {
        segment->Id = talking->Id;
        segment->MusicSyncInfo = Vocabulary::GetMusicSyncInfo(talking->MusicSyncFile);
    }
    if (hasIcon)
        AddIcon(*segment, *talking);
    Put(*segment, _y + offset);
    if (!rest.isEmpty())
        Put(*AddSegment(rest, {time, {}, {}, {}}, *font, color, padding), _y);
}

double TextLayout::RoomFor(const Word& word, const TalkingWord* talking) const {
    const double width = WidthOf(*_font, word.Text);
    if (!talking || talking->Icon.isEmpty())
        return width;
    const double icon = _font->Height() * 1.25;
    return talking->HiddenWord                            ? icon
           : talking->IconPlacement == IconPlacement::Top ? std::max(width, icon)
                                                          : width + icon;
}

void TextLayout::Wrap(const Phrase& phrase) {
    // What is marked while the whole phrase speaks reaches to the end of the line. Centred lines have none.
    if (_justify != Justify::Center && _previous && _previous->TimeCode() && phrase.TimeCode &&
        TalkingText::SameAudioPosition(_previous->Time().AudioEnd, phrase.TimeCode->AudioEnd))
        if (const double width = _bounds.Right() - _previous->X(); width > _previous->WidthWithIcon())
            _previous->SetMaxWidth(width, TextJustify::Left);
    _x = _list ? _list->text : std::trunc(_bounds.X);
    _y += _lineHeight;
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
        result.offset = talking->FontOffset + _font->Height() - result.font->Height();
    }
    if (word.Italic && !(result.font->Style() & FontDefStyles::Italic))
        result.font = Make<FontDef>(*result.font, _font->Style() | FontDefStyles::Italic);
    if (word.Bold && !(result.font->Style() & FontDefStyles::Bold))
        result.font = Make<FontDef>(*result.font, result.font->Style() | FontDefStyles::Bold);
    return result;
}

Ref<GlossaryEntry> TextLayout::Explanation(const Word& word, const TalkingWord* talking) const {
    if (!talking || !talking->IsGlossaryWord || !word.Vocabulary || !_talker || !_talker->GlossaryActive ||
        !_talker->Glossary())
        return nullptr;
    return _talker->Glossary()->GetEntry(word.Key);
}

void TextLayout::AddIcon(WordSegment& segment, const TalkingWord& word) {
    const Ref<SpriteResource> icon = _talker ? _talker->GetIconResource(word.Icon) : nullptr;
    if (!icon)
        Error::WriteLine("TalkingText.CreatePhrases - Missing icon: " + word.Icon);
    else if (!_previous || !_previous->ShareIconsIfPossible(segment, icon, word.IconPlacement))
        segment.SetIcon(icon, word.IconScale, word.IconPlacement);
}

Ref<WordSegment> TextLayout::AddSegment(const QString& text, const WordSegment::Speech& speech, FontDef& font,
                                        Color color, SpacePadding padding) {
    const Ref<WordSegment> segment = Make<WordSegment>(_text, font, text, speech, color, padding);
    segment->TextHighlightColor = _text.TextHighlightColor();
    segment->CantOrphan = _newLine;
    return segment;
}

void TextLayout::Put(WordSegment& segment, double y) {
    segment.Place(_x, y, 100);
    _x = std::trunc(_x + segment.WidthWithIcon());
    _atLineStart = false;
    _previous = &segment;
    Segments.push_back(_previous);
}

void TextLayout::CenterVertically() {
    if (Segments.empty())
        return;
    double top = Segments.front()->Y(), bottom = top;
    for (const Ref<WordSegment>& segment : Segments) {
        top = std::min(top, segment->Y());
        bottom = std::max(bottom, segment->Y() + segment->Height());
    }
    const double down = (_bounds.Height - (bottom - top)) / 2 + _bounds.Y - top;
    for (const Ref<WordSegment>& segment : Segments)
        segment->Place(segment->X(), segment->Y() + down);
}

void TextLayout::CenterHorizontally() {
    for (size_t first = 0, end = 0; first < Segments.size(); first = end) {
        while (end < Segments.size() && Segments[end]->Y() <= Segments[first]->Y())
            ++end;
        const double left = Segments[first]->X();
        const double width = Segments[end - 1]->X() + Segments[end - 1]->WidthWithIcon() - left;
        const double right = (_bounds.Width - width) / 2 + _bounds.X - left;
        for (size_t i = first; i < end; ++i)
            Segments[i]->Place(Segments[i]->X() + right, Segments[i]->Y());
    }
}

Rect TextLayout::Covered() const {
    Rect covered = Rect::Empty();
    for (const Ref<WordSegment>& segment : Segments)
        covered.Union(
            Rect(segment->Location(), Size(std::max(segment->Width(), segment->WidthWithIcon()), segment->Height())));
    return covered;
}

}
