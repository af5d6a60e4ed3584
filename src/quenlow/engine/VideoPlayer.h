#pragma once

#include "core/TimeSpan.h"
#include "engine/Texture.h"

class QAudioOutput;
class QMediaPlayer;
class QVideoFrame;
class QVideoSink;

namespace Quenlow::Engine {

/// Plays a film from a file into a texture, with its sound.
class VideoPlayer : public Object {
public:
    VideoPlayer();
    /// A file on disk or in the package.
    void Init(const QString& file);

    const Ref<Texture>& Screen() const { return _screen; }
    /// Brings the film's picture of this moment onto the texture.
    void Update();

    void Play();
    void Pause();
    void Stop();
    /// The file has been read so far that it can play.
    bool IsReady() const;
    /// It has played to its end, or can't be played at all.
    bool AtEnd() const;
    /// Why it can't be played; empty while it can.
    QString Problem() const;

    /// Zero until the file has been read.
    TimeSpan Duration() const;
    TimeSpan Position() const;
    /// At most where the last picture is.
    void SetPosition(TimeSpan position);

protected:
    ~VideoPlayer() override;

private:
    /// Now and then a player stops in the middle without a word, or crawls. It is woken up; if that doesn't help,
    /// whoever waits for the film's end has to go on.
    void WatchPosition();

    Ref<Texture> _screen;
    /// The film's newest picture, until it is on the texture.
    std::unique_ptr<QVideoFrame> _next;
    std::unique_ptr<QAudioOutput> _sound;
    std::unique_ptr<QVideoSink> _pictures;
    std::unique_ptr<QMediaPlayer> _player;
    bool _showsPictures = false;
    qint64 _lastPosition = -1;
    TimeSpan _standingStill{};
    /// Of the file. The player itself forgets it when it is started again.
    QString _problem;
};

}
