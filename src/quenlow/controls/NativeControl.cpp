/*
 * Decides which dialog control hears the keys and draws the frame that shows it. All controls
 * share one FocusState, whose holder follows the engine's own selection. Focus selects in the
 * engine first and records the holder only if that worked, while a press on a control changes just
 * the selection and OnFrame catches up with it. HandleKeyDown takes the keys for the holder, and
 * UpdateFocusFrame compares the shared isShown flag with the frame each control wears.
 */
#include "controls/NativeControl.h"

#include "controls/KeyNavigation.h"
#include "engine/Scene.h"
#include "framework/FontDef.h"
#include "framework/Sprite.h"
#include "framework/View.h"
#include "geometry/Colors.h"
#include "host/IScannable.h"
#include "host/KeyEvent.h"
#include "host/ScanManager.h"
#include "host/Window.h"
#include "resources/Embedded.h"
#include "users/Preferences.h"

#include <ranges>

namespace Quenlow {

namespace {

struct FocusState {
    /// The control that has the focus; `NativeControl::FocusControl` tells whether it still counts.
    Weak<NativeControl> holder;
    /// All that had it, the last one at the end.
    std::vector<Weak<NativeControl>> visited;
    /// The keys are in use, and whoever uses them must see who hears them.
    bool isShown = false;
};

FocusState& State() {
    return Window::State<FocusState>();
}

Weak<NativeControl>& Holder() {
    return State().holder;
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

// Asking also tidies up: a holder that is gone or inactive is dropped here, without OnLoseFocus.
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

// Refuses while the engine is busy selecting. The old holder is cleared before the selection, so
// its lost command is queued before the new one's got command; it has lost the focus even if the
// engine then declines this control.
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
    _finished = false;
    // Taking out this control before adding it at the end keeps each one in the list once, with
    // the latest last. Controls that no longer live go at the same time.
    std::erase_if(State().visited, [this](const auto& control) { return control == this || !control.Live(); });
    State().visited.push_back(this);
    OnGetFocus();
}

void NativeControl::ClearFocus() {
    if (const Ref<NativeControl> control = FocusControl())
        control->OnLoseFocus();
    Holder() = nullptr;
}

void NativeControl::RemoveFocus(bool finished) {
    if (Input().IsSelecting())
        return;
    if (HasFocused())
        Input().Select(nullptr);
    // Get is used because FocusControl would drop an inactive holder before OnLoseFocus could run.
    // If another control has the focus by now, its focus stays.
    if (Holder().Get() != this)
        return;
    Holder() = nullptr;
    _finished = finished;
    OnLoseFocus();
}

// Losing the engine's selection alone doesn't end the typing. Only a control that is neither
// selected nor visible gives the focus up here.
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

// Active is read from IgnoreMouse, so this one flag settles both pointer and keys. The shared
// holder isn't touched; the next FocusControl drops it.
void NativeControl::SetActive(bool active) {
    SetIgnoreMouse(!active);
    if (!active && HasFocused() && !Input().IsSelecting())
        Input().Select(nullptr);
}

Ref<NativeControl> NativeControl::LastFocusOf(const View& page) {
    // From the newest to the oldest, so the first match on the page is the one that had the focus
    // last.
    for (const Weak<NativeControl>& visited : std::views::reverse(State().visited)) {
        const Ref<NativeControl> control = visited.Live();
        const Ref<View> view = control ? control->Owner() : nullptr;
        if (view && KeyNavigation::PageOf(*view).Get() == &page)
            return control;
    }
    return nullptr;
}

void NativeControl::OnFrame() {
    // A press has selected it: the next key is for what was pressed last.
    if (HasFocused() && Active() && FocusControl() != this) {
        // The old holder must hear of its loss before it is replaced. TakeFocus is enough, as the
        // engine has selected this control already.
        ClearFocus();
        TakeFocus();
    }
    UpdateFocusFrame();
    NativeSprite::OnFrame();
}

void NativeControl::ShowFocus() {
    State().isShown = true;
}

bool NativeControl::ShowsFocus() const {
    return State().isShown;
}

Ref<NativeControl> NativeControl::VisibleFocus() {
    const Ref<NativeControl> control = FocusControl();
    return control && control->HearsKeys() && control->ShowsFocus() ? control : nullptr;
}

NativeControl::FocusMemory NativeControl::RememberFocus() {
    return {FocusControl(), State().isShown};
}

// Can keep the frame or take it away, but never turns it on: if it was shown when remembered and a
// press has hidden it since, true and false leave it hidden.
void NativeControl::RestoreFocus(const FocusMemory& memory) {
    if (const Ref<NativeControl> control = memory.Holder.Live())
        control->Focus();
    // The pointer may have been used meanwhile.
    State().isShown &= memory.IsShown;
}

Rect NativeControl::FocusArea() const {
    return HighlightArea && !HighlightArea->IsEmpty() ? *HighlightArea : Rect(Size());
}

void NativeControl::UpdateFocusFrame() {
    // The flag is shared, so a press anywhere takes the frame from whichever control wears it.
    if (Input().PointerWentDown())
        State().isShown = false;
    const bool isShown = State().isShown && HearsKeys();
    // Goes on only when the frame must come or go, so the name is said once as it appears and not
    // on every frame.
    if (isShown == bool(_focusFrame))
        return;
    if (!isShown)
        return std::exchange(_focusFrame, nullptr)->Purge();
    _focusFrame = Embedded::FocusFrame()->CreateHighlight(*this, Colors::White(), FocusArea());
    _focusFrame->SceneObject()->SetRaised(true);
    SayName();
}

Ref<IScannable> NativeControl::SpokenItem() {
    return dynamic_cast<IScannable*>(this);
}

void NativeControl::SayName() {
    const Ref<Quenlow::Window> window = Window();
    if (window->ProgramPreferences()->AuditoryRollover() && window->ScanManager()->ScanType() == ScanType::Disabled)
        window->ScanManager()->Name(SpokenItem());
}

bool NativeControl::HearsKeys() const {
    const Ref<View> view = Owner();
    const Ref<Quenlow::Window> window = Window();
    return FocusControl() == this && view && window && window->CanViewAcceptKeydown(*view);
}

bool NativeControl::HandleKeyDown(KeyDownEvent& key) {
    // A holder that the engine has deselected meanwhile is selected again before it gets the key.
    if (!HearsKeys() || (!HasFocused() && !Focus()))
        return false;
    const KeyInfo pressed = key.KeyInfo();
    if (pressed.Equals(Engine::KeyTab)) {
        // Set before moving on, so that the control Tab arrives at wears the frame. If the page
        // has nowhere to go, the key falls through to the control itself.
        ShowFocus();
        if (KeyNavigation::PageOf(*Owner())->OnTabFocus(this, pressed.Modifier != KeyModifiers::Shift))
            return true;
        // There is nothing else to come to.
        if (_focusFrame)
            SayName();
    }
    // A pressing key does nothing while the user can't see what it would press. Other keys are let
    // through, and the frame appears only once one of them was of use.
    if ((key.IsPress() && !ShowsFocus()) || !OnFocusedKeyDown(key))
        return false;
    if (!ShowsFocus())
        ShowFocus();
    return true;
}

Ref<NativeSprite> NativeControl::CreateHighlight(Quenlow::Color color) {
    const Ref<HighlightResource> highlight = HighlightInfo();
    if (!highlight)
        return nullptr;
    return highlight->CreateHighlight(*this, color, HighlightArea);
}

}
