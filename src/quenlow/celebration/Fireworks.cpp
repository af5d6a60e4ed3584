/*
 * Shows a message box with a firework display over its whole area, starting with 5 fireworks and
 * replacing them until 75 have ended.
 */
#include "celebration/Fireworks.h"

#include "framework/Text.h"

namespace Quenlow {

void Fireworks::Init(Quenlow::Window& window, TextResource* title, TextResource* message, const CommandInfo& ok) {
    MessageBox::Init(window, title, message, ok, {}, Wording::OkCancel);
    _display = Make<Quenlow::FireworkDisplay>(*this, Rect(Size()), 5, 75, CommandInfo::Create(), 10);
    SetTextColor(Colors::White());
}

void Fireworks::Purge() {
    // Purged first, while the view it draws on is still intact.
    if (const Ref<Quenlow::FireworkDisplay> display = std::exchange(_display, nullptr))
        display->Purge();
    MessageBox::Purge();
}

}
