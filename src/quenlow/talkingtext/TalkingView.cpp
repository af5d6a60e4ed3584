/*
 * Plays the recordings of a page and shows one popup at a time over it, with either the
 * explanation of a word or the levels of its music. A press goes through OnSegmentClick, which
 * lets the text of the word do the playing; StopAudio silences the text last given to SetSpeaker
 * and both players. ShowGlossary has to come before PlayGlossary, which plays what the first has
 * set up, and StopGlossary takes the popup down. PeriodicAction moves the marking of an
 * explanation on and turns the page when its time has come.
 */
#include "talkingtext/TalkingView.h"

#include "controls/Button.h"
#include "controls/Popup.h"
#include "framework/CanvasSprite.h"
#include "framework/LookAndFeel.h"
#include "framework/Sprite.h"
#include "host/IOverlay.h"
#include "host/Window.h"
#include "resources/FontResource.h"
#include "resources/Sound.h"
#include "resources/SoundResource.h"
#include "resources/SpriteResource.h"
#include "talkingtext/Glossary.h"
#include "talkingtext/TalkingSound.h"
#include "talkingtext/TalkingText.h"
#include "talkingtext/WordSegment.h"

#include <QScopedValueRollback>

#include <cmath>
#include <stdexcept>

namespace Quenlow {

namespace {

// For two presses that arrive as single clicks while the word still speaks: 200 ms apart reads on,
// 250 ms stops.
constexpr TimeSpan DoublePress = FromMilliseconds(250);
// The music: one column for each frame.
constexpr double MusicHeight = 80, ColumnWidth = 10;
constexpr int Columns = 30, LoudestLevel = 15;
constexpr double PictureSize = 76;
/// Between the edge of a popup and what it shows.
constexpr double PopupMargin = 5;

/// Keys and switches stay with the page, where the word that is explained ends its explanation, too. Whoever silences
/// the program finds the popup also when the page lies in another view.
class TalkingPopup : public Popup, public IOverlay, public ITalking {
public:
    void Init(TalkingView& page, const Rect& place) {
        Popup::Init(*page.Window(), place.X, place.Y, place.Width, place.Height);
        SetName("explanation");
        SetZ(Sprite::TopMost);
        _page = &page;
    }
    void StopAudio() override {
        if (const Ref<TalkingView> page = _page.Live())
            page->StopAudio();
    }

private:
    // Weak, because the page holds the popup in _popup; a strong reference back would let each
    // keep the other alive.
    Weak<TalkingView> _page;
};

/// Where a popup explains a word: under it, or above it where the screen ends.
Rect PlaceBeside(const WordSegment& word, Size popup, double gap) {
    const Rect page = word.Owner()->ActualBounds(), screen = word.Window()->VisibleBounds();
    Rect taken = word.ActualBounds();
    // Taken before the picture joins the area, so the popup centres on the word itself yet keeps
    // clear of the picture.
    const double middle = taken.Center().X;
    if (word.Icon())
        taken.Union(word.Icon()->ActualBounds());
    // On a page from 0 to 800, a popup 310 wide for a word centred at 760 is held back from 605 to
    // 470. The left margin is applied last, so it wins when the popup is too wide for both.
    Rect place(std::max(page.X + 15, std::min(middle - popup.Width / 2, page.Right() - popup.Width - 20)),
               taken.Bottom() + gap, popup.Width, popup.Height);
    if (place.Bottom() > screen.Bottom())
        place.Y = taken.Top() - gap - popup.Height;
    return place.Within(screen);
}

/// Replaces a recording; texts that were made with the old one fall silent.
Ref<TalkingSound> Replace(Ref<TalkingSound>& sound, Ref<TalkingSound> by) {
    if (sound)
        sound->Dispose();
    return sound = std::move(by);
}

}

void TalkingTextEvent::Init(TalkingText& owner, Quenlow::NowPlaying nowPlaying) {
    BaseEvent::Init();
    Owner = &owner;
    NowPlaying = nowPlaying;
}

TalkingView::~TalkingView() = default;

void TalkingView::Init(IViewContainer& owner, double width, double height, Quenlow::HighlightingMode mode,
                       Quenlow::NarrationStyle style) {
    View::Init(owner, width, height);
    Start(mode, style);
}

void TalkingView::Init(IViewContainer& owner, SpriteResource& backdrop, Quenlow::HighlightingMode mode,
                       Quenlow::NarrationStyle style) {
    View::Init(owner, backdrop);
    Start(mode, style);
}

void TalkingView::Start(Quenlow::HighlightingMode mode, Quenlow::NarrationStyle style) {
    SetBackColor(Colors::White());
    _highlightingMode = mode;
    NarrationStyle = style;
}

void TalkingView::SetVolume(int volume) {
    // Checked before anything changes, so a refused value leaves the old volume in place.
    if (volume < 0 || volume > 100)
        throw std::invalid_argument("TalkingView.Volume must be between 0 and 100, inclusively");
    _volume = volume;
    if (_sound)
        _sound->SetVolume(volume);
}

void TalkingView::SetSound(SoundResource* recording) {
    StopAudio();
    Replace(_sound, nullptr);
    if (!Window())
        return;
    _soundResource = recording;
    _sound = Make<Quenlow::TalkingSound>(*this, recording);
    _sound->SetVolume(_volume);
}

Ref<TalkingSound> TalkingView::TalkingSound() {
    StopNextPageTimer();
    return _sound;
}

void TalkingView::SetGlossary(Quenlow::Glossary* glossary) {
    _glossary = glossary;
    // Without a glossary that exists there is no player, which is what ShowGlossary, PlayGlossary
    // and OnSegmentClick test before they explain a word.
    Replace(_glossarySound,
            glossary && glossary->Exists() ? Make<Quenlow::TalkingSound>(*this, glossary->Sound) : nullptr);
}

void TalkingView::SetIconResources(ResourceFile* resources, const QString& folder) {
    _iconResources = resources;
    _iconFolder = folder;
}

Ref<SpriteResource> TalkingView::GetIconResource(const QString& filename) const {
    if (!_iconResources || !_iconResources->VerifyResourceExists(_iconFolder, filename))
        return nullptr;
    return Make<SpriteResource>(_iconResources, _iconFolder, filename);
}

// Ignores the name; a page with typefaces of its own overrides this. TextLayout::FontFor
// dereferences the result, so it must not be null.
Ref<FontResource> TalkingView::LoadSpecialFont(const QString&) {
    return FontResource::LucidaSans();
}

void TalkingView::StopAudio() {
    StopNextPageTimer();
    if (const Ref<TalkingText> text = _speaker.Live())
        text->StopSpeech();
    if (_sound)
        _sound->Stop(false);
    if (_glossarySound)
        _glossarySound->Stop(false);
}

void TalkingView::SetSpeaker(TalkingText& text) {
    // The new speaker is stored before the old one stops, so whatever runs during StopSpeech
    // already finds the new one.
    const Ref<TalkingText> before = std::exchange(_speaker, &text).Live();
    if (before && before != &text)
        before->StopSpeech();
}

void TalkingView::OnSegmentClick(WordSegment* segment, int clicks) {
    const Ref<TalkingText> text = segment ? segment->TalkingTextOwner() : nullptr;
    if (!text || !text->WantsClick())
        return;
    // A hand that trembles would stop at once what it has started.
    const bool readsAll = text->ReadsAllFrom(*segment);
    // Where one press reads everything, a second has no meaning of its own; elsewhere it means
    // reading on, so only a third is dropped.
    if (clicks > (readsAll ? 1 : 2))
        return;
    if (readsAll) {
        if (_popup)
            StopAudio();
        else if (segment->Glossary() && _glossarySound) {
            StopAudio();
            text->PlayGlossary(*segment);
        } else
            text->Click();
    } else if (clicks == 2 && text->Style() != NarrationStyle::Off)
        text->PlayStartingAt(segment);
    else if (!text->IsSpeechPlaying()) {
        StopAudio();
        // Both are set together: once a segment, which isn't null here, matches _lastSegment,
        // _lastClicked has a value to compare.
        _lastClicked = Quenlow::Window::Now();
        _lastSegment = segment;
        text->PlaySingleWord(*segment);
    } else if (segment == _lastSegment.Get() && Quenlow::Window::Now() - *_lastClicked < DoublePress)
        text->PlayStartingAt(segment);
    else
        text->StopSpeech();
}

void TalkingView::QueueEvent(TalkingTextEvent& event) {
    if (const Ref<Quenlow::Window> window = Window())
        window->QueueEvent(&event);
}

// --- Explanations ---

Ref<TalkingText> TalkingView::MakeDefinition(WordSegment& word) {
    // The words of an explanation aren't explained in turn.
    const QScopedValueRollback<bool> withoutGlossary(GlossaryActive, false);
    const Ref<View> owner = word.Owner();
    // Made in the view of the word, because its size must be known before the popup is;
    // ShowGlossary then moves it over. The width is three quarters of that view, rounded down: 815
    // gives 611.
    const Ref<TalkingText> text = Make<TalkingText>(
        *owner, *this, _glossarySound, *_glossary->TextFont, *word.Glossary()->Definition,
        Rect(std::trunc(owner->Width() * 0.75), 50), Justify::Center, VerticalJustify::Top, _glossary->TextColor);
    text->SetTextBackground(_glossary->TextBackground);
    text->SetTextHighlightColor(_glossary->HighlightColor);
    text->SetBackgroundHighlightColor(_glossary->HighlightBackground);
    text->SetWantsClick(false);
    text->SetShowPlayButton(false);
    CloseOnPress(*text);
    return text;
}

void TalkingView::CloseOnPress(NativeElement& explanation) {
    explanation.MouseDown.Add(this, [this](NativeElement&, Point, int) { StopAudio(); });
}

// Overwrites _popup without purging it, so callers run StopGlossary first. They also check
// Window(), which the popup dereferences. Content of 300 by 80 gives 310 by 90.
void TalkingView::OpenPopup(const WordSegment& word, const FontDef& font, Quenlow::Size content) {
    const Quenlow::Size size(content.Width + 2 * PopupMargin, content.Height + 2 * PopupMargin);
    _popup = Make<TalkingPopup>(*this, PlaceBeside(word, size, font.Height() / 3));
}

bool TalkingView::ShowGlossary(WordSegment& word) {
    // Runs before the checks, so an old popup goes even when this word has nothing to show.
    StopGlossary();
    if (!Window() || !_glossary || !_glossarySound || !word.Glossary())
        return false;
    _definition = MakeDefinition(word);
    OpenPopup(word, *_glossary->TextFont, _definition->Size());
    word.Owner()->Remove(_definition);
    _popup->Add(_definition);
    _definition->Place(PopupMargin, PopupMargin, 100);
    return true;
}

bool TalkingView::PlayGlossary() {
    StopAudio();
    if (!_glossarySound || !_definition || _definition->Segments().empty())
        return false;
    // Plays a little more than the words: from 12 to 14.5 becomes 11.95 to 15.5. A first word at
    // 0.02 starts at 0, not before the recording.
    const auto& words = _definition->Segments();
    return _glossarySound->Play(_definition, std::max(0.0, words.front()->Time().AudioStart - 0.05),
                                words.back()->Time().AudioEnd + 1);
}

bool TalkingView::IsGlossaryPlaying() {
    if (!_glossarySound || !_glossarySound->IsPlaying())
        return false;
    // Asking is what moves the marking on, so this has to be called regularly, as PeriodicAction
    // does.
    if (_definition)
        _definition->HighlightWords(ToSeconds(_glossarySound->Position()));
    return true;
}

void TalkingView::StopGlossary() {
    // The members are emptied before anything is stopped or purged, so a call that comes back here
    // meanwhile finds nothing to purge twice.
    const Ref<TalkingText> definition = std::exchange(_definition, nullptr);
    const Ref<Popup> popup = std::exchange(_popup, nullptr);
    _musicCanvas = nullptr;
    if (_glossarySound && _glossarySound->IsPlaying())
        _glossarySound->Stop(false);
    if (definition)
        definition->Purge();
    if (popup)
        popup->Purge();
}

// --- Music ---

bool TalkingView::ShowMusic(WordSegment& word) {
    // Checked first, unlike in ShowGlossary: a word without music leaves an open popup alone.
    if (!Window() || word.MusicSyncInfo.isEmpty())
        return false;
    StopGlossary();
    const double width = Columns * ColumnWidth, left = word.IconResource() ? MusicHeight : 0;
    OpenPopup(word, *word.Font(), {left + width, MusicHeight});
    if (const Ref<Sprite> picture =
            Canvas::GetScaledToFit(*_popup, word.IconResource(), PictureSize, PictureSize, false))
        picture->Place(PopupMargin + (MusicHeight - picture->Width()) / 2,
                       PopupMargin + (MusicHeight - picture->Height()) / 2, 100);
    const Ref<CanvasSprite> levels =
        Make<CanvasSprite>(*_popup, width, MusicHeight, LookAndFeel::Colors::TalkingText::MusicPopup());
    levels->Place(PopupMargin + left, PopupMargin, 0);
    CloseOnPress(*levels);
    _musicCanvas = levels->Canvas();
    _musicCanvas->AddBorder(1, Colors::Black());
    _musicInfo = word.MusicSyncInfo;
    return true;
}

bool TalkingView::UpdateMusic(const Quenlow::Sound& music) {
    const int frame = int(ToSeconds(music.Position()) * TimeCode::FramesPerSecond);
    if (!_popup || !_musicCanvas || frame < 0 || frame >= _musicInfo.size())
        return false;
    _musicCanvas->Clear(LookAndFeel::Colors::TalkingText::MusicPopup());
    for (int column = 0; column < Columns; ++column) {
        // Column 15 stands for the current frame: at frame 100 the columns show 85 to 114. At
        // frame 3 the first twelve lie before the start and stay blank.
        const int at = frame - Columns / 2 + column;
        if (at < 0 || at >= _musicInfo.size())
            continue;
        // Read without a sign, as a char may be signed and 200 would turn negative; here it is
        // capped at 15.
        const int level = std::min(LoudestLevel, int(std::uint8_t(_musicInfo[at])));
        // Level 15 fills the height of 80, level 6 takes 32, and silence still shows a bar of 4.
        const double bar = std::max(4.0, level * MusicHeight / LoudestLevel);
        _musicCanvas->AddRectangle(Rect(column * ColumnWidth, MusicHeight - bar, ColumnWidth, bar), Colors::Black(),
                                   Colors::White());
    }
    return true;
}

// --- Turning the page ---

void TalkingView::StartNextPageTimer(Button& next, TimeSpan delay) {
    Quenlow::Window::DelaySleepTimer(delay);
    // The moment when the page turns, not the delay; a second call replaces the first.
    _nextPageTimer = Quenlow::Window::Now() + delay;
    _nextPageButton = &next;
}

void TalkingView::StopNextPageTimer() {
    _nextPageTimer.reset();
    _nextPageButton = nullptr;
}

void TalkingView::PeriodicAction() {
    // IsGlossaryPlaying has to come first: it marks the words, and an open popup would otherwise
    // keep it from being called.
    if (IsGlossaryPlaying() || _popup)
        StopNextPageTimer();
    else if (_nextPageTimer && Quenlow::Window::Now() > *_nextPageTimer) {
        // Fetched before StopNextPageTimer forgets it. The timer is cleared ahead of the click, so
        // it can't fire twice, and one that the click starts survives.
        const Ref<Button> next = _nextPageButton.Live();
        StopNextPageTimer();
        if (next && Window())
            next->Click(false);
    }
    View::PeriodicAction();
}

void TalkingView::Silence() {
    if (Destroyed())
        return;
    // Stopping needs the players, so they are disposed last. After that a second run, from Purge
    // or OnDestroyed, finds them null.
    StopAudio();
    StopGlossary();
    Replace(_sound, nullptr);
    Replace(_glossarySound, nullptr);
}

void TalkingView::Purge() {
    Silence();
    View::Purge();
}

void TalkingView::OnDestroyed() {
    Silence();
    View::OnDestroyed();
}

}
