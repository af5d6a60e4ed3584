/*
 * Plays a film with Qt's media player and copies its frames into a texture. The video sink leaves
 * the newest frame in `_next`; Update() takes it out, turns it into an image and marks the scene
 * for painting. Update() has to be called steadily, because it also measures how long the film has
 * stood still: that time wakes the player up, and after ten seconds becomes a Problem(), which
 * makes AtEnd() true. Init() comes before everything else, as the other methods use what it makes
 * without a check.
 */
#include "engine/VideoPlayer.h"

#include "engine/Scene.h"
#include "engine/VideoPicture.h"

#include <QAudioOutput>
#include <QMediaMetaData>
#include <QMediaPlayer>
#include <QUrl>
#include <QVideoFrame>
#include <QVideoSink>

#include <algorithm>

namespace Quenlow::Engine {

VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;

void VideoPlayer::Init(const QString& file) {
    _screen = Make<Texture>(1, 1);
    _sound = std::make_unique<QAudioOutput>();
    _pictures = std::make_unique<QVideoSink>();
    _next = std::make_unique<QVideoFrame>();
    _player = std::make_unique<QMediaPlayer>();
    _player->setAudioOutput(_sound.get());
    _player->setVideoSink(_pictures.get());
    QObject::connect(_player.get(), &QMediaPlayer::errorOccurred, _player.get(),
                     [this](QMediaPlayer::Error, const QString& problem) { _problem = "can't play: " + problem; });
    // The player replaces its picture in a thread of its own; here arrives a copy.
    QObject::connect(_pictures.get(), &QVideoSink::videoFrameChanged, _pictures.get(),
                     [this](const QVideoFrame& frame) { *_next = frame; });
    // Set after the connections, so that an error raised while the source is being opened is
    // already heard.
    _player->setSource(QUrl::fromUserInput(file));
    if (file.isEmpty())
        _problem = "can't play: no file";
}

void VideoPlayer::WatchPosition() {
    // A longer frame tells that the whole program stood still.
    constexpr TimeSpan LongestFrame = std::chrono::milliseconds(100), Patience = std::chrono::seconds(1);
    /// In milliseconds. Whoever waits for a film that crawls waits for ever, too.
    constexpr qint64 Progress = 50;
    // `_lastPosition` moves only when 50 ms have come together, so small steps add up. A film that
    // gets 4 ms further in a second has made 40 ms after ten seconds and still counts as standing
    // still.
    const qint64 position = _player->position();
    if (std::abs(position - _lastPosition) >= Progress || _player->playbackState() != QMediaPlayer::PlayingState) {
        _lastPosition = position;
        _standingStill = {};
        return;
    }
    const Ref<Scene> scene = Scene::Current();
    // Compared in whole seconds below: going from 0.98 s to 1.01 s wakes the player, going on to
    // 1.04 s doesn't do it again.
    const TimeSpan before = _standingStill;
    _standingStill += scene ? std::min(scene->FrameDelta(), LongestFrame) : TimeSpan();
    // That wakes it up.
    if (before / Patience != _standingStill / Patience) {
        _player->pause();
        _player->play();
    }
}

void VideoPlayer::Update() {
    // Comes before the early returns: a film that stands still sends no frames, and that is when
    // it must be watched.
    WatchPosition();
    // Leaves an invalid frame behind, so each picture is converted once and an Update() without a
    // new one ends here.
    const QVideoFrame frame = std::exchange(*_next, {});
    if (!frame.isValid())
        return;
    const QImage picture = PictureOf(frame);
    if (picture.isNull()) {
        // A single one that is damaged doesn't matter.
        if (!_showsPictures && _problem.isEmpty())
            _problem = "can't play: its pictures can't be read";
        return;
    }
    _showsPictures = true;
    if (picture.size() != _screen->Size())
        _screen->Resize(picture.width(), picture.height());
    _screen->EditPixels() = picture.convertToFormat(QImage::Format_ARGB32_Premultiplied);
    if (const Ref<Scene> scene = Scene::Current())
        scene->MarkPaint();
}

void VideoPlayer::Play() {
    // Also lifts the problem of standing still, which Problem() works out from this time; one kept
    // in `_problem` stays.
    _standingStill = {};
    _player->play();
}

void VideoPlayer::Pause() {
    _player->pause();
}

void VideoPlayer::Stop() {
    _player->stop();
}

bool VideoPlayer::IsReady() const {
    const QMediaPlayer::MediaStatus status = _player->mediaStatus();
    // InvalidMedia is the last value of the enum, after EndOfMedia, so the comparison alone would
    // let it through.
    return status >= QMediaPlayer::LoadedMedia && status != QMediaPlayer::InvalidMedia;
}

bool VideoPlayer::AtEnd() const {
    return _player->mediaStatus() == QMediaPlayer::EndOfMedia || !Problem().isEmpty();
}

QString VideoPlayer::Problem() const {
    constexpr TimeSpan LongestStandstill = std::chrono::seconds(10);
    return _problem.isEmpty() && _standingStill >= LongestStandstill ? "can't play: it stands still" : _problem;
}

TimeSpan VideoPlayer::Duration() const {
    return std::chrono::milliseconds(_player->duration());
}

TimeSpan VideoPlayer::Position() const {
    return std::chrono::milliseconds(_player->position());
}

void VideoPlayer::SetPosition(TimeSpan position) {
    // At 25 pictures a second a film of 10 s has its last one at 9.96 s. Without a known rate the
    // limit is the whole duration. While the duration is still zero the limit is zero or less, and
    // the outer `max` makes it the beginning.
    const double rate = _player->metaData().value(QMediaMetaData::VideoFrameRate).toDouble();
    const TimeSpan last = Duration() - FromSeconds(rate > 0 ? 1 / rate : 0);
    // A millisecond less would be the picture before.
    _player->setPosition(
        std::chrono::ceil<std::chrono::milliseconds>(std::max(TimeSpan(), std::min(position, last))).count());
}

}
