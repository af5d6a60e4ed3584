/*
 * Plays stretches of one recording for changing texts and runs a timer for a command. The Sound is
 * made by BaseSound when it is first needed, and then kept. Play ends the speech of the earlier
 * text through Stop before it notes the new caller. For the timer the window's event manager calls
 * PeriodicAction, which queues the command once the time has come.
 */
#include "talkingtext/TalkingSound.h"

#include "framework/View.h"
#include "host/EventManager.h"
#include "host/Window.h"
#include "resources/ResourceFile.h"
#include "resources/Sound.h"
#include "resources/SoundResource.h"
#include "talkingtext/TalkingText.h"

namespace Quenlow {

namespace {

/// Of a file on disk the sound itself finds out.
bool IsThere(const SoundResource& recording) {
    return !recording.File() || recording.File()->VerifyResourceExists(recording.Folder(), recording.Filename());
}

}

void TalkingSound::Init(View& view, SoundResource* resource) {
    _view = &view;
    _resource = resource;
}

TalkingSound::~TalkingSound() {
    if (_sound)
        _sound->Purge();
}

void TalkingSound::Dispose() {
    Stop(true);
    if (const Ref<Sound> sound = std::exchange(_sound, nullptr))
        sound->Purge();
    _resource = nullptr;
    StopTimer();
}

Ref<Sound> TalkingSound::BaseSound() {
    const Ref<View> view = _view.Live();
    // A sound already made is returned as it is; in the other cases _sound is still null, and a
    // later call tries again.
    if (_sound || !_resource || !view || !view->Window() || !IsThere(*_resource))
        return _sound;
    _sound = Make<Sound>(view, _resource);
    _sound->SetVolume(_volume);
    _sound->SetAuditoryScanningBehavior(AuditoryScanningBehaviorType::PauseScanning);
    return _sound;
}

bool TalkingSound::Play(TalkingText* caller, double start, double end) {
    Stop(false);
    const Ref<Sound> sound = BaseSound();
    if (!sound)
        return false;
    sound->Play(start, end);
    _nowPlaying = caller;
    _playsForText = caller;
    return true;
}

void TalkingSound::Stop(bool force) {
    // Forgotten first, because the text stops its recording in turn.
    const Ref<TalkingText> text = std::exchange(_nowPlaying, nullptr).Lock();
    // The flag outlives the text: if that has gone, `text` is null but its sound is still stopped.
    // The exchange stands first so that the flag is cleared with `force`, too.
    if (!std::exchange(_playsForText, false) && !force && !IsPaused())
        return;
    if (text)
        text->StopSpeech();
    if (!_sound)
        return;
    _sound->Stop();
    // A pause left behind would keep IsPaused true, and the next unforced Stop would not return
    // early.
    _sound->Unpause();
}

void TalkingSound::Pause() {
    if (_sound)
        _sound->Pause();
}

void TalkingSound::Unpause() {
    if (_sound)
        _sound->Unpause();
}

bool TalkingSound::IsPaused() const {
    return _sound && _sound->IsPaused();
}

bool TalkingSound::IsPlaying() const {
    return _sound && _sound->IsPlaying();
}

TimeSpan TalkingSound::Position() const {
    return _sound ? _sound->Position() : TimeSpan{};
}

void TalkingSound::SetVolume(int volume) {
    _volume = volume;
    if (_sound)
        _sound->SetVolume(volume);
}

void TalkingSound::StartTimer(double delay, const CommandInfo& command) {
    StopTimer();
    _timerCommand = command;
    _timer = Window::Now() + FromSeconds(delay);
    if (const Ref<View> view = _view.Live(); view && view->Window())
        view->Window()->EventManager()->AddLink(this);
}

void TalkingSound::StopTimer() {
    _timerCommand = {};
    if (!std::exchange(_timer, std::nullopt))
        return;
    if (const Ref<View> view = _view.Live(); view && view->Window())
        view->Window()->EventManager()->RemoveLink(this);
}

void TalkingSound::PeriodicAction() {
    if (!_timer || Window::Now() < *_timer)
        return;
    // Copied before StopTimer empties it; stopping first makes the command come once.
    const CommandInfo command = _timerCommand;
    StopTimer();
    if (const Ref<View> view = _view.Live())
        view->QueueCommand(command);
}

}
