#include "controls/NativeControl.h"

#include "engine/Scene.h"
#include "framework/Colors.h"
#include "framework/FontDef.h"
#include "framework/Sprite.h"
#include "framework/View.h"
#include "host/KeyEvent.h"
#include "host/Window.h"
#include "resources/HighlightResource.h"

namespace Quenlow {

namespace {

/// The control that has the focus; `NativeControl::FocusControl` tells whether it still counts.
struct FocusHolder {
    Weak<NativeControl> control;
};

Weak<NativeControl>& Holder() {
    return Window::State<FocusHolder>().control;
}

Engine::Input& Input() {
    return Engine::Scene::Current()->Input();
}

}

void NativeControl::Init(View& owner, Engine::Graphic& native, FontDef* font) {
    NativeSprite::Init(owner, native);
    _font = font ? Ref<FontDef>(font) : owner.DefaultFont();
    SetZ(DefaultZ);
    SceneObject()->SetSelectionHandler(this);
}

Ref<NativeControl> NativeControl::FocusControl() {
    const Ref<NativeControl> control = Holder().Live();
    if (control && control->Active())
        return control;
    Holder() = nullptr;
    return nullptr;
}

bool NativeControl::HasFocused() const {
    const Ref<Engine::Node> selected = Input().Selected();
    return selected && selected == SceneObject();
}

bool NativeControl::Focus() {
    if (Input().IsSelecting())
        return false;
    if (FocusControl() != this)
        ClearFocus();
    Input().Select(SceneObject());
    if (!HasFocused())
        return false;
    TakeFocus();
    return true;
}

void NativeControl::TakeFocus() {
    Holder() = this;
    OnGetFocus();
}

void NativeControl::ClearFocus() {
    if (const Ref<NativeControl> control = FocusControl())
        control->OnLoseFocus();
    Holder() = nullptr;
}

void NativeControl::RemoveFocus() {
    if (Input().IsSelecting())
        return;
    if (HasFocused())
        Input().Select(nullptr);
    if (Holder().Get() != this)
        return;
    Holder() = nullptr;
    OnLoseFocus();
}

bool NativeControl::KeyboardCheckFocus() {
    if (FocusControl() != this)
        return false;
    if (HasFocused() || Visible())
        return true;
    Holder() = nullptr;
    OnLoseFocus();
    return false;
}

void NativeControl::OnGetFocus() {
    if (const Ref<View> view = Owner())
        view->QueueCommand(_gotFocus);
}

void NativeControl::OnLoseFocus() {
    if (const Ref<View> view = Owner())
        view->QueueCommand(_lostFocus);
}

void NativeControl::SetActive(bool active) {
    SetIgnoreMouse(!active);
    if (!active && HasFocused() && !Input().IsSelecting())
        Input().Select(nullptr);
}

void NativeControl::OnFrame() {
    if (HasFocused() && !FocusControl())
        TakeFocus();
    if (_focusFrame && FocusControl() != this)
        std::exchange(_focusFrame, nullptr)->Purge();
    NativeSprite::OnFrame();
}

void NativeControl::ShowFocusFrame() {
    if (!_focusFrame)
        _focusFrame = CreateHighlight(Colors::White());
}

bool NativeControl::HandleKeyDown(KeyDownEvent& key) {
    if (FocusControl() != this)
        return false;
    const Ref<View> view = Owner();
    const Ref<Quenlow::Window> window = Window();
    if (!view || !window || !window->CanViewAcceptKeydown(*view))
        return false;
    if (!HasFocused() && !Focus())
        return false;
    const KeyInfo pressed = key.KeyInfo();
    if (pressed.Equals(Engine::KeyTab) && view->OnTabFocus(this, pressed.Modifier != KeyModifiers::Shift)) {
        if (const Ref<NativeControl> next = FocusControl())
            next->ShowFocusFrame();
        return true;
    }
    return OnFocusedKeyDown(key);
}

Ref<NativeSprite> NativeControl::CreateHighlight(Quenlow::Color color) {
    const Ref<HighlightResource> highlight = HighlightInfo();
    if (!highlight)
        return nullptr;
    return highlight->CreateHighlight(*this, color, HighlightArea);
}

}
