/*
 * Declares a message box that holds a firework display, made in Init and purged together with the
 * box.
 */
#pragma once

#include "celebration/FireworkDisplay.h"
#include "controls/MessageBox.h"

namespace Quenlow {

/// Congratulates with fireworks over the whole message.
class Fireworks : public MessageBox {
public:
    void Init(Quenlow::Window& window, TextResource* title, TextResource* message, const CommandInfo& ok);

    // Null before Init and after Purge.
    const Ref<Quenlow::FireworkDisplay>& FireworkDisplay() const { return _display; }
    void Purge() override;

private:
    Ref<Quenlow::FireworkDisplay> _display;
};

}
