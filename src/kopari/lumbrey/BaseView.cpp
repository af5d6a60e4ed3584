/*
 * Sets up what the activity's pages share: backdrop, preferences, default font and an exit button.
 * A press on that button comes back through HandleCommand, which queues ExitCommand in its place;
 * other commands are left to the caller. The page also remembers whether it has paused scanning,
 * and Purge lifts that pause.
 */
#include "lumbrey/BaseView.h"

#include "framework/Sprite.h"
#include "lumbrey/LuActivity.h"
#include "lumbrey/LuResources.h"
#include "resources/Embedded.h"
#include "suite/KopButton.h"

#include <cmath>

namespace Lumbrey {

using namespace Quenlow;

void BaseView::Init(Kopari::KopWindow& window) {
    Init(window, *LuResources::View::Background());
}

void BaseView::Init(Kopari::KopWindow& window, SpriteResource& backdrop) {
    KopView::Init(window);
    _backdrop = AddBackdrop(backdrop);
    _prefs = LuActivity::Preferences(window);
    SetDefaultFont(Make<FontDef>(*FontResource::LucidaSans(), 18, FontDefStyles::Regular));
    SetDefaultFontColor(Colors::Black());
    LayoutBounds = SafeBounds();

    _exitButton = Make<Kopari::KopButton>(*this, Embedded::ExitButton(), LuResources::Speech::Exit(),
                                          CommandInfo::Create(), KeyInfo::Escape());
    _exitButton->Place(210, 50);
    SetMainFunction([this] { AfterTransition(); });
}

void BaseView::ScaleView(const Rect& bounds) {
    // One scale serves both directions, taken from the side that differs by more units. For 800 by
    // 600 into 400 by 450 that is the width, so the scale is 0.5 and the page becomes 400 by 300.
    const bool byWidth = std::abs(Width() - bounds.Width) > std::abs(Height() - bounds.Height);
    SceneObject()->SetClips(true);
    SetScale(byWidth ? bounds.Width / Width() : bounds.Height / Height());
}

bool BaseView::HandleCommand(const CommandInfo& command) {
    if (command != _exitButton->Command())
        return false;
    QueueCommand(ExitCommand);
    return true;
}

void BaseView::PauseScanning(bool pause, ScanningDelay delay) {
    const Ref<Quenlow::Window> window = Window();
    // Repeating the present state does nothing, so a second resume doesn't restart the scanning.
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

// The qualified call passes over a derived page's override. It comes before the base class's Purge
// because PauseScanning does nothing without a window.
void BaseView::Purge() {
    // Whatever a derived page waits for, the next one must be scanned.
    BaseView::PauseScanning(false);
    KopView::Purge();
}

}
