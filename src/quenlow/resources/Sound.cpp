/*
 * Plays a recording through an Engine::Voice and works out, frame by frame, when it is over.
 * Play() clears the earlier state, asks ReadyPlayback(), and then either waits out the silence in
 * _begin or goes through Begin() and Start() to the voice. OnFrame() ends that silence, moves the
 * volume and, once _timer has run out and the recording is no longer heard, calls
 * FinishPlayback(), which queues the finish command and the next sound. Who speaks, and when a
 * voice was last heard, lies in Shared, through which sounds cut each other off and music gives
 * way.
 */
#include "resources/Sound.h"

#include "engine/Clip.h"
#include "engine/Scene.h"
#include "engine/Voice.h"
#include "framework/View.h"
#include "host/ScanManager.h"
#include "host/Window.h"
#include "resources/Embedded.h"
#include "resources/SoundResource.h"
#include "resources/SpeechResource.h"
#include "users/Preferences.h"

#include <algorithm>
#include <stdexcept>

namespace Quenlow {

using namespace std::chrono_literals;

namespace {

/// The next sound of a chain has started by then.
constexpr TimeSpan NextStartsWithin = 1s;
/// A recording that stands still for so long won't go on: the sound device is gone.
constexpr TimeSpan StandstillIsEnd = 2s;
/// What music keeps of its loudness while somebody speaks. It goes there at once, so that the first word is heard, and
/// comes back slowly when nothing more is said.
constexpr double MusicUnderSpeech = 0.2;
constexpr TimeSpan MusicSinksWithin = 100ms, MusicRisesWithin = 2s, PauseBetweenWords = 500ms;
/// The device had its chance in a longer frame, too, but not while the program was in the background.
constexpr TimeSpan LongestFrame = 100ms;

template <class T>
T* Required(T* value, const char* name) {
    if (!value)
        throw std::invalid_argument(std::string("Sound: no ") + name);
    return value;
}

}

/// Brings the frames of the scene to a sound without keeping it: a sound that nobody uses any more goes, and its node
/// with it.
class Sound::FrameLink : public Engine::NodeHandler {
public:
    void Init(Sound& sound) { _sound = &sound; }

    void OnFrame() override {
        // This reference keeps the sound alive to the end of the call, even when _keep was the
        // last other one.
        const Ref<Sound> sound = _sound.Lock();
        if (!sound)
            return;
        sound->OnFrame();
        if (!sound->IsPlaying() && !sound->_paused && !(sound->_audio && sound->_audio->IsPaused()))
            sound->_keep = nullptr;
    }
    void OnDestroyed() override {
        if (const Ref<Sound> sound = _sound.Lock())
            sound->OnDestroyed();
    }

private:
    Weak<Sound> _sound;
};

/// What all sounds of one program share.
struct Sound::Shared {
    Ref<Sound> click, beep, blip;
    /// When something was last heard from a voice.
    std::optional<TimeSpan> spoken;
    /// Who speaks, or spoke last.
    Weak<Sound> speaker;
    Event<Sound&> speechBegins;

    static Ref<Sound> Get(Ref<Sound>& sound, const Ref<SoundResource>& resource) {
        // A shared sound that has been destroyed is made anew at the next call.
        if (!sound || sound->Destroyed())
            sound = Make<Sound>(Quenlow::Window::MainWindow(), resource);
        return sound;
    }
};

Ref<Sound> Sound::Click() {
    return Shared::Get(Quenlow::Window::State<Shared>().click, Embedded::Click());
}

Ref<Sound> Sound::Beep() {
    return Shared::Get(Quenlow::Window::State<Shared>().beep, Embedded::Beep());
}

Ref<Sound> Sound::Blip() {
    return Shared::Get(Quenlow::Window::State<Shared>().blip, Embedded::Blip());
}

bool Sound::IsAnybodySpeaking() {
    const std::optional<TimeSpan>& spoken = Quenlow::Window::State<Shared>().spoken;
    // A voice last heard at 10.0 s counts until just before 10.5 s, so music doesn't rise between
    // two words.
    return spoken && Quenlow::Window::Now() < *spoken + PauseBetweenWords;
}

Event<Sound&>& Sound::SpeechBegins() {
    return Quenlow::Window::State<Shared>().speechBegins;
}

Sound::Sound() = default;

Sound::~Sound() {
    if (SceneObject())
        SceneObject()->Destroy();
}

void Sound::Init(Quenlow::Window* window, SoundResource* resource) {
    InitAudio(window, *Required(window, "window")->SceneObject());
    SetResource(Required(resource, "resource"));
}

void Sound::Init(View* view, SoundResource* resource) {
    Init(view, 100);
    SetResource(Required(resource, "resource"));
}

void Sound::Init(View* view, int volume) {
    const Ref<Quenlow::Window> window = Required(view, "view")->Window();
    InitAudio(window, *view->SceneObject());
    SetVolume(volume);
}

void Sound::InitAudio(Quenlow::Window* window, Engine::Node& parent) {
    NativeObject::Init();
    SceneObject()->SetHandler(Make<FrameLink>(*this));
    SceneObject()->SetParent(&parent);
    SceneObject()->SetSiblingIndex(0);
    _window = window;
    _audio = Make<Engine::Voice>();
}

void Sound::SetResource(SoundResource* resource) {
    _resource = resource;
    // Chosen here from the kind of sound, so SetAuditoryScanningBehavior() has to be called after
    // Init() to last.
    _auditoryScanningBehavior =
        IsSpeech() ? AuditoryScanningBehaviorType::PauseScanning : AuditoryScanningBehaviorType::PlayWhileScanning;
    _audio->SetClip(resource->AudioSource());
}

Ref<Quenlow::Window> Sound::Window() const {
    return _window.Live();
}

bool Sound::Destroyed() const {
    if (NativeObject::Destroyed())
        return true;
    // What is above it may have been purged in this frame.
    for (Ref<Engine::Node> node = SceneObject(); node; node = node->Parent())
        if (node->Destroyed())
            return true;
    return false;
}

void Sound::OnDestroyed() {
    // Stops while there is still a voice to stop. FrameLink holds a reference during this call, so
    // letting go of _keep doesn't end the sound halfway.
    Stop();
    _audio = nullptr;
    _keep = nullptr;
    NativeObject::OnDestroyed();
}

bool Sound::IsSpeech() const {
    return _resource && _resource->Type() == SoundType::Speech;
}

bool Sound::IsCutOff() const {
    const Ref<Sound> speaker = Quenlow::Window::State<Shared>().speaker.Live();
    return IsSpeech() && speaker && speaker != this && speaker->IsPlaying();
}

int Sound::SoundTypeVolume() const {
    const Ref<Quenlow::Window> window = Window();
    const Ref<Preferences> preferences = window ? window->ProgramPreferences() : nullptr;
    // A sound without a resource is neither scaled nor silenced by the user's settings.
    if (!_resource || !preferences)
        return 100;
    switch (_resource->Type()) {
    case SoundType::Effect:
        return preferences->SoundEffectsVolume();
    case SoundType::Music:
        return preferences->MusicVolume();
    case SoundType::Speech:
        return preferences->SpeechVolume();
    default:
        return 100;
    }
}

void Sound::ApplyVolume() {
    // The three factors multiply: music at a share of 0.2, a volume of 50 and a user setting of 80
    // gives the voice 0.08.
    if (_audio)
        _audio->SetVolume(_share * _volume / 100.0 * SoundTypeVolume() / 100.0);
}

void Sound::SetVolume(int volume) {
    // Making all three equal also ends a ramp that is under way.
    _volume = _volumeFrom = _volumeTo = volume;
    ApplyVolume();
}

void Sound::VolumeTo(int volume, TimeSpan duration) {
    // Starts from the present volume, so a ramp that replaces another goes on without a jump.
    _volumeFrom = _volume;
    _volumeTo = volume;
    _volumeFromTime = Quenlow::Window::Now();
    _volumeToTime = _volumeFromTime + duration;
}

void Sound::StepRamp() {
    if (_volumeFrom == _volumeTo)
        return;
    const TimeSpan now = Quenlow::Window::Now();
    // A duration of zero or less jumps to the goal here, which also keeps the division below from
    // dividing by zero.
    if (now >= _volumeToTime || _volumeToTime <= _volumeFromTime) {
        _volume = _volumeFrom = _volumeTo;
        _volumeFromTime = _volumeToTime;
        return;
    }
    // From 100 to 0 in 2 s, after 0.5 s: progress is 0.25, and the volume 100 - 25 = 75.
    const double progress = ToSeconds(now - _volumeFromTime) / ToSeconds(_volumeToTime - _volumeFromTime);
    _volume = _volumeFrom + int(progress * (_volumeTo - _volumeFrom));
}

void Sound::GiveWay(TimeSpan passed) {
    if (!_resource)
        return;
    // A user's recording makes music sink as well, although it doesn't take the word from a
    // speaker.
    if (IsSpeech() || _resource->Type() == SoundType::UserRecording)
        Quenlow::Window::State<Shared>().spoken = Quenlow::Window::Now();
    if (_resource->Type() != SoundType::Music)
        return;
    // The way between full and sunken music is 0.8. A frame of 20 ms gives a step of 0.016, which
    // lowers the share by 0.16 or raises it by 0.008.
    const double step = ToSeconds(passed) * (1 - MusicUnderSpeech);
    _share = IsAnybodySpeaking() ? std::max(MusicUnderSpeech, _share - step / ToSeconds(MusicSinksWithin))
                                 : std::min(1.0, _share + step / ToSeconds(MusicRisesWithin));
}

bool Sound::ReadyPlayback(bool hasRecording) {
    const Ref<Quenlow::Window> window = Window();
    // Noted even if playing is refused below, because IsPlayingAny() of the sound before compares
    // it with the time of queueing.
    _played = Quenlow::Window::Now();
    if (!window || Destroyed())
        return false;
    if (!hasRecording || !IsSoundTypeEnabled()) {
        FinishPlayback();
        return false;
    }
    const Ref<ScanManager> scanning = window->ScanManager();
    if (!scanning || _auditoryScanningBehavior == AuditoryScanningBehaviorType::PlayWhileScanning)
        return true;
    // Refused without FinishPlayback(), so neither the finish command nor the next sound follows.
    if (_auditoryScanningBehavior == AuditoryScanningBehaviorType::SkipPlayback && scanning->SpeaksByItself())
        return false;
    scanning->AddPauseDuringPlayback(*this);
    return true;
}

void Sound::Start(bool looping, double from) {
    _keep = this;
    _standingStill = {};
    _audio->SetLooping(looping);
    _audio->SetPosition(from);
    // A step as long as the whole rise brings the share to its goal at once, up or down, so music
    // doesn't begin loud under a voice and sink only afterwards.
    GiveWay(MusicRisesWithin);
    ApplyVolume();
    if (IsSpeech()) {
        SpeechBegins()(*this);
        TakeTheWord();
    }
    _audio->Play();
}

Ref<Sound> Sound::Chain(const std::vector<Ref<Sound>>& sounds) {
    // The last sound keeps the follower it had, if any.
    for (size_t i = 1; i < sounds.size(); ++i)
        sounds[i - 1]->SetNext(sounds[i]);
    return sounds.empty() ? nullptr : sounds.front();
}

// Walks along the chain until it ends, so a chain must not be closed to a ring.
bool Sound::IsFollowedBy(const Sound& other) const {
    return this == &other || (_next && _next->IsFollowedBy(other));
}

void Sound::TakeTheWord() {
    const Ref<Sound> before = std::exchange(Quenlow::Window::State<Shared>().speaker, this).Live();
    // A sound that plays again, or that comes later in the chain of the last speaker, cuts nobody
    // off.
    if (!before || before->IsFollowedBy(*this) || !before->IsPlayingAny())
        return;
    // The followers go too, each with its finish command, so that whoever waits for one of them
    // goes on. Stop() clears _nextQueued, which makes PlayInTurn() drop a follower that is already
    // queued.
    for (Ref<Sound> sound = before; sound; sound = sound->Next()) {
        sound->Stop();
        sound->LeaveScanning();
        Window()->QueueCommand(sound->_finishCommand);
    }
}

void Sound::Play() {
    Stop();
    if (!ReadyPlayback(_audio && _audio->Clip()))
        return;
    if (_silenceBefore <= TimeSpan())
        return Begin();
    // Nothing is heard yet, so without this a sound that nobody else keeps would be gone before
    // its silence is over.
    _keep = this;
    _begin = Quenlow::Window::Now() + _silenceBefore;
}

void Sound::PlayInTurn() {
    // Taken out, so that it counts for one call. Without a sound before it, this is a plain
    // Play().
    const Ref<Sound> before = std::exchange(_before, nullptr).Live();
    if (!before || before->_nextQueued)
        Play();
}

void Sound::Begin() {
    _begin.reset();
    Start(false, 0);
    // The timer serves those who wait for the end. Without one, IsPlaying() goes by the voice
    // alone.
    if (_finishCommand || _next)
        StartTimer(Duration() + _silenceAfter, _audio->Clip()->Length());
}

void Sound::Play(double start, double end) {
    Stop();
    if (!ReadyPlayback(_audio && _audio->Clip()))
        return;
    Start(false, start);
    // For a recording of 3 s, Play(1, 5) ends at 3 and sets the timer to 2 s. FinishPlayback()
    // stops the voice there, also in the midst of a recording.
    const double playTo = std::min(_audio->Clip()->Length(), end);
    StartTimer(FromSeconds(playTo - start), playTo);
}

void Sound::Loop() {
    Stop();
    if (ReadyPlayback(_audio && _audio->Clip()))
        Start(true, 0);
}

void Sound::StartTimer(TimeSpan duration, double playTo) {
    _keep = this;
    _timer = Quenlow::Window::Now() + duration;
    _paused.reset();
    _playTo = playTo;
    Quenlow::Window::DelaySleepTimer(duration);
}

void Sound::Stop() {
    // Leaves _keep alone; FrameLink lets go of it in a later frame, when nothing plays or is
    // paused.
    _begin.reset();
    _timer.reset();
    _paused.reset();
    _nextQueued.reset();
    if (_audio)
        _audio->Stop();
}

void Sound::Pause() {
    _isPaused = bool(_audio);
    if (!_audio)
        return;
    // Pausing in the silence cuts it short: the recording begins and is halted at once, so that
    // Unpause() has something to resume.
    if (_begin)
        Begin();
    _audio->Pause();
    _paused.reset();
    // A timer due at 12 s and paused at 10 s has 2 s left; unpaused at 30 s, it is due at 32 s.
    if (_timer)
        _paused = *_timer - Quenlow::Window::Now();
}

void Sound::Unpause() {
    if (_audio && _isPaused) {
        _audio->Resume();
        if (_paused && _timer)
            _timer = Quenlow::Window::Now() + *_paused;
        _paused.reset();
    }
    _isPaused = false;
}

void Sound::WatchPosition() {
    const double position = _audio->Position();
    // It also stands still while the program is in the background.
    const TimeSpan now = Engine::Scene::Current()->SoundTime();
    const TimeSpan passed = now - std::exchange(_lastWatched, now);
    // Any movement starts the count again. A frame adds at most 100 ms, so a gap of 5 s doesn't
    // end a sound by itself.
    if (position != std::exchange(_lastPosition, position) || !_audio->IsPlaying())
        _standingStill = {};
    else
        _standingStill += std::min(passed, LongestFrame);
}

bool Sound::IsStillHeard() const {
    // A _playTo of -1 is never ahead of the position, so then the timer alone decides.
    return _audio->IsPlaying() && _audio->Position() < _playTo && _standingStill < StandstillIsEnd;
}

void Sound::OnFrame() {
    NativeObject::OnFrame();
    if (Destroyed())
        return;
    // Comes before IsStillHeard(), which needs the count of this frame, as StepRamp() comes before
    // ApplyVolume().
    WatchPosition();
    StepRamp();
    // Whoever is about to speak has the word already.
    if (_audio->IsPlaying() || _begin) {
        GiveWay(Engine::Scene::Current()->FrameDelta());
        ApplyVolume();
    }
    if (_begin && *_begin <= Quenlow::Window::Now())
        Begin();
    if (_paused || !_timer || *_timer > Quenlow::Window::Now())
        return;
    // The timer is only an estimate. If it runs out at 2.8 s of a recording that plays to 3 s, it
    // gets another 0.2 s.
    if (IsStillHeard()) {
        _timer = Quenlow::Window::Now() + FromSeconds(_playTo - _audio->Position());
        return;
    }
    _timer.reset();
    FinishPlayback();
}

void Sound::FinishPlayback() {
    // Has to come first, since it clears _nextQueued, which is set below.
    Stop();
    const Ref<Quenlow::Window> window = Window();
    if (!window || Destroyed())
        return;
    // Names wait until the whole sentence has been said.
    if (!_next)
        LeaveScanning();
    window->QueueCommand(_finishCommand);
    if (!_next)
        return;
    _nextQueued = Quenlow::Window::Now();
    // Lets PlayInTurn() see whether this sound was stopped between queueing and playing.
    _next->_before = this;
    window->QueueCommand(Quenlow::Window::Command::PlaySound().SubCommand(_next));
}

void Sound::StopPlayback() {
    LeaveScanning();
    if (_next)
        _next->Stop();
}

void Sound::LeaveScanning() {
    const Ref<Quenlow::Window> window = Window();
    if (!window || !window->ScanManager())
        return;
    window->ScanManager()->RemovePauseDuringPlayback(this);
    window->ScanManager()->RemoveQuietDuringPlayback(this);
}

bool Sound::IsPlaying() const {
    // The silences before and after count as playing, through _begin and _timer.
    return !_paused && (_begin || _timer || (_audio && _audio->IsPlaying()));
}

bool Sound::IsPlayingAny() const {
    if (IsPlaying())
        return true;
    if (!_next)
        return false;
    // Bridges the gap between queueing and playing. A follower queued at 10 s counts until 11 s at
    // the latest; once it was asked to play, it answers for itself.
    if (_nextQueued && Quenlow::Window::Now() < *_nextQueued + NextStartsWithin && _next->_played < _nextQueued)
        return true;
    return _next->IsPlayingAny();
}

TimeSpan Sound::Position() const {
    return FromSeconds(_audio ? _audio->Position() : 0);
}

TimeSpan Sound::Duration() const {
    return FromSeconds(_audio && _audio->Clip() ? _audio->Clip()->Length() : 0);
}

TimeSpan Sound::TotalDuration() const {
    // Adds up the recordings only; the silences before and after them are left out.
    return Duration() + (_next ? _next->TotalDuration() : TimeSpan());
}

}
