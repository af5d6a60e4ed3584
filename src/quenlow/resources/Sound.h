#pragma once

#include "core/Event.h"
#include "core/TimeSpan.h"
#include "framework/NativeObject.h"
#include "host/CommandInfo.h"

#include <optional>

namespace Quenlow {

namespace Engine {
class Voice;
}
class SoundResource;
class View;
class Window;

/// What a sound does while the choices on the screen are spoken to a student who uses one switch.
enum class AuditoryScanningBehaviorType {
    PlayWhileScanning = 0,
    /// Scanning waits until the sound is over.
    PauseScanning = 1,
    /// The sound isn't played, and never finishes.
    SkipPlayback = 2
};

/// Plays one recording, and tells the window when it is over. What can't be heard, because there is no such recording
/// or the user has silenced its kind, is over at once, so that whoever waits for it goes on.
///
/// A sound lives as long as somebody keeps it, and at least until it has finished or was stopped. One voice speaks at a
/// time: a new one cuts off the one before, which counts as finished, with all that was to follow it. Music sinks while
/// anybody speaks.
class Sound : public NativeObject {
public:
    Sound();
    void Init(Quenlow::Window* window, SoundResource* resource);
    /// The sound goes away with the view.
    void Init(View* view, SoundResource* resource);

    /// The shared effects of buttons, messages and scanning.
    static Ref<Sound> Click();
    static Ref<Sound> Beep();
    static Ref<Sound> Blip();
    /// Also in the short pauses before and between words.
    static bool IsAnybodySpeaking();
    /// Tells of each recording of speech that begins, before it cuts off another one.
    static Event<Sound&>& SpeechBegins();

    virtual void Play();
    /// Plays after the sound that it follows, unless that was stopped meanwhile.
    void PlayInTurn();
    /// Plays from one second of the recording to another.
    void Play(double start, double end);
    /// Plays again and again until it is stopped.
    void Loop();
    /// Ends playing without finishing: no command follows, and no next sound.
    virtual void Stop();
    void Pause();
    void Unpause();

    /// In percent of the recording; the user's volume for this kind of sound comes on top.
    int Volume() const { return _volume; }
    void SetVolume(int volume);
    /// Gets evenly louder or softer.
    void VolumeTo(int volume, TimeSpan duration);

    /// Starts when this sound has finished.
    const Ref<Sound>& Next() const { return _next; }
    void SetNext(Sound* next) { _next = next; }
    /// Has each of the sounds follow the one before. Answers the first, null when there are none.
    static Ref<Sound> Chain(const std::vector<Ref<Sound>>& sounds);
    /// Queued on the window when the sound has finished.
    const CommandInfo& FinishCommand() const { return _finishCommand; }
    void SetFinishCommand(const CommandInfo& command) { _finishCommand = command; }
    /// A pause before `Play()` is heard; it belongs to playing.
    TimeSpan SilenceBefore() const { return _silenceBefore; }
    void SetSilenceBefore(TimeSpan silence) { _silenceBefore = silence; }
    /// A pause before the sound counts as finished.
    TimeSpan SilenceAfter() const { return _silenceAfter; }
    void SetSilenceAfter(TimeSpan silence) { _silenceAfter = silence; }
    AuditoryScanningBehaviorType AuditoryScanningBehavior() const { return _auditoryScanningBehavior; }
    void SetAuditoryScanningBehavior(AuditoryScanningBehaviorType value) { _auditoryScanningBehavior = value; }

    virtual bool Finished() const { return !IsPlaying(); }
    /// False while it is paused.
    virtual bool IsPlaying() const;
    /// Whether this sound or one that follows it is playing.
    bool IsPlayingAny() const;
    bool IsPaused() const { return _isPaused; }
    TimeSpan Position() const;
    virtual TimeSpan Duration() const;
    /// With all sounds that follow.
    TimeSpan TotalDuration() const;

    const Ref<SoundResource>& Resource() const { return _resource; }
    bool IsSpeech() const;
    /// Somebody else speaks now in its stead.
    bool IsCutOff() const;
    /// False when the user has silenced sounds of this kind.
    bool IsSoundTypeEnabled() const { return SoundTypeVolume() > 0; }

    bool Destroyed() const override;
    void OnFrame() override;
    void OnDestroyed() override;

protected:
    ~Sound() override;
    /// For sounds that bring their own recording.
    void Init(View* view, int volume);

    Ref<Quenlow::Window> Window() const;
    /// Null once the sound is gone.
    const Ref<Engine::Voice>& Audio() const { return _audio; }

    /// Whether playing may start. Finishes at once what can't be heard.
    bool ReadyPlayback(bool hasRecording);
    /// Finishes after `duration`, but not before the recording has reached `playTo` seconds, if that isn't negative.
    void StartTimer(TimeSpan duration, double playTo);
    virtual void FinishPlayback();
    /// Ends this sound's hold on scanning, and the sound that follows.
    void StopPlayback();

private:
    class FrameLink;
    struct Shared;

    void InitAudio(Quenlow::Window* window, Engine::Node& parent);
    void SetResource(SoundResource* resource);
    void Start(bool looping, double from);
    void TakeTheWord();
    bool IsFollowedBy(const Sound& other) const;
    /// Plays the whole recording, now that it may be heard.
    void Begin();
    void LeaveScanning();
    int SoundTypeVolume() const;
    void ApplyVolume();
    void StepRamp();
    /// Notes that somebody speaks, or has music give way to whoever does.
    void GiveWay(TimeSpan passed);
    /// Notes for how long the recording has been standing still although it should play.
    void WatchPosition();
    /// Whether the recording still has a way to go, and goes it.
    bool IsStillHeard() const;

    Ref<Sound> _next;
    CommandInfo _finishCommand = CommandInfo::Create();
    TimeSpan _silenceBefore{}, _silenceAfter{};
    AuditoryScanningBehaviorType _auditoryScanningBehavior = AuditoryScanningBehaviorType::PlayWhileScanning;
    bool _isPaused = false;
    Weak<Quenlow::Window> _window;
    Ref<Engine::Voice> _audio;
    Ref<SoundResource> _resource;
    /// Keeps the sound while it plays or is paused.
    Ref<Sound> _keep;

    int _volume = 100;
    int _volumeFrom = 100, _volumeTo = 100;
    TimeSpan _volumeFromTime{}, _volumeToTime{};

    /// How much of its loudness music keeps at the moment.
    double _share = 1;

    /// When a pause before the recording ends.
    std::optional<TimeSpan> _begin;
    double _playTo = -1;
    /// When the sound may be over.
    std::optional<TimeSpan> _timer;
    /// What was left of the timer when the sound was paused.
    std::optional<TimeSpan> _paused;
    /// When the next sound was queued. For a while it counts as playing, although it hasn't started yet.
    std::optional<TimeSpan> _nextQueued;
    /// The sound that has called this one.
    Weak<Sound> _before;
    /// When it was last asked to play.
    std::optional<TimeSpan> _played;
    double _lastPosition = 0;
    /// On the clock of sounds.
    TimeSpan _lastWatched{};
    TimeSpan _standingStill{};
};

}
