#include "lumbrey/BaseView.h"

#include "controls/Button.h"
#include "framework/Sprite.h"
#include "host/ScanGroup.h"
#include "lumbrey/LuActivity.h"
#include "lumbrey/LuResources.h"
#include "resources/Embedded.h"

#include <cmath>

namespace Lumbrey {

using namespace Quenlow;

namespace {

/// Of a hand that taps several times in a row, at most.
constexpr auto BetweenTaps = std::chrono::milliseconds(700);

}

void BaseView::Init(Kopari::KopWindow& window) {
    Init(window, *LuResources::View::Background());
}

void BaseView::Init(Kopari::KopWindow& window, SpriteResource& backdrop) {
    KopView::Init(window);
    _prefs = LuActivity::Preferences(window);
    SetDefaultFont(Make<FontDef>(*FontResource::LucidaSans(), 18, FontDefStyles::Regular));
    SetDefaultFontColor(Colors::Black());
    LayoutBounds = SafeBounds();

    _backdrop = Make<Sprite>(*this, backdrop);
    _backdrop->Place((Width() - _backdrop->Width()) / 2, 0, 0);
    // It is wide enough for every screen.
    _backdrop->SetClippedByView(false);
    _exitButton = Make<Button>(*this, Embedded::ExitButton());
    _exitButton->SetScanSpeakSound(LuResources::Speech::Exit());
    _exitButton->Place(210, 50);
    Scanning()->Add(_exitButton);
    SetMainFunction([this] { AfterTransition(); });
    ExpectNewTaps();
}

void BaseView::ScaleView(const Rect& bounds) {
    const bool byWidth = std::abs(Width() - bounds.Width) > std::abs(Height() - bounds.Height);
    _backdrop->SetClippedByView(true);
    SetScale(byWidth ? bounds.Width / Width() : bounds.Height / Height());
}

void BaseView::ExpectNewTaps() {
    _newTapsFrom = Window::Now() + BetweenTaps;
    _tapsGoOn = false;
}

void BaseView::OnMouseDown(Point mouse, int clicks) {
    KopView::OnMouseDown(mouse, clicks);
    _tapsGoOn = Window::Now() < _newTapsFrom;
    if (_tapsGoOn)
        _newTapsFrom = Window::Now() + BetweenTaps;
}

bool BaseView::TapsGoOn() const {
    return _tapsGoOn && Window::Now() < _newTapsFrom;
}

bool BaseView::HandleCommand(const CommandInfo& command) {
    if (command != _exitButton->Command())
        return false;
    QueueCommand(ExitCommand);
    return true;
}

void BaseView::PauseScanning(bool pause, ScanningDelay delay) {
    const Ref<Quenlow::Window> window = Window();
    if (!window || _scanningPaused == pause)
        return;
    _scanningPaused = pause;
    window->ScanManager()->SetPaused(pause);
    if (pause)
        return;
    if (delay == ScanningDelay::Reset)
        window->ScanManager()->ResetScanning();
    else
        window->ScanManager()->ResetScanningTimer(delay);
}

void BaseView::ResetScanning() {
    if (const Ref<Quenlow::Window> window = Window())
        window->ScanManager()->ResetScanning();
}

void BaseView::Purge() {
    // Whatever a derived page waits for, the next one must be scanned.
    BaseView::PauseScanning(false);
    KopView::Purge();
}

}
