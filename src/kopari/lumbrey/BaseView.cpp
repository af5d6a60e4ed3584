#include "lumbrey/BaseView.h"

#include "controls/Button.h"
#include "framework/Sprite.h"
#include "host/ScanGroup.h"
#include "lumbrey/LuActivity.h"
#include "lumbrey/LuResources.h"
#include "resources/Embedded.h"

namespace Lumbrey {

using namespace Quenlow;

void BaseView::Init(Kopari::KopWindow& window) {
    Init(window, *LuResources::View::Background());
}

void BaseView::Init(Kopari::KopWindow& window, SpriteResource& backdrop) {
    View::Init(window);
    _kopPrefs = window.Settings();
    _prefs = LuActivity::Preferences(window);
    SetDefaultFont(Make<FontDef>(*FontResource::LucidaSans(), 18, FontDefStyles::Regular));
    SetDefaultFontColor(Colors::Black());
    LayoutBounds = SafeBounds();

    const Ref<Sprite> picture = Make<Sprite>(*this, backdrop);
    picture->Place((Width() - picture->Width()) / 2, 0, 0);
    _exitButton = Make<Button>(*this, Embedded::ExitButton());
    _exitButton->SetScanSpeakSound(LuResources::Speech::Exit());
    _exitButton->Place(210, 50);
    Scanning()->Add(_exitButton);
    SetMainFunction([this] { AfterTransition(); });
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
    View::Purge();
}

}
