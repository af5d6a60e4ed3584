#include "lumbrey/SplashScreen.h"

#include "controls/Button.h"
#include "host/EventManager.h"
#include "lumbrey/LuResources.h"

namespace Lumbrey {

using namespace Quenlow;

void SplashScreen::Init(Kopari::KopWindow& window) {
    BaseView::Init(window, *LuResources::Graphics::Splash());
    ExitButton()->SetVisible(false);
}

void SplashScreen::OnMouseDown(Point mouse, int clicks) {
    BaseView::OnMouseDown(mouse, clicks);
    // The dialog is there already, and the press went beside it.
    if (!IsActive())
        return;
    if (const Ref<Quenlow::Window> window = Window()) {
        // The one that was to come by itself must not open a second dialog.
        window->EventManager()->FlushEvents(EventType::Command);
        QueueCommand(Window::Command::Login());
    }
}

}
