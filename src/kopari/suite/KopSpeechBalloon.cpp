/*
 * Shows words near the bottom of a page, fades them in, has them spoken and fades out when that is
 * over. Init only prepares the sound; OnFrame starts it once the page may speak, then polls
 * IsSpeaking and calls Leave at the end. A null _sound makes OnFrame idle, both for a balloon
 * without speech and for one that is leaving.
 */
#include "suite/KopSpeechBalloon.h"

#include "controls/Caption.h"
#include "engine/Scene.h"
#include "framework/View.h"
#include "motion/Animation.h"
#include "resources/Sound.h"
#include "suite/KopResources.h"

#include <cmath>

namespace Kopari {

using namespace Quenlow;

namespace {

Ref<FontDef> BalloonFont() {
    return Make<FontDef>(*FontResource::LucidaSans(), 20, FontDefStyles::Regular);
}

}

int KopSpeechBalloon::CalcCanvasWidth(const QString& words) {
    constexpr double Margin = 30;
    return int(std::nearbyint(BalloonFont()->MeasureString(words, -1, TextJustify::Left).Width + Margin));
}

void KopSpeechBalloon::Init(View& view, SpeechResource& speech, const CommandInfo& finish) {
    const Ref<Sound> sound = Make<Sound>(&view, &speech);
    sound->SetAuditoryScanningBehavior(AuditoryScanningBehaviorType::PauseScanning);
    Init(view, speech.Text()->NativeText(), sound, finish);
}

void KopSpeechBalloon::Init(View& view, const QString& words, Sound* sound, const CommandInfo& finish) {
    constexpr double LeastHeight = 32, AboveBottom = 20;
    constexpr TimeSpan LongestRead = std::chrono::seconds(4);
    Sprite::Init(view, *KopResources::Graphics::Balloon());
    _finish = finish;
    const Ref<FontDef> font = BalloonFont();
    SetSize({double(CalcCanvasWidth(words)), std::max(LeastHeight, font->Height() + 10)});
    SetCaption(Make<Quenlow::Caption>(Make<TextResource>(words), font));
    SetOpacity(0);
    SetIgnoreMouse(true);
    // A sound whose type is switched off gets its own length as reading time: 2.5 seconds stay
    // 2.5, 6 are cut to 4. Otherwise _minWait stays zero and the sound alone decides.
    if (sound && !sound->IsSoundTypeEnabled())
        _minWait = Quenlow::Engine::Scene::Time() + std::min(sound->TotalDuration(), LongestRead);
    Place((view.Width() - Width()) / 2, view.Height() - Height() - AboveBottom, TopMost);
    // No frame runs through the words.
    SceneObject()->SetRaised(true);
    _sound = sound;
    Fade(1, FadeDuration)->Completed.Add(this, [this] { _isShown = true; });
}

bool KopSpeechBalloon::IsSpeaking() const {
    return Quenlow::Engine::Scene::Time() < _minWait || _sound->IsPlayingAny();
}

void KopSpeechBalloon::OnFrame() {
    Sprite::OnFrame();
    if (!_sound)
        return;
    const Ref<View> page = Owner();
    // A dialog's question would be cut off.
    if (!_started && page && (page->IsActive() || !Sound::IsAnybodySpeaking())) {
        _started = true;
        // While the balloon appears nobody else begins to speak.
        _sound->SetSilenceBefore(std::max(_sound->SilenceBefore(), _isShown ? TimeSpan() : FadeDuration));
        _sound->Play();
    }
    // Without the check of _started, a sound still waiting for a dialog would count as finished,
    // and the balloon would go before a word is said.
    if (_isShown && _started && !IsSpeaking())
        Leave();
}

// Taking _sound away first keeps the next frames from calling Leave again during the fade.
void KopSpeechBalloon::Leave() {
    std::exchange(_sound, nullptr)->Purge();
    Fade(0, FadeDuration)->Completed.Add(this, [this] {
        if (const Ref<View> page = Owner(); page && _finish)
            page->QueueCommand(std::exchange(_finish, {}));
        Purge();
    });
}

// Purging the balloon before Leave silences the sound and skips the finish command, which is
// queued after the fade out.
void KopSpeechBalloon::Purge() {
    if (const Ref<Sound> sound = std::exchange(_sound, nullptr)) {
        sound->Stop();
        sound->Purge();
    }
    Sprite::Purge();
}

}
