#pragma once

#include "framework/NativeSprite.h"
#include "host/IKeyDownHandler.h"

namespace Quenlow {

namespace Engine {
class VideoPlayer;
}
class VideoResource;

/// Plays a film with its sound on the screen. While it plays, the spoken cues of switch scanning are quieter.
class Video : public NativeSprite, public IKeyDownHandler {
public:
    /// Without bounds the film covers its view. One that exits on a click does so on any key, too.
    void Init(View& view, const QString& filename, const Rect& bounds, bool exitOnClick, bool exitOnKeydown = false);
    /// A film of the package.
    void Init(View& view, const VideoResource& film, const Rect& bounds, bool exitOnClick, bool exitOnKeydown = false);

    void Play();
    void Pause();
    void Resume();
    void Stop();

    /// Not playing: not started yet, paused, stopped, or at its end.
    bool Finished() const { return _finished; }
    bool IsPlaying() const { return !_finished; }
    bool IsPaused() const { return _isPaused; }
    /// Whether the film has been found and can play.
    bool IsOk() const;
    /// Only a film that shows its pictures already can jump; before that it begins at its start.
    bool IsVideoReadyToSeek() const;
    TimeSpan Duration() const;
    TimeSpan Position() const;
    void SetPosition(TimeSpan position);
    /// Raised when the film has played to its end.
    Event<> Ended;

    /// Writes a message across the film.
    void Error(const QString& text);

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
    Ref<Text> _error;
    bool _exitOnClick = false;
    bool _exitOnKeydown = false;
    bool _finished = true;
    bool _isPaused = false;
};

}
