#pragma once

#include "core/Ref.h"
#include "core/TimeSpan.h"

#include <memory>
#include <optional>

namespace Quenlow::Engine {

class Clip;

/// Plays one clip at a time: on the sound device, or, where there is none, in silence that takes the same time.
class Voice : public Object {
public:
    Voice();
    void Init() {}

    /// Gets the machine's sound device ready; false when it has none. Voices use it when the platform says that there
    /// is a sound device.
    static bool OpenDevice();
    /// Stops all sound where it is, or has it go on.
    static void HoldDevice(bool hold);

    const Ref<Engine::Clip>& Clip() const { return _clip; }
    /// Stops what is playing.
    void SetClip(Engine::Clip* clip);
    bool Looping() const { return _looping; }
    void SetLooping(bool looping);
    /// From 0 (silent) to 1 (as recorded).
    double Volume() const { return _volume; }
    void SetVolume(double volume);

    /// In seconds. Once the clip has run out this is its whole length.
    double Position();
    void SetPosition(double seconds);

    /// Plays from the current position on; from the beginning after `Stop()` and after the end.
    void Play();
    void Pause();
    /// Goes on after `Pause()`; nothing else starts.
    void Resume();
    /// Stops and goes back to the beginning.
    void Stop();
    bool IsPlaying();
    bool IsPaused() const { return _state == State::Paused; }

protected:
    ~Voice() override;

private:
    enum class State { Stopped, Playing, Paused };
    class Channel;

    void Begin();
    /// Where it stands by the clock; nothing once the clip has run out.
    std::optional<double> SilentPosition() const;

    Ref<Engine::Clip> _clip;
    bool _looping = false;
    double _volume = 1;

    State _state = State::Stopped;
    /// Where it stands, or stood when it last started to play.
    double _from = 0;
    TimeSpan _startedAt{};
    /// The part of the sound device that it uses while it plays; null in silence.
    std::unique_ptr<Channel> _channel;
};

}
