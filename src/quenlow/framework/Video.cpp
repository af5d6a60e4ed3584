#include "framework/Video.h"

#include "engine/Image.h"
#include "engine/VideoPlayer.h"
#include "framework/Sprite.h"
#include "framework/View.h"
#include "host/Error.h"
#include "host/ScanManager.h"
#include "host/Window.h"
#include "users/Preferences.h"

namespace Quenlow {

Video::~Video() = default;

void Video::Init(View& view, const QString& filename, const Rect& bounds, bool exitOnClick) {
    _player = Make<Engine::VideoPlayer>(filename);
    const Ref<Engine::Image> screen = Make<Engine::Image>();
    screen->SetSource(Make<Engine::Picture>(*_player->Screen(), filename));
    NativeSprite::Init(view, *screen);
    SetBounds(bounds.IsEmpty() ? Rect(view.Size()) : bounds);
    SetZ(Sprite::TopMost);
    _exitOnClick = exitOnClick;
}

void Video::Play() {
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
    _player->SetPosition(position);
}

void Video::OnFrame() {
    NativeSprite::OnFrame();
    if (_finished)
        return;
    _player->Update();
    Window::DelaySleepTimer({});
    if (!_player->AtEnd())
        return;
    if (const QString problem = _player->Problem(); !problem.isEmpty())
        Error::WriteLine("Video.Play " + problem);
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
    if (_exitOnClick)
        Stop();
    return _exitOnClick;
}

void Video::OnDestroyed() {
    Stop();
    NativeSprite::OnDestroyed();
}

}
