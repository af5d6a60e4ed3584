/*
 * Keeps a page's speech, its effect and the question whether to stop. Queued clips form a chain
 * that hangs from _speech while their words gather in _speechText; PlaySpeech hands both to a new
 * balloon, which does the playing. StopSpeech clears the chain, the words, the balloon and the
 * watched display together, so the next sentence starts from nothing. Clips have to be queued
 * first, as PlaySpeech does nothing with an empty queue.
 */
#include "suite/KopView.h"

#include "controls/MessageBox.h"
#include "host/Window.h"
#include "motion/Animation.h"
#include "resources/Sound.h"
#include "suite/Amount.h"
#include "suite/KopSpeechBalloon.h"
#include "suite/SpokenAmount.h"

namespace Kopari {

using namespace Quenlow;

namespace {

void Pulse(NativeElement& element, Point center) {
    constexpr TimeSpan Duration = std::chrono::milliseconds(500);
    element.SetScaleCenter(center);
    const Ref<ScaleAnimation> pulse = Make<ScaleAnimation>(element, Duration, 1.1, 1.0);
    pulse->SetAutoReverse(true);
    pulse->Begin();
}

/// A box in front of the page that reads itself out. Without a second command it can only be confirmed.
Ref<MessageBox> OpenBox(const View& page, TextResource* text, const std::vector<Ref<SpeechResource>>& speech,
                        const CommandInfo& ok, const CommandInfo& cancel) {
    const Ref<MessageBox> box = Make<MessageBox>(*page.Window(), SystemLanguage::User::Warning(), text, ok, cancel,
                                                 MessageBox::Wording::OkCancel);
    box->SetStartupSound(SpokenAmount::Chain(*box, speech));
    return box;
}

}

void KopView::Init(Quenlow::Window& owner) {
    View::Init(owner);
    _settings = owner.ProgramPreferences().As<KopPreferences>();
}

void KopView::Init(Quenlow::Window& owner, SpriteResource& backdrop) {
    Init(owner);
    AddBackdrop(backdrop);
}

// Below a dollar the leading zero is dropped: 25 cents give "$ .25", while 105 give "$ 1.05".
QString KopView::AmountToString(int cents) {
    return "$ " + Figures(cents).mid(cents < 100 ? 1 : 0);
}

// Follows the chain to its end at this moment. A finish command belongs on the result after the
// last clip is queued, or it comes too early.
Ref<Sound> KopView::GetLastSoundInSpeechQueue() const {
    Ref<Sound> last = _speech;
    while (last && last->Next())
        last = last->Next();
    return last;
}

Ref<Sound> KopView::QueueSpeech(SpeechResource& speech, bool skipText) {
    // What has been said is over: nothing can follow it.
    if (_speech && _speech->Destroyed())
        StopSpeech();
    const Ref<Sound> sound = Make<Sound>(this, &speech);
    const bool isFirst = !_speech;
    if (isFirst)
        _speech = sound;
    else
        GetLastSoundInSpeechQueue()->SetNext(sound);
    if (!skipText)
        _speechText = (isFirst ? QString() : _speechText + ' ') + speech.Text()->NativeText();
    return sound;
}

void KopView::QueueSpeechDigit(int number, bool skipText) {
    if (number >= 0 && number <= 99)
        QueueSpeech(*SpokenAmount::Number(number), skipText);
}

void KopView::QueueSpeechAmount(int cents) {
    if (cents < 0 || cents > SpokenAmount::MostCents)
        return;
    if (cents == 0) {
        QueueSpeech(*KopResources::Sounds::Numbers::Nothing());
        return;
    }
    // The clips go in without their words, since the balloon shows the amount in figures: 105
    // cents add "$1.05" once.
    for (const Ref<SpeechResource>& clip : SpokenAmount::Clips(cents))
        QueueSpeech(*clip, true);
    _speechText += " $" + Figures(cents);
}

void KopView::PlaySpeech() {
    constexpr double FromEdge = 8;
    if (!_speech)
        return;
    // Joined pieces can leave a space before a comma: "$1.05 , please" becomes "$1.05, please".
    _speechText = _speechText.simplified().replace(" ,", ",");
    // Speech waits for the running effect. The balloon may lengthen this silence for its fade but
    // doesn't shorten it: 900 ms stay 900, 100 become 250.
    _speech->SetSilenceBefore(FxTimeLeft());
    _speechBalloon = Make<KopSpeechBalloon>(*this, _speechText, _speech);
    // A narrow screen shows all words, too.
    const Rect screen = VisibleBounds().InflateRect(-FromEdge);
    const double width = _speechBalloon->Width();
    // The right edge is kept first, then the left one wins. With a range from 8 to 792, a width of
    // 300 and a middle of 700, 550 is pulled back to 492; a balloon wider than the range starts at
    // 8.
    const double x = std::min(MiddleOfBalloon() - width / 2, screen.Right() - width);
    _speechBalloon->SetLocation({std::max(x, screen.X), _speechBalloon->Y()});
}

void KopView::PlaySpeech(const QString& label) {
    _speechText = label;
    PlaySpeech();
}

void KopView::SpeechTells(Amount& display) {
    _told = &display;
}

void KopView::OnAmountChanged(const Amount& display) {
    if (_told.Get() == &display)
        StopSpeech();
}

void KopView::StopSpeech() {
    _told = nullptr;
    for (Ref<Sound> sound = std::exchange(_speech, nullptr); sound; sound = sound->Next()) {
        sound->Stop();
        sound->Purge();
    }
    if (const Ref<KopSpeechBalloon> balloon = std::exchange(_speechBalloon, nullptr))
        balloon->Purge();
    _speechText.clear();
}

void KopView::PlayFx(SoundResource& effect, const CommandInfo& finish) {
    StopFx();
    _fx = Make<Sound>(this, &effect);
    _fx->SetFinishCommand(finish);
    _fx->Play();
}

TimeSpan KopView::FxTimeLeft() const {
    return _fx && _fx->IsPlaying() ? _fx->Duration() - _fx->Position() : TimeSpan();
}

void KopView::StopFx() {
    if (const Ref<Sound> effect = std::exchange(_fx, nullptr)) {
        effect->Stop();
        effect->Purge();
    }
}

void KopView::PulseSprite(Amount& display) {
    Pulse(display, {75, display.Height() / 2});
}

void KopView::PulseSprite(NativeSprite& sprite) {
    Pulse(sprite, {sprite.Width() / 2, sprite.Height() / 2});
}

void KopView::AskToStop(const CommandInfo& yes) {
    // Noted before the box opens with its own speech. OnActivate uses the note once, to ask again
    // when the page is back in front.
    _isCutOff = _speech && _speech->IsPlayingAny();
    const Ref<SpeechResource> question = KopResources::Sounds::AreYouSureYouWantToStop();
    _question = OpenBox(*this, question->Text(), {question}, yes, CommandInfo::Create());
}

void KopView::Warn(TextResource* text, const std::vector<Ref<SpeechResource>>& speech) {
    OpenBox(*this, text, speech, CommandInfo::Create(), {});
}

void KopView::OnActivate() {
    View::OnActivate();
    if (std::exchange(_isCutOff, false))
        AskAgain();
}

void KopView::Purge() {
    // The question is held weakly, as it may have closed by itself; one that is still open has to
    // go along with its page.
    if (const Ref<MessageBox> question = _question.Live())
        question->Purge();
    StopSpeech();
    StopFx();
    View::Purge();
}

}
