/*
 * Shows one word with its padding, picture, mark and syllables, and passes presses on to the text
 * that owns it. `Init` fixes the width, from which the picture's place is worked out later, so it
 * has to come first. The mark and the syllables exclude each other: showing one takes the other
 * away, and `ShowColor` picks the letters' colour from what is left. Pictures, marks and syllables
 * are sprites of their own that are tied to the word's place, which is why `Purge` removes them
 * one by one.
 */
#include "talkingtext/WordSegment.h"

#include "files/Error.h"
#include "framework/Canvas.h"
#include "framework/CanvasSprite.h"
#include "framework/LookAndFeel.h"
#include "framework/Sprite.h"
#include "framework/View.h"
#include "host/ScanGroup.h"
#include "resources/SpeechResource.h"
#include "resources/SpriteResource.h"
#include "talkingtext/Glossary.h"
#include "talkingtext/TalkingText.h"

#include <cmath>

namespace Quenlow {

namespace {

/// The colour of a word that is spoken alone.
Color SingleWordColor() {
    return LookAndFeel::Colors::TalkingText::SingleWordHighlighting().value_or(
        LookAndFeel::Colors::TalkingText::Highlighting());
}

/// Between a word and the picture above it.
double IconGap(const FontDef& font) {
    // A tenth of the font's height in whole units, but at least 1: a height of 25 gives 2.
    return std::trunc(std::max(1.0, font.Height() * 0.1));
}

double ShownWidth(const NativeSprite& icon) {
    return icon.Width() * icon.ScaleX();
}

double ShownHeight(const NativeSprite& icon) {
    return icon.Height() * icon.ScaleY();
}

bool IsSentenceMark(QChar c) {
    return QStringView(u".!?:").contains(c);
}

}

// With a blank of 10, a text 60 wide takes 72 with `Both`, 67 with `Left` or `Right` and 62 with
// `None`. The letters are pushed away from the padded side; `None` is centred like `Both` but adds
// no width.
void WordSegment::Init(TalkingText& owner, FontDef& font, const QString& text, const Speech& speech,
                       Quenlow::Color color, SpacePadding padding) {
    const QString shown = TrimSpace(text);
    const double half = font.SpaceWidth() / 2;
    const bool left = padding != SpacePadding::Right, right = padding != SpacePadding::Left;
    const double extra = padding == SpacePadding::None ? 0 : (left + right) * half;
    _width = font.MeasureString(shown, -1, Quenlow::TextJustify::Left).Width + 2 + extra;
    _justify = left == right ? Quenlow::TextJustify::Center
               : left        ? Quenlow::TextJustify::Right
                             : Quenlow::TextJustify::Left;
    Text::Init(*owner.Owner(), TextResource::Empty(), _width, _justify, &font, color);
    SetPadding(Quenlow::Padding(left ? half : 0, 0, right ? half : 0, 0));
    SetTextWrapping(Quenlow::TextWrapping::NoWrap);
    _owner = &owner;
    _speech = speech;
    // A closing mark may hide the full stop, so it is taken off first: for “end.” the stop
    // decides. This alone isn't enough, as `EndsSentence` also wants the end of a phrase.
    _endsSentence = !TrimClosing(shown).isEmpty() && IsSentenceMark(TrimClosing(shown).back());
    // Both colours start out equal, so marking changes only the background until another
    // `TextHighlightColor` is set.
    _color = TextHighlightColor = color;
    SetValue(Make<TextResource>(shown));
    if (speech.glossary) {
        // The line under a glossary word is as long as the letters, without the padding, and so
        // starts behind the left half blank.
        const Quenlow::Size size = font.MeasureString(shown, -1, Quenlow::TextJustify::Left);
        Make<CanvasSprite>(*owner.Owner(), size.Width, 2, Colors::Gray())
            ->MoveWith(this, left ? half : 0, size.Height - 3, 1);
    }
}

QString WordSegment::TrimSpace(const QString& text) {
    return text.endsWith(' ') ? text.chopped(1) : text;
}

// Takes off one mark at most; of two in a row the inner one stays.
QString WordSegment::TrimClosing(const QString& text) {
    return !text.isEmpty() && QStringView(u")î\"”").contains(text.back()) ? text.chopped(1) : text;
}

// An ellipsis counts as well. A word that is nothing but "–" doesn't, though a lone "—" or "-"
// does.
bool WordSegment::EndsWithHyphen(const QString& word) {
    return !word.isEmpty() && word != u"–" && QStringView(u"–—…-").contains(word.back());
}

Ref<TalkingText> WordSegment::TalkingTextOwner() const {
    return _owner.Lock();
}

void WordSegment::SetEndsPhrase(bool ends) {
    _endsPhrase = ends;
    SilenceAfterVocabularyPlayback = FromMilliseconds(ends ? 750 : 250);
}

// The picture is fitted into a box that grows with the font: at height 20 and scale 1 it is 58 by
// 37. Needs the width from `Init`.
void WordSegment::SetIcon(SpriteResource* icon, double scale, IconPlacement placement) {
    _iconPlacement = placement;
    _sharedIcon = nullptr;
    _iconResource = icon;
    const double height = Font()->Height(), gap = IconGap(*Font());
    _icon = Canvas::GetScaledToFit(*Owner(), icon, height * scale * 2.9, height * scale * 1.85, false);
    if (!_icon)
        return;
    const double w = ShownWidth(*_icon), h = ShownHeight(*_icon);
    const double beside = std::ceil(Width() + std::max(0.0, scale - 1) * 4);
    // For a word 72 wide in a font 20 high, a picture of 58 by 37 stands at (7, -39) with `Top`,
    // the gap being 2. Beside the word its y is -19 with `Above`, 0 with `Below` and -8.5 with
    // `Center`. Negative values reach above the word.
    const Point place = placement == IconPlacement::Top     ? Point(std::floor((Width() - w) / 2), -(h + gap))
                        : placement == IconPlacement::Above ? Point(beside, height - h - gap)
                        : placement == IconPlacement::Below ? Point(beside, std::max(0.0, height - h))
                                                            : Point(beside, (height - h) / 2);
    _icon->MoveWith(this, place.X, place.Y, 0);
}

// `_icon` is tested first, as the resource's name is needed further on. A word that only borrows
// its picture has no `_icon`, so a third word in a row can't join in. Equal line offsets let the
// picture's y hold for both words.
bool WordSegment::CanShareIcon(const WordSegment& next, const SpriteResource& icon, IconPlacement placement) const {
    return _icon && _iconPlacement == IconPlacement::Top && placement == IconPlacement::Top && !_endsPhrase &&
           icon.Filename() == _iconResource->Filename() && next.LineOffset == LineOffset;
}

void WordSegment::ShareIcon(WordSegment& next) {
    // Puts the picture's middle on the edge between the words, so the next one has to stand right
    // behind. With a width of 72.5 and a picture of 58 it starts at 72 - 29 = 43.
    _icon->Place(std::trunc(Width()) - std::ceil(ShownWidth(*_icon) / 2), _icon->Y());
    _nextSharesIcon = true;
    next._sharedIcon = _icon;
}

Rect WordSegment::IconArea() const {
    const Ref<NativeSprite> icon = _icon ? _icon : _sharedIcon;
    if (!icon)
        return Rect::Empty();
    // Each word counts half of a shared picture: the first from the picture's x on, the next from
    // its own left edge, hence the 0 below.
    const bool isHalf = _nextSharesIcon || _sharedIcon;
    const double width = std::ceil(ShownWidth(*icon) / (isHalf ? 2 : 1));
    // It stays a little away from the lines above and below.
    return Rect(_sharedIcon ? 0 : icon->X(), icon->Y(), width, ShownHeight(*icon)).InflateRect(0, IconGap(*Font()));
}

Rect WordSegment::BoundsWithIcon() const {
    Rect bounds = Bounds();
    // The area counts from the word's corner and is shifted to where the word is before both are
    // joined.
    if (const Rect icon = IconArea(); !icon.IsEmpty())
        bounds.Union(icon.OffsetRect(X(), Y()));
    return bounds;
}

void WordSegment::Stretch(std::optional<double> width) {
    // A widened word is set to the left, or its letters would drift towards the middle or the
    // right of the new width.
    SetMaxWidth(width.value_or(_width), width ? Quenlow::TextJustify::Left : _justify);
}

double WordSegment::TextX() const {
    // X counts from the sprite that the word moves with, if there is one, so that one's place is
    // added; just one level is followed.
    const Ref<NativeSprite> with = MovingWith();
    return X() + (with ? with->X() : 0);
}

double WordSegment::TextY() const {
    const Ref<NativeSprite> with = MovingWith();
    return Y() + (with ? with->Y() : 0);
}

void WordSegment::SetColor(Quenlow::Color color) {
    _color = color;
    ShowColor();
}

void WordSegment::ShowColor() {
    // The syllables stand over the word, so its own letters turn transparent meanwhile. A
    // transparent `TextHighlightColor` means that marked letters keep their colour.
    Text::SetColor(!_syllableTexts.empty()                     ? Colors::Transparent()
                   : _highlighted && TextHighlightColor.A != 0 ? TextHighlightColor
                                                               : _color);
}

void WordSegment::SetHighlight(bool highlight) {
    // Comes before the early return, so that unmarking a word that isn't marked still clears its
    // syllables.
    HideSyllables();
    if (highlight == _highlighted)
        return;
    _highlighted = highlight;
    // The colour depends on what the owner is playing at this moment, so its status has to be set
    // before the word is marked.
    SetBackColor(highlight ? BackgroundHighlightColor() : TextBackground());
    HighlightIcon(highlight);
    ShowColor();
    // The shadow goes only while the letters really have another colour.
    if (TextHighlightColor != _color && TextHighlightColor.A != 0 && Font()->TextShadow())
        SetTextShadow(!highlight);
}

void WordSegment::HighlightIcon(bool highlight) {
    // The old box goes first in any case, so marking twice never leaves two behind.
    if (const Ref<CanvasSprite> box = std::exchange(_iconHighlight, nullptr))
        box->Purge();
    const Ref<NativeSprite> icon = _icon ? _icon : _sharedIcon;
    // A shared picture may have been purged together with the word before, which owns it.
    if (!highlight || !icon || icon->Destroyed())
        return;
    const Rect box = Rect(ShownWidth(*icon), ShownHeight(*icon)).InflateRect(std::max(1.0, Height() / 14));
    _iconHighlight = Make<CanvasSprite>(*Owner(), box.Width, box.Height, BackgroundHighlightColor());
    // The picture's place counts from the sprite it moves with, for a shared one the word before.
    // The box takes the same anchor and lies one level below the picture.
    _iconHighlight->MoveWith(icon->MovingWith(), icon->X() + box.X, icon->Y() + box.Y, icon->Z() - 1);
}

Color WordSegment::BackgroundHighlightColor() const {
    if (_backgroundHighlight)
        return *_backgroundHighlight;
    const Ref<TalkingText> owner = _owner.Lock();
    const NowPlaying status = owner ? owner->Status() : NowPlaying::Stopped;
    const bool alone = status == NowPlaying::PlayingSingleWord || status == NowPlaying::PlayingSyllablesWord ||
                       status == NowPlaying::PlayingGlossaryWord;
    return alone ? SingleWordColor() : LookAndFeel::Colors::TalkingText::Highlighting();
}

void WordSegment::SetBackgroundHighlightColor(Quenlow::Color color) {
    // A fully transparent colour takes the word's own one away, and the theme's applies again.
    _backgroundHighlight = color.A == 0 ? std::nullopt : std::optional(color);
}

Color WordSegment::TextBackground() const {
    return _background.value_or(Colors::Transparent());
}

void WordSegment::SetTextBackground(Quenlow::Color color) {
    _background = color;
    SetBackColor(color);
}

void WordSegment::HighlightSyllable(int syllable) {
    if (!Syllables() || _highlightedSyllable == syllable)
        return;
    // The syllables are built on the first call only; later ones just move the mark. An index that
    // fits none, such as -1, shows them all unmarked.
    if (!_highlightedSyllable)
        ShowSyllables();
    for (size_t i = 0; i < _syllableTexts.size(); ++i)
        _syllableTexts[i]->SetBackColor(int(i) == syllable ? SingleWordColor() : Colors::Transparent());
    // Must be set after `ShowSyllables`, which resets it by way of `SetHighlight`.
    _highlightedSyllable = syllable;
}

void WordSegment::ShowSyllables() {
    SetHighlight(false);
    const QStringList& syllables = Syllables()->Syllables;
    const QString word = Value()->Text();
    qsizetype start = 0;
    double width = 0;
    for (qsizetype i = 0; i < syllables.size(); ++i) {
        const qsizetype mark = syllables[i].indexOf('^');
        // A syllable may carry an ending from "^" on, which isn't shown and doesn't count towards
        // its length.
        const QString syllable = mark > 0 ? syllables[i].left(mark) : syllables[i];
        // Keeps the cut in `AsWritten` within the word. Syllables that came before the one that
        // doesn't fit stay on the screen.
        if (start + syllable.size() > word.size()) {
            Error::WriteLine("HighlightSyllable index out of range! " + syllable + " in " + word);
            break;
        }
        const Ref<Text> text = Make<Text>(
            *Owner(), Make<TextResource>(AsWritten(syllable, word, start, i + 1 == syllables.size())), Font(), _color);
        // Each syllable hangs on the one before, at its right edge, so tying the first to the word
        // moves the whole row.
        if (!_syllableTexts.empty())
            text->MoveWith(_syllableTexts.back(), _syllableTexts.back()->Width(), 0, 0);
        _syllableTexts.push_back(text);
        start += syllable.size();
        width += text->Width();
    }
    if (_syllableTexts.empty())
        return;
    // Waits for the loop, since centring needs the full width: a row of 60 in a word of 72 starts
    // at 6.
    _syllableTexts.front()->MoveWith(this, (Width() - width) / 2, 0, 0);
    ShowColor();
}

// For "Teachers." at the end of a sentence, "teach" starts at 0 and becomes "Teach"; "s" starts at
// 7 and gets the full stop, as the word's 9 characters are 7 + 1 + 1.
QString WordSegment::AsWritten(QString syllable, const QString& word, qsizetype start, bool last) const {
    if (syllable.isEmpty())
        return syllable;
    const qsizetype size = syllable.size();
    const QString part = word.mid(start, size);
    // Behind an opening quotation mark the capital is the second character.
    const QChar first = part.size() >= 2 && part.front() == u'“' ? part[1] : part.front();
    if (first.isUpper() && first.toLower() == syllable.front())
        syllable.front() = first;
    if (last && EndsSentence() && word.size() == start + size + 1)
        syllable += word.back();
    return syllable;
}

void WordSegment::HideSyllables() {
    _highlightedSyllable.reset();
    if (_syllableTexts.empty())
        return;
    // The list is emptied before `ShowColor` looks at it, which brings the word's own letters
    // back.
    for (const Ref<Text>& text : std::exchange(_syllableTexts, {}))
        text->Purge();
    ShowColor();
}

void WordSegment::OnMouseDown(Point mouse, int clicks) {
    // Keeps the word alive until the base class is done, even if the owner lets go of it while it
    // handles the press.
    const Ref<WordSegment> self = this;
    Click(clicks);
    Text::OnMouseDown(mouse, clicks);
}

void WordSegment::Click(int clicks) {
    if (const Ref<TalkingText> owner = _owner.Live())
        owner->SegmentMouseDown(this, clicks);
}

Ref<ScanGroup> WordSegment::ScanParent() const {
    return _scanParent.Lock();
}

void WordSegment::SetScanParent(ScanGroup* parent) {
    _scanParent = parent;
}

bool WordSegment::WantsToScan() const {
    const Ref<TalkingText> owner = _owner.Live();
    return owner && Visible() && owner->Explains(*this);
}

Ref<NativeSprite> WordSegment::CreateHighlight(Quenlow::Color color) {
    const double space = Font()->SpaceWidth();
    // Words stand edge to edge, so half a blank is taken off on either side: 72 becomes 62 with a
    // blank of 10.
    return TalkingText::CreateFrame(*this, color, Rect(Size()).InflateRect(-space / 2, 0), space);
}

void WordSegment::Purge() {
    if (Destroyed())
        return;
    // Only the word's own picture is purged; a shared one belongs to the word before and is just
    // let go. The base comes last, as hiding the syllables still sets the colour of this text.
    if (const Ref<NativeSprite> icon = std::exchange(_icon, nullptr))
        icon->Purge();
    _sharedIcon = nullptr;
    HighlightIcon(false);
    HideSyllables();
    Text::Purge();
}

}
