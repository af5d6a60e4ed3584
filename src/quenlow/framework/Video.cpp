/*
 * Shows an engine player's picture as a sprite on top of its view and keeps the film's state in
 * two flags: _finished alone means stopped or over, both mean paused, neither means playing. Init
 * comes first, as it makes the player. Play and Resume meet in Start, OnFrame drives the player
 * and notices the end, and clicks, keys and destruction go through Stop. Scanning stays hushed
 * from Start until Stop or the end, so through a pause, too.
 */
#include "framework/Video.h"

#include "engine/Image.h"
#include "engine/VideoPlayer.h"
#include "files/Error.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "geometry/Colors.h"
#include "host/ScanManager.h"
#include "host/Window.h"
#include "resources/TextResource.h"
#include "resources/VideoResource.h"
#include "users/Preferences.h"

namespace Quenlow {

Video::~Video() = default;

void Video::Init(View& view, const QString& filename, const Rect& bounds, bool exitOnClick, bool exitOnKeydown) {
    _player = Make<Engine::VideoPlayer>(filename);
    const Ref<Engine::Image> screen = Make<Engine::Image>();
    screen->SetSource(Make<Engine::Picture>(*_player->Screen(), filename));
    NativeSprite::Init(view, *screen);
    SetBounds(bounds.IsEmpty() ? Rect(view.Size()) : bounds);
    SetZ(Sprite::TopMost);
    _exitOnClick = exitOnClick;
    _exitOnKeydown = exitOnClick || exitOnKeydown;
}

void Video::Init(View& view, const VideoResource& film, const Rect& bounds, bool exitOnClick, bool exitOnKeydown) {
    Init(view, film.File(), bounds, exitOnClick, exitOnKeydown);
}

void Video::Play() {
    // A paused film skips the Stop, so Play then does the same as Resume.
    if (!_isPaused)
        Stop();
    Start();
}

void Video::Resume() {
    if (_finished)
        Start();
}

void Video::Start() {
    if (Destroyed())
        return;
    _isPaused = _finished = false;
    if (const Ref<Text> message = std::exchange(_error, nullptr))
        message->Purge();
    HushScanning(true);
    _player->Play();
}

void Video::Pause() {
    if (_finished)
        return;
    _player->Pause();
    _isPaused = _finished = true;
}

void Video::Stop() {
    _player->Stop();
    _isPaused = false;
    _finished = true;
    HushScanning(false);
}

void Video::HushScanning(bool hush) {
    const Ref<Quenlow::Window> window = Window();
    const Ref<ScanManager> scan = window ? window->ScanManager() : nullptr;
    const Ref<Preferences> settings = window ? window->ProgramPreferences() : nullptr;
    // Taking the hush back asks no preferences, as they may have changed since the film began.
    if (scan && !hush)
        scan->RemoveQuietDuringPlayback(this);
    else if (scan && settings && settings->AuditoryCue() == AuditoryCueType::Speech &&
             settings->ScanType() == ScanType::SingleSwitch)
        scan->AddQuietDuringPlayback(*this);
}

TimeSpan Video::Duration() const {
    return _player->Duration();
}

TimeSpan Video::Position() const {
    return _player->Position();
}

void Video::SetPosition(TimeSpan position) {
    // Until the film is ready, each position becomes zero: asking for 5 s while Position is still
    // 0 seeks to 0.
    _player->SetPosition(IsVideoReadyToSeek() ? position : TimeSpan());
}

bool Video::IsOk() const {
    return _player->IsReady();
}

bool Video::IsVideoReadyToSeek() const {
    return IsOk() && Duration() > TimeSpan() && Position() > TimeSpan();
}

void Video::Error(const QString& text) {
    if (const Ref<Text> before = std::exchange(_error, nullptr))
        before->Purge();
    const Ref<View> view = Owner();
    if (!view)
        return;
    _error = Make<Text>(*view, Make<TextResource>(text), view->DefaultFont(), Colors::White());
    _error->MoveWith(*this, Sprite::TopMost, BoundsFit::Fit, BoundsJustify::MiddleCenter);
}

void Video::OnFrame() {
    NativeSprite::OnFrame();
    // A film that is paused still shows where it is moved to.
    if (!_finished || _isPaused)
        _player->Update();
    if (_finished)
        return;
    Window::DelaySleepTimer({});
    if (!_player->AtEnd())
        return;
    if (const QString& problem = _player->Problem(); !problem.isEmpty()) {
        _player->Stop();
        Error::WriteLine("Video.Play " + problem);
        Error(problem);
    }
    // After a failure, too, the film counts as finished and Ended is raised. The event comes last,
    // when state and scanning are settled; Stop doesn't raise it.
    _finished = true;
    HushScanning(false);
    Ended();
}

void Video::OnMouseDown(Point mouse, int clicks) {
    if (_exitOnClick)
        Stop();
    NativeSprite::OnMouseDown(mouse, clicks);
}

bool Video::HandleKeyDown(KeyDownEvent&) {
    // A paused film has _finished set as well but still takes the key; one that is stopped or over
    // leaves it alone.
    if (!_exitOnKeydown || (_finished && !_isPaused))
        return false;
    Stop();
    return true;
}

void Video::OnDestroyed() {
    // Takes back the hush that Start may have asked for.
    Stop();
    NativeSprite::OnDestroyed();
}

}
