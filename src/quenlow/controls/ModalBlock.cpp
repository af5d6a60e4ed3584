/*
 * Sets up a coloured element of the window's default size that starts hidden, and keeps its
 * visible flag and its active state in step.
 */
#include "controls/ModalBlock.h"

#include "framework/LookAndFeel.h"
#include "framework/View.h"
#include "host/Window.h"

namespace Quenlow {

void ModalBlock::Init(Quenlow::Window& window) {
    NativeElement::Init(*CreateImage());
    SetParent(&window);
    SetSize(Window::DefaultSize());
    SetBackColor(LookAndFeel::Colors::ModalBlock());
    SetVisible(false);
}

// It hangs on the window itself, so there is no view to name.
Ref<View> ModalBlock::Owner() const {
    return nullptr;
}

void ModalBlock::SetVisible(bool visible) {
    _visible = visible;
    SetActive(visible);
}

void ModalBlock::SetSiblingIndex(int index) {
    if (!Destroyed())
        SceneObject()->SetSiblingIndex(index);
}

}
