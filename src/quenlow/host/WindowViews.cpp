#include "controls/Alert.h"
#include "controls/Keyboard.h"
#include "controls/ModalBlock.h"
#include "controls/ModalDialog.h"
#include "controls/TextBox.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "framework/LookAndFeel.h"
#include "framework/View.h"
#include "host/EventManager.h"
#include "host/IOverlay.h"
#include "host/IUserListener.h"
#include "host/ScanManager.h"
#include "host/Window.h"

#include <algorithm>
#include <climits>
#include <ranges>

namespace Quenlow {

namespace {

template <class T>
bool Is(const View& view) {
    return dynamic_cast<const T*>(&view);
}

/// The view itself, what holds it, and so on.
template <class Holds>
Ref<View> FindUpward(View* view, Holds holds) {
    Ref<View> at = view;
    while (at && !holds(*at)) {
        const Ref<View> owner = at->Owner();
        at = owner == at ? nullptr : owner;
    }
    return at;
}

bool IsPartOf(const View& view, const View& whole) {
    return FindUpward(const_cast<View*>(&view), [&whole](const View& at) { return &at == &whole; });
}

}

// --- Pages and dialogs ---

void Window::AddView(View& view) {
    if (const Ref<IViewContainer> before = view.ViewContainer())
        before->RemoveView(view);
    view.SetViewContainer(this);
    _views.push_back(&view);
    UpdateZOrder();
    if (_scanManager)
        _scanManager->ResetScanningTimer(ScanningDelay::AfterNewView);
    if (_eventManager)
        _eventManager->AddLink(&view);
    AddUserListener(dynamic_cast<IUserListener*>(&view));
    if (Is<ModalDialog>(view))
        Engine::Scene::Current()->Input().Hand().NoteChange();
}

void Window::RemoveView(View& view) {
    const Ref<View> keep = &view;
    std::erase(_views, keep);
    view.SetViewContainer(nullptr);
    UpdateZOrder();
    if (_eventManager)
        _eventManager->RemoveLink(&view);
    RemoveUserListener(dynamic_cast<IUserListener*>(&view));
}

bool Window::ContainsView(const View& view) const {
    return std::ranges::any_of(_views, [&view](const Ref<View>& other) { return other.Get() == &view; });
}

int Window::GetNextViewZ(bool modal) const {
    return View::GetNextViewZ(_views, modal);
}

Ref<View> Window::TopView() const {
    Ref<View> top;
    for (const Ref<View>& view : _views)
        if (!Is<IOverlay>(*view) && !view->Destroyed() && (!top || view->Z() >= top->Z()))
            top = view;
    return top;
}

Ref<View> Window::TopViewInChildren() const {
    const Ref<View> top = TopView();
    const Ref<View> child = top ? top->TopView() : nullptr;
    return child ? child : top;
}

Ref<View> Window::TopModalDialog() const {
    Ref<View> top;
    for (const Ref<View>& view : _views)
        if (Is<ModalDialog>(*view) && !view->Destroyed() && (!top || view->Z() >= top->Z()))
            top = view;
    return top;
}

bool Window::CanViewAcceptKeydown(const View& view) const {
    for (const Ref<View>& top : std::views::reverse(_views)) {
        if (IsPartOf(view, *top))
            return true;
        if (Is<ModalDialog>(*top))
            return false;
    }
    return false;
}

Ref<Keyboard> Window::GetKeyboard() const {
    for (const Ref<View>& view : std::views::reverse(_views))
        if (const Ref<Keyboard> keyboard = view.As<Keyboard>())
            return keyboard;
    return nullptr;
}

void Window::ProcessZOrder() {
    std::erase_if(_views, [](const Ref<View>& view) { return view->Destroyed(); });
    std::ranges::stable_sort(_views, {},
                             [](const Ref<View>& view) { return Is<Keyboard>(*view) ? INT_MAX : view->Z(); });

    const Ref<View> dialog = TopModalDialog();
    if (_modalBlock) {
        _modalBlock->SetVisible(bool(dialog));
        if (dialog)
            _modalBlock->SetBackColor(Is<Alert>(*dialog) ? LookAndFeel::Colors::ModalAlert()
                                                         : LookAndFeel::Colors::ModalBlock());
    }
    bool active = !dialog;
    // Activating a view may open or close others.
    for (const Ref<View>& view : std::vector(_views)) {
        if (view == dialog) {
            active = true;
            if (_modalBlock)
                _modalBlock->SetSiblingIndex(INT_MAX);
        }
        view->SceneObject()->SetSiblingIndex(INT_MAX);
        if (view->IsActive() == active)
            continue;
        view->SetIsActive(active);
        Engine::Guarded("view activation", [&] { active ? view->OnActivate() : view->OnDeactivate(); });
    }
}

// --- The pointer ---

/// What a press reaches, and where on it.
struct Window::PointerTarget {
    Ref<NativeElement> element;
    Point local;
};

Ref<NativeElement> Window::CapturedMouse() const {
    return _captureMouse.Live();
}

bool Window::CaptureMouse(NativeElement& element) {
    const Ref<NativeElement> captured = CapturedMouse();
    if (!captured)
        _captureMouse = &element;
    return !captured || captured.Get() == &element;
}

void Window::ReleaseMouseCapture(const NativeElement& element) {
    const Ref<NativeElement> captured = CapturedMouse();
    if (!captured || captured.Get() == &element)
        _captureMouse = nullptr;
}

Window::PointerTarget Window::FindPointerTarget(Point mouse) const {
    if (const Ref<NativeElement> captured = CapturedMouse())
        return {captured, mouse - captured->AbsoluteLocation()};
    for (const Ref<View>& view : std::views::reverse(_views)) {
        const Point local = mouse - view->AbsoluteLocation();
        if (!view->Destroyed() && !Is<IOverlay>(*view) && !view->IsPointTransparent(local))
            return {view, local};
    }
    return {};
}

void Window::StartGesture(NativeElement& target, Point mouse) {
    const Ref<View> view = dynamic_cast<View*>(&target);
    _gestureView = view ? view : target.Owner();
    _gesture = {mouse};
}

void Window::ContinueGesture(NativeElement& target, Point mouse) {
    const Ref<View> start = _gestureView.Live();
    const Ref<View> view = dynamic_cast<View*>(&target) ? Ref<View>(dynamic_cast<View*>(&target)) : target.Owner();
    // A stroke belongs to the innermost view that holds all of it.
    const Ref<View> common =
        start ? FindUpward(view, [&start](const View& at) { return IsPartOf(*start, at); }) : nullptr;
    if (!common) {
        EndGesture();
        return;
    }
    _gestureView = common;
    _gesture.push_back(mouse);
}

void Window::EndGesture() {
    _gestureView = nullptr;
    _gesture.clear();
}

bool Window::OfferGesture() {
    if (!FindUpward(_gestureView.Live(), [this](View& view) { return view.OnGesture(_gesture); }))
        return false;
    // Whoever holds the pointer won't hear of the release.
    _captureMouse = nullptr;
    return true;
}

void Window::OnMouseDown(Point mouse) {
    _scanManager->NotePress();
    const PointerTarget target = FindPointerTarget(mouse);
    if (!target.element) {
        EndGesture();
        return;
    }
    StartGesture(*target.element, mouse);
    if (const Ref<Keyboard> keyboard = GetKeyboard(); keyboard && target.element.Get() != keyboard.Get()) {
        const Ref<TextBox> box = keyboard->TextBox();
        if (!box || !box->ActualBounds().Contains(mouse))
            keyboard->Hide();
    }
    target.element->OnMouseDown(target.local, 1);
}

void Window::OnMouseMove(Point mouse) {
    const PointerTarget target = FindPointerTarget(mouse);
    if (!target.element)
        return;
    ContinueGesture(*target.element, mouse);
    target.element->OnMouseMove(target.local);
}

void Window::OnMouseUp(Point mouse) {
    // A press that was lost is no stroke.
    if (mouse.IsEmpty())
        EndGesture();
    const PointerTarget target = FindPointerTarget(mouse);
    if (target.element) {
        ContinueGesture(*target.element, mouse);
        if (!OfferGesture())
            target.element->OnMouseUp(target.local);
    }
    EndGesture();
}

}
