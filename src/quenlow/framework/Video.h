#pragma once

#include "framework/NativeSprite.h"
#include "host/IKeyDownHandler.h"

namespace Quenlow {

namespace Engine {
class VideoPlayer;
}

/// Plays a film with its sound on the screen. While it plays, the spoken cues of switch scanning are quieter.
class Video : public NativeSprite, public IKeyDownHandler {
public:
    /// Without bounds the film covers its view. One that exits on a click does so on any key, too.
    void Init(View& view, const QString& filename, const Rect& bounds, bool exitOnClick);

    void Play();
    void Pause();
    void Resume();
    void Stop();

    /// Not playing: not started yet, paused, stopped, or at its end.
    bool Finished() const { return _finished; }
    bool IsPlaying() const { return !_finished; }
    bool IsPaused() const { return _isPaused; }
    TimeSpan Duration() const;
    TimeSpan Position() const;
    void SetPosition(TimeSpan position);
    /// Raised when the film has played to its end.
    Event<> Ended;

    void OnMouseDown(Point mouse, int clicks) override;
    bool HandleKeyDown(KeyDownEvent& key) override;
    void OnFrame() override;
    void OnDestroyed() override;

protected:
    ~Video() override;

private:
    void Start();
    /// Has the scanner speak more quietly, or as loudly as before.
    void HushScanning(bool hush);

    Ref<Engine::VideoPlayer> _player;
    bool _exitOnClick = false;
    bool _finished = true;
    bool _isPaused = false;
};

}
