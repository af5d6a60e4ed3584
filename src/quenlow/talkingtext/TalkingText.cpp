/*
 * Turns a paragraph into word segments with a play arrow, and joins such texts into a chain that
 * is stopped, scanned and measured as one. Init has TextLayout make the segments, and
 * PlaceSegments ties them and the arrow to the text, so that they move with it. Links run both
 * ways: LinkToPlayback leads on, _linkOwner leads back, and FirstLinked finds the head, whose
 * arrow shows whether a text of the chain is speaking. A click stops the chain if it speaks and
 * otherwise starts this text. Purge and OnDestroyed undo the link to the next text first, so that
 * it can stand alone.
 */
#include "talkingtext/TalkingText.h"

#include "files/Error.h"
#include "framework/LookAndFeel.h"
#include "framework/Sprite.h"
#include "framework/View.h"
#include "host/ScanGroup.h"
#include "host/ScanManager.h"
#include "host/Window.h"
#include "resources/Embedded.h"
#include "resources/Sound.h"
#include "resources/SoundResource.h"
#include "resources/TextResource.h"
#include "talkingtext/PlaySprite.h"
#include "talkingtext/TalkingSound.h"
#include "talkingtext/TalkingView.h"
#include "talkingtext/TextLayout.h"
#include "users/Preferences.h"

#include <cmath>
#include <stdexcept>

namespace Quenlow {

namespace {

/// How far the frame of switch scanning reaches beyond what it frames. It is made thinner where a word begins earlier.
constexpr double FrameReach = 17;

struct LastClick {
    TimeSpan when{};
};

/// How much light a colour gives, from 0 to 1.
double Luminance(Color color) {
    // Undoes the sRGB curve of one channel, which is straight near black: 10 is 0.0392 of 255,
    // below the limit, and gives 0.0030; 255 gives 1.
    const auto linear = [](int value) {
        const double part = value / 255.0;
        return part <= 0.04045 ? part / 12.92 : std::pow((part + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * linear(color.R) + 0.7152 * linear(color.G) + 0.0722 * linear(color.B);
}

/// Letters that are too pale to be read on the mark turn black there.
Color ColorOnMark(Color color) {
    // The list form of minmax returns values, so nothing refers to the temporaries afterwards.
    const auto [darker, lighter] =
        std::minmax({Luminance(color), Luminance(LookAndFeel::Colors::TalkingText::Highlighting())});
    // The contrast ratio of WCAG: letters of 0.5 on a mark of 0.9 give 0.95 / 0.55 = 1.73 and turn
    // black, while letters of 0.1 give 0.95 / 0.15 = 6.33 and keep their colour.
    return (lighter + 0.05) / (darker + 0.05) < 3 ? Colors::Black() : color;
}

}

const CommandInfo& TalkingText::SingleWordFinished() {
    // Created once, so that whoever queues the command and whoever waits for it mean the same one.
    static const CommandInfo command = CommandInfo::Create();
    return command;
}

bool TalkingText::HandlingMouseClick() {
    // True only as long as the clock still gives the very value that NoteClick stored; with any
    // other value the click is over.
    return Quenlow::Window::State<LastClick>().when == Quenlow::Window::Now();
}

// Tries the line breaks by measuring words, without creating segments. Only the height decides: a
// word wider than the bounds takes a line of its own and doesn't make the text fail.
bool TalkingText::VerifyFit(const Paragraph& paragraph, const FontDef& font, const Rect& bounds) {
    const double line = font.Height() + 1;
    double x = bounds.Left(), y = bounds.Top();
    for (const Ref<Phrase>& phrase : paragraph.GetPhrases())
        for (const Ref<Word>& word : phrase->GetWords()) {
            const double width = font.MeasureString(word->Text, -1, Quenlow::TextJustify::Left).Width;
            x += width;
            // With the edges at 0 and 100 and x at 60, a word of 38 would reach 98, which leaves
            // less than 3, so it opens the next line and x becomes 38. A word of 30 stays.
            if (x + 3 > bounds.Right()) {
                y += line;
                x = bounds.Left() + width;
            }
            if (!word->Text.isEmpty() && QStringView(u".!?").contains(word->Text.back()))
                x += font.SpaceWidth();
        }
    // y is the top of the last line, so its height is still to be added. A line that ends exactly
    // on the bottom edge doesn't fit.
    return y + line < bounds.Bottom();
}

TalkingText::~TalkingText() = default;

void TalkingText::Init(View& owner, TalkingView& talker, TalkingSound* sound, FontDef& font, const Paragraph& paragraph,
                       const Rect& bounds, Justify justify, VerticalJustify vertical, Quenlow::Color color) {
    Text::Init(owner, nullptr, &font, color);
    _talker = &talker;
    _sound = sound;
    // This and the next field are set before the layout, which is handed the text itself.
    _textHighlight = ColorOnMark(color);
    _supportsTalkingWord = paragraph.SupportsTalkingWord();

    TextLayout layout(*this, &talker, paragraph, bounds, justify, color);
    if (vertical == VerticalJustify::Center)
        layout.Lines.CenterVertically(bounds);
    if (justify == Justify::Center)
        layout.Lines.CenterHorizontally(bounds);
    _segments = layout.Lines.All();
    _lineHeight = layout.Lines.LineHeight();
    _duration = layout.Duration;
    _stopAtPosition = _duration.AudioEnd;
    PlaceSegments(_segments.empty() ? Rect(bounds.TopLeft(), Quenlow::Size(0, 0)) : layout.Lines.Covered(), justify,
                  !dynamic_cast<const IllustrationCaption*>(&paragraph) && Style() != NarrationStyle::Off);
}

void TalkingText::Init(View& owner, TalkingView& talker, FontDef& font, const Paragraph& paragraph, const Rect& bounds,
                       Justify justify, VerticalJustify vertical, Quenlow::Color color) {
    Init(owner, talker, talker.TalkingSound(), font, paragraph, bounds, justify, vertical, color);
}

void TalkingText::Init(View& owner, TalkingView& talker, FontDef& font, const Paragraph& paragraph, double maxWidth,
                       Quenlow::Color color) {
    Init(owner, talker, font, paragraph, Rect(maxWidth, owner.Height()), Justify::Left, VerticalJustify::Top, color);
}

void TalkingText::Init(TalkingView& owner, FontDef& font, const Paragraph& paragraph, const Rect& bounds,
                       Justify justify, VerticalJustify vertical, Quenlow::Color color) {
    Init(owner, owner, font, paragraph, bounds, justify, vertical, color);
}

void TalkingText::Init(TalkingView& owner, FontDef& font, const Paragraph& paragraph, double maxWidth,
                       Quenlow::Color color) {
    Init(owner, owner, font, paragraph, maxWidth, color);
}

// Takes the area that the words cover in the view, makes it the bounds of the text and turns the
// positions of the words into offsets from its corner. With the area at 40, a word at 55.6 gets
// the offset 15. A text without words returns early and has no arrow, which is why other methods
// test _playButton.
void TalkingText::PlaceSegments(const Rect& covered, Justify justify, bool showArrow) {
    SetSize(covered.Size());
    Place(covered.X, covered.Y, 100);
    if (_segments.empty())
        return;
    // PlaySprite enlarges the height once more: a font of 20 gives 22, and an arrow 30.03 high.
    _playButton = Make<PlaySprite>(*this, Font()->Height() * 1.1);
    _playButton->MoveWith(this, 0, 0, 0);
    SetShowPlayButton(showArrow);
    for (const Ref<WordSegment>& segment : _segments)
        segment->MoveWith(this, std::trunc(segment->X() - covered.X), segment->Y() - covered.Y, 0);
    // With Left the arrow ends ArrowOffset before the first word, in the room kept free for it.
    // Otherwise it is reckoned from 0 and so hangs out to the left of the text.
    const double first = justify == Justify::Left ? _segments.front()->BoundsWithIcon().X : 0;
    PlaceArrow(first - _playButton->Width() - ArrowOffset);
}

void TalkingText::PlaceArrow(double x) {
    const WordSegment& first = *_segments.front();
    _playButton->Place(x, first.Y() + (first.Height() - _playButton->Height()) / 2);
}

Ref<TalkingView> TalkingText::Talker() const {
    return _talker.Live();
}

Ref<TalkingSound> TalkingText::Sound() const {
    return _sound;
}

Ref<TextResource> TalkingText::Value() const {
    QStringList words;
    for (const Ref<WordSegment>& segment : _segments)
        words += segment->Value()->Text();
    return Make<TextResource>(words.join(' '));
}

void TalkingText::SetValue(TextResource*) {
    Error::WriteLine("TalkingText.Value.set not supported!");
    throw std::logic_error("TalkingText.Value.set not supported!");
}

void TalkingText::SetColor(Quenlow::Color color) {
    Text::SetColor(color);
    for (const Ref<WordSegment>& segment : _segments)
        segment->SetColor(color);
}

void TalkingText::SetTextShadow(bool shadow) {
    Text::SetTextShadow(shadow);
    for (const Ref<WordSegment>& segment : _segments)
        segment->SetTextShadow(shadow);
}

void TalkingText::SetTextBackground(Quenlow::Color color) {
    SetBackColor(color);
    for (const Ref<WordSegment>& segment : _segments)
        segment->SetTextBackground(color);
}

void TalkingText::SetTextHighlightColor(Quenlow::Color color) {
    _textHighlight = color;
    for (const Ref<WordSegment>& segment : _segments)
        segment->TextHighlightColor = color;
}

void TalkingText::SetBackgroundHighlightColor(Quenlow::Color color) {
    _backgroundHighlight = color;
    for (const Ref<WordSegment>& segment : _segments)
        segment->SetBackgroundHighlightColor(color);
}

bool TalkingText::ShowPlayButton() const {
    return _playButton && _playButton->Visible() && _playButton->IsDrawn();
}

void TalkingText::SetShowPlayButton(bool show) {
    if (_playButton)
        _playButton->SetVisible(show);
}

// Walks back until a text has no owner. The links must not form a ring, or the walk would have no
// end.
Ref<TalkingText> TalkingText::FirstLinked() const {
    Ref<TalkingText> first = const_cast<TalkingText*>(this);
    while (const Ref<TalkingText> before = first->_linkOwner.Live())
        first = before;
    return first;
}

void TalkingText::SetLinkToPlayback(TalkingText* next) {
    const Ref<TalkingText> old = LinkToPlayback();
    if (old == next)
        return;
    _linkToPlayback = next;
    // The old follower becomes the head of its own chain. Its owner is cleared before SetRollover,
    // which looks for the head and would otherwise update the arrow of the chain it has just left.
    if (old) {
        old->_linkOwner = nullptr;
        old->SetShowPlayButton(old->Style() != NarrationStyle::Off);
        old->SetRollover(old->Rollover());
    }
    if (next) {
        next->_linkOwner = this;
        next->SetShowPlayButton(false);
    }
    // Sets the same value again for its side effect: the head's arrow is told anew whether its
    // chain is playing, now that other texts belong to it.
    SetRollover(Rollover());
    UpdateAlternateDuration();
    UpdateScanning(old);
}

// Puts the scan order right after a change of links. It climbs to the nearest text that has a
// group of its own, since a follower may be scanned through an earlier one.
void TalkingText::UpdateScanning(TalkingText* unlinked) {
    Ref<TalkingText> scanned = this;
    while (!scanned->ScanParent() && scanned->_linkOwner.Live())
        scanned = scanned->_linkOwner.Live();
    const Ref<ScanGroup> group = scanned->ScanParent();
    if (!group || group->Destroyed() || !group->Contains(scanned))
        return;
    // Added before the words are gathered again: those go in directly behind `scanned` and thus
    // ahead of the unlinked text.
    if (unlinked && !unlinked->ScanParent())
        group->AddAfter(scanned, unlinked);
    scanned->SetScanParent(group);
}

// Works out a later end for a text that runs on into the next one, so that the pause between them
// is heard too. Cleared first, so that no value from an earlier link or style remains.
void TalkingText::UpdateAlternateDuration() {
    _durationAlt.reset();
    const Ref<TalkingText> next = LinkToPlayback();
    if (!next || !_duration.Valid() || Style() != NarrationStyle::Natural)
        return;
    const double pause = next->Duration().AudioStart - _duration.AudioEnd;
    // If this text ends at 10.0 and the next starts at 10.5, the end moves to 10.4, just short of
    // the next word. A pause of 1.2 counts as 1.05 and gives 10.95. A shorter or longer pause than
    // the limits leaves no alternate duration.
    if (pause > 0.13 && pause < 1.3)
        _durationAlt = TimeCode{_duration.AudioStart, _duration.AudioEnd + std::min(pause, 1.05) - 0.1};
}

// Lets other texts run on in the lines of this one, in the given order, and links each to the one
// before. Their words become children of this text, but stay in the segments of their own text,
// which still speaks them.
void TalkingText::AlignOtherTalkingText(const std::vector<Ref<TalkingText>>& others, double width) {
    TextLines lines(_segments, width, _lineHeight);
    Ref<TalkingText> before = this;
    for (const Ref<TalkingText>& other : others) {
        other->MoveWith(this, 0, 0, -1);
        before->SetLinkToPlayback(other);
        before = other;
        for (auto word = other->_segments.begin(); word != other->_segments.end();) {
            TextLines::Words together;
            do {
                (*word)->SetParent(this);
                (*word)->Stretch({});
                together.push_back(*word);
            } while (++word != other->_segments.end() && (*word)->StaysWithPrevious);
            // Words that stay with the one before are tested and placed as one group, so that no
            // line break can part them.
            if (!lines.HasRoomFor(together))
                lines.StartLine(0);
            lines.Add(together);
        }
        lines.MoveRight(Font()->SpaceWidth());
    }
    lines.MoveApart(0);
    if (_playButton)
        PlaceArrow(_playButton->X());
    // Right and bottom edge instead of width and height, because the text keeps its corner: words
    // from 5 to 100 need a width of 100, not 95.
    const Rect covered = lines.Covered();
    SetSize({covered.Right(), covered.Bottom()});
}

// --- Touch and switches ---

bool TalkingText::StopLinked() {
    for (Ref<TalkingText> text = FirstLinked(); text; text = text->LinkToPlayback())
        if (text->IsSpeechPlaying()) {
            text->StopSpeech();
            return true;
        }
    return false;
}

void TalkingText::NoteClick() {
    Quenlow::Window::State<LastClick>().when = Quenlow::Window::Now();
    // The cue of a switch may come from the same recording.
    if (const Ref<Quenlow::Window> window = Window())
        window->ScanManager()->StopScanAudio();
}

void TalkingText::Start() {
    if (const Ref<TalkingView> talker = Talker())
        talker->StopAudio();
    PlaySpeech();
}

void TalkingText::Click() {
    NoteClick();
    // Off while speech is stopped or started, and on again only if this click has started it.
    _highlightScan = false;
    if (!StopLinked() && CanBeRead()) {
        Start();
        _highlightScan = true;
    }
    QueueEvent();
}

void TalkingText::ClickPlay() {
    // A follower without an arrow of its own ignores this; its chain is started from the head.
    if (CanBeRead() && (!_linkOwner.Live() || ShowPlayButton()))
        Click();
}

void TalkingText::SegmentMouseDown(WordSegment* segment, int clicks) {
    NoteClick();
    if (const Ref<TalkingView> talker = Talker())
        talker->OnSegmentClick(segment, clicks);
}

void TalkingText::SetActive(bool active) {
    if (active == _active)
        return;
    _active = active;
    if (!active)
        StopSpeech();
    if (_playButton)
        _playButton->SetActive(active);
    for (const Ref<WordSegment>& segment : _segments)
        segment->SetOpacity(active ? 1 : PlaySprite::InactiveOpacity);
}

void TalkingText::SetRollover(bool rollover) {
    // Comes before the arrow is updated, because SetIsPlaying asks the text for its rollover state
    // to choose the colour.
    Text::SetRollover(rollover);
    const Ref<TalkingText> first = FirstLinked();
    bool playing = false;
    for (Ref<TalkingText> text = first; text; text = text->LinkToPlayback())
        playing |= text->IsSpeechPlaying();
    if (first->_playButton)
        first->_playButton->SetIsPlaying(playing);
}

// Goes on from follower to follower, so the head gives the bounds of its whole chain, arrow
// included.
Rect TalkingText::ActualBounds() const {
    Rect bounds = Text::ActualBounds();
    if (_playButton && _playButton->Visible())
        bounds.Union(_playButton->ActualBounds());
    if (const Ref<TalkingText> next = LinkToPlayback())
        bounds.Union(next->ActualBounds());
    return bounds;
}

Ref<ScanGroup> TalkingText::ScanParent() const {
    return _scanParent.Lock();
}

// Sorts the words that have more to offer into the group, right behind this text and in reading
// order: if the first and third of three words have more, the group holds text, first, third. Null
// only takes the words out of their groups. Followers with a group of their own are left alone.
void TalkingText::SetScanParent(ScanGroup* parent) {
    _scanParent = parent;
    IScannable* before = this;
    for (Ref<TalkingText> text = this; text; text = text->LinkToPlayback()) {
        if (text != this && text->ScanParent())
            continue;
        for (const Ref<WordSegment>& word : text->_segments) {
            if (const Ref<ScanGroup> old = word->ScanParent())
                old->Remove(word);
            if (parent && word->HasMore()) {
                parent->AddAfter(before, word);
                before = word;
            }
        }
    }
}

bool TalkingText::ReadsAllFrom(const WordSegment& word) const {
    // Times of zero mean that the word has no stretch of its own in the recording, so just the
    // whole text can be read.
    const auto [start, end] = word.Time();
    return PlayAllOnClick || (start <= 0.001 && end <= 0.001);
}

bool TalkingText::Explains(const WordSegment& word) const {
    return WantsClick() && (word.Glossary() || (word.HasMore() && !ReadsAllFrom(word)));
}

bool TalkingText::WantsToScan() const {
    return ShowPlayButton() && Active();
}

Ref<NativeSprite> TalkingText::CreateHighlight(Quenlow::Color color) {
    if (!_playButton)
        return Embedded::HighlightRRect10()->CreateHighlight(*this, color);
    // HighlightArea is relative to the arrow and is shifted into the text. An arrow exists only
    // where there are words, so front() is valid below.
    const Rect arrow = _playButton->HighlightArea->OffsetRect(_playButton->X(), _playButton->Y());
    const double firstWord = _segments.front()->BoundsWithIcon().X + Font()->SpaceWidth() / 2;
    const Ref<NativeSprite> frame = CreateFrame(*this, color, arrow, firstWord - arrow.Right());
    frame->SetZ(-1);
    return frame;
}

Ref<NativeSprite> TalkingText::CreateFrame(NativeSprite& owner, Quenlow::Color color, const Rect& area, double room) {
    // The frame is made larger by 1 / scale and then shrunk around its centre, so it still fits
    // the area but has a thinner edge. A room of 8.5 gives 0.5: an area of 40 by 30 gets a frame
    // of 80 by 60 at half size. Even a negative room doesn't go below 0.5.
    const double scale = std::clamp(room / FrameReach, 0.5, 1.0);
    const double width = area.Width / scale, height = area.Height / scale;
    const Ref<Sprite> frame = Embedded::HighlightRRect10()->CreateHighlight(
        owner, color, Rect(area.Center().X - width / 2, area.Center().Y - height / 2, width, height));
    frame->SetScalePivot(BoundsJustify::MiddleCenter);
    frame->SetScale(scale);
    return frame;
}

bool TalkingText::IsAuditoryScanning() const {
    const Ref<Quenlow::Window> window = Window();
    const Ref<Preferences> preferences = window ? window->ProgramPreferences() : nullptr;
    return preferences && preferences->ScanType() != ScanType::Disabled &&
           preferences->AuditoryCue() == AuditoryCueType::Speech;
}

void TalkingText::ScanSelect() {
    if (_playButton && _playButton->AlternativeCommand)
        return _playButton->Press();
    // Speech that is playing is stopped and nothing else happens. A silent text is clicked, unless
    // the scan has just used the text itself as its spoken cue.
    if (!StopLinked() && (!UseTalkingTextAsAuditorySound || !IsAuditoryScanning()))
        Click();
}

Ref<Sound> TalkingText::StartAuditorySound() {
    if (!UseTalkingTextAsAuditorySound && !_scanSpeakSounds.empty())
        return nullptr;
    if (const Ref<TalkingView> talker = Talker())
        talker->StopAudio();
    // A text that is its own cue is heard to the end; otherwise the first phrase is enough.
    const auto endsCue = [this](const Ref<WordSegment>& word) {
        return !UseTalkingTextAsAuditorySound && word->EndsPhrase();
    };
    if (const Ref<Quenlow::Sound> page = PageRecording()) {
        const auto end = std::find_if(_segments.begin(), _segments.end(), [&](const Ref<WordSegment>& word) {
            return endsCue(word) && word->Time().Valid();
        });
        // For a text from 2.0 to 9.0 whose first phrase ends at 4.5, this plays 2.0 to 4.5, or up
        // to 9.0 when no word ends the cue.
        page->Play(Duration().AudioStart, end == _segments.end() ? Duration().AudioEnd : (*end)->Time().AudioEnd);
        return page;
    }
    Ref<Quenlow::Sound> first, last;
    // Without a recording of the page the recorded words are strung together with SetNext.
    // Starting the first sets off the rest, and null is returned if no word has a recording.
    for (Ref<WordSegment> word = NextRecorded(nullptr); word && Window(); word = NextRecorded(word)) {
        const Ref<Quenlow::Sound> sound = Make<Quenlow::Sound>(Owner(), word->Vocabulary());
        if (last)
            last->SetNext(sound);
        else
            first = sound;
        last = sound;
        if (endsCue(word))
            break;
    }
    if (first)
        first->Play();
    return first;
}

void TalkingText::Purge() {
    if (!std::exchange(_purged, true)) {
        SetLinkToPlayback(nullptr);
        StopSpeech();
        // The member is emptied before the segments are purged, so a call that comes back here
        // meanwhile finds none of them.
        for (const Ref<WordSegment>& segment : std::exchange(_segments, {}))
            segment->Purge();
        if (const Ref<PlaySprite> arrow = std::exchange(_playButton, nullptr))
            arrow->Purge();
    }
    Text::Purge();
}

void TalkingText::OnDestroyed() {
    // What goes with its view isn't purged by itself.
    SetLinkToPlayback(nullptr);
    if (IsSpeechPlaying())
        StopSpeech();
    Text::OnDestroyed();
}

}
