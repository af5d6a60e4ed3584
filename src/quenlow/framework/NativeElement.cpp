/*
 * Joins the program's tree of elements to the engine's scene objects, and handles placement,
 * visibility, effects, animations and mouse events for each element. SetParent keeps both trees in
 * step, while geometry is read from and written to the scene object. Changes of Z only mark the
 * parent; its OnLateFrame then sorts the children once, after OnFrame has advanced the animations.
 * When an element is destroyed it lets go of its animations, its children and its parent.
 */
#include "framework/NativeElement.h"

#include "engine/Image.h"
#include "engine/Scene.h"
#include "framework/LookAndFeel.h"
#include "framework/View.h"
#include "geometry/RectUtils.h"
#include "host/Window.h"
#include "motion/Animation.h"

#include <algorithm>
#include <cmath>

namespace Quenlow {

namespace UiPlacement {

// The enumerators must run row by row from the top left, three to a row. Pivots count upwards, so
// the top row has y = 1: index 5 is column 2 of row 1 and gives (1, 0.5).
QPointF JustifyToPivot(BoundsJustify justify) {
    const int index = int(justify);
    return {0.5 * (index % 3), 1 - 0.5 * (index / 3)};
}

// Turns the upward pivot into a point whose y grows downwards. In bounds (10, 20, 100, 50) the
// pivot (0.5, 1) is the point (60, 20), the middle of the top edge.
Point PivotToPoint(QPointF pivot, const Rect& bounds) {
    return {bounds.Left() + bounds.Width * pivot.x(), bounds.Bottom() - bounds.Height * pivot.y()};
}

// The reverse of PivotToPoint: in bounds (10, 20, 100, 50) the point (35, 30) gives (0.25, 0.8). A
// side shorter than 0.001 would divide by almost nothing, so it yields the left or top edge
// instead.
QPointF PointToPivot(Point point, const Rect& bounds) {
    constexpr double Flat = 0.001;
    return {std::abs(bounds.Width) < Flat ? 0 : (point.X - bounds.X) / bounds.Width,
            std::abs(bounds.Height) < Flat ? 1 : (bounds.Height - (point.Y - bounds.Y)) / bounds.Height};
}

}

NativeElement::NativeElement() = default;
NativeElement::~NativeElement() = default;

void NativeElement::Init(Engine::Graphic& native) {
    NativeObject::Init();
    SceneObject()->Show(&native);
}

Ref<Engine::Graphic> NativeElement::CreateImage() {
    return Make<Engine::Image>();
}

Ref<Engine::Graphic> NativeElement::Native() const {
    return SceneObject()->Shown();
}

Ref<Window> NativeElement::Window() const {
    if (Destroyed())
        return nullptr;
    // Looks through the owner first, then the parent, and remembers the result weakly. When
    // nothing is found the next call searches again.
    if (!_window) {
        const Ref<View> owner = Owner();
        const Ref<NativeElement> parent = Parent();
        // A view may be its own owner; asking it again would recurse without end.
        if (owner && owner.Get() != this)
            _window = owner->Window();
        if (!_window && parent)
            _window = parent->Window();
    }
    return _window.Lock();
}

void NativeElement::SetParent(NativeElement* parent) {
    // The old parent's list may hold the last reference, so this one keeps the element alive until
    // the method returns.
    const Ref<NativeElement> self = this;
    const Ref<NativeElement> before = Parent();
    if (before && before.Get() != parent) {
        std::erase_if(before->_children, [this](const Ref<NativeElement>& child) { return child.Get() == this; });
        before->_updateZ = true;
    }
    _parent = parent;
    // What is made for a page that has closed meanwhile has nothing above it that would end it.
    if (parent && parent->Destroyed() && !SceneObject()->Parent())
        NativeObject::Purge();
    // Setting the same parent again stops here, which keeps the element from being listed twice. A
    // destroyed parent takes no children.
    if (!parent || parent->Destroyed() || Destroyed() || before.Get() == parent)
        return;
    parent->_children.push_back(self);
    parent->_updateZ = true;
    SceneObject()->SetParent(parent->SceneObject());
}

void NativeElement::SetParent(Quenlow::Window* window) {
    // The cast chooses the overload for elements, which takes this one out of its old parent's
    // list. Directly below a window there is no parent element.
    SetParent(static_cast<NativeElement*>(nullptr));
    if (Destroyed() || !window)
        return;
    SceneObject()->SetParent(window->SceneObject());
    // Set by hand, since there may be no owner or parent through which Window could find it.
    _window = window;
}

const Engine::Placement& NativeElement::Placed() const {
    return SceneObject()->Placed();
}

// Copies the whole placement, lets the caller change some fields and writes it back, so the other
// fields keep their values.
template <class Change>
void NativeElement::ChangePlacement(Change change) {
    Engine::Placement placement = Placed();
    change(placement);
    SceneObject()->SetPlacement(placement);
}

Point NativeElement::Location() const {
    return Placed().point;
}

void NativeElement::SetLocation(Point location) {
    ChangePlacement([&](Engine::Placement& placement) {
        placement.point = location.Native();
        // A fixed point and an anchor exclude each other; dropping the anchor lets the point
        // count.
        placement.anchor.reset();
    });
}

void NativeElement::Place(double x, double y, int z) {
    Place(x, y);
    SetZ(z);
}

// Leaves the stored point untouched, so Location does not report where the anchor puts the
// element.
void NativeElement::Anchor(Point offset, BoundsJustify from, BoundsJustify to) {
    ChangePlacement([&](Engine::Placement& placement) {
        placement.anchor = {offset.Native(), UiPlacement::JustifyToPivot(from), UiPlacement::JustifyToPivot(to)};
    });
}

double NativeElement::Width() const {
    return SceneObject()->PreferredWidth();
}

double NativeElement::Height() const {
    return SceneObject()->PreferredHeight();
}

void NativeElement::SetWidth(double width) {
    SceneObject()->SetPreferredWidth(width);
}

void NativeElement::SetHeight(double height) {
    SceneObject()->SetPreferredHeight(height);
}

void NativeElement::SetSize(Quenlow::Size size) {
    SetWidth(size.Width);
    SetHeight(size.Height);
}

// Goes through SetLocation and so ends an anchor as well.
void NativeElement::SetBounds(const Rect& bounds) {
    SetLocation(bounds.Location());
    SetSize(bounds.Size());
}

Rect NativeElement::ActualBounds() const {
    const Ref<Engine::Scene> scene = SceneObject()->InScene();
    if (!scene || !Native())
        return Rect::Empty();
    const QTransform toCanvas = SceneObject()->ToCanvas();
    const QSizeF size = SceneObject()->Size();
    // Shifts by half the difference in width between the logical scene and its canvas: 1024
    // against 800 gives 112. Nothing is added vertically.
    const QPointF offset((scene->LogicalSize().width() - scene->CanvasSize().width()) / 2, 0);
    return {Point(toCanvas.map(QPointF(0, 0)) + offset),
            Point(toCanvas.map(QPointF(size.width(), size.height())) + offset)};
}

// Adds up locations through the parents, and at the topmost one goes on with its owner. Scale and
// rotation are not taken into account.
Point NativeElement::AbsoluteLocation() const {
    if (const Ref<NativeElement> parent = Parent())
        return Location() + parent->AbsoluteLocation();
    const Ref<View> owner = Owner();
    return owner && owner.Get() != this ? Location() + owner->AbsoluteLocation() : Location();
}

Point NativeElement::AbsoluteInView() const {
    // A view that is its own owner subtracts its own location and gets zero.
    const Ref<View> owner = Owner();
    return owner ? AbsoluteLocation() - owner->AbsoluteLocation() : AbsoluteLocation();
}

// Fits the element by scaling it, not by resizing it. If the factors for width and height are 2
// and 4, Fill uses 4 for both, StretchToFill keeps each, and Fit and the flips use 2. None leaves
// the scale at 1.
void NativeElement::PlaceWithBounds(const Rect& bounds, int z, BoundsFit fit, BoundsJustify justify) {
    const Quenlow::Size size = Size();
    double x = 1, y = 1;
    if (fit != BoundsFit::None) {
        x = RectUtils::ScaleToFit(size.Width, bounds.Width);
        y = RectUtils::ScaleToFit(size.Height, bounds.Height);
        if (fit != BoundsFit::StretchToFill)
            x = y = fit == BoundsFit::Fill ? std::max(x, y) : std::min(x, y);
    }
    const Rect place = bounds.JustifiedBounds({size.Width * x, size.Height * y}, justify);
    SetScalePivot(BoundsJustify::MiddleCenter);
    // A negative factor mirrors the element about its middle, so the place it covers stays the
    // same.
    SetScaleX(fit == BoundsFit::FlipX || fit == BoundsFit::Flip ? -x : x);
    SetScaleY(fit == BoundsFit::FlipY || fit == BoundsFit::Flip ? -y : y);
    // The location belongs to the unscaled rectangle, and scaling spreads from its middle. For a
    // size of 100 by 50 and a place of (0, 50, 200, 100), the location is (50, 75).
    const Rect centred = RectUtils::Centered(size, place);
    Place(centred.X, centred.Y, z);
}

void NativeElement::SetZ(int z) {
    if (z == _z)
        return;
    _z = z;
    // Sorting waits for the parent's OnLateFrame, so many changes in one frame cost one sort.
    // Without a parent the window puts its elements in order.
    if (const Ref<NativeElement> parent = Parent())
        parent->_updateZ = true;
    else if (const Ref<Quenlow::Window> window = Window())
        window->UpdateZOrder();
}

int NativeElement::AbsoluteZ() const {
    if (const Ref<NativeElement> parent = Parent())
        return _z + parent->AbsoluteZ();
    const Ref<View> owner = Owner();
    return owner && owner.Get() != this ? _z + owner->AbsoluteZ() : _z;
}

void NativeElement::UpdateGroup() {
    // Setters may run while there is no scene object; their values then stay in the fields only.
    if (!SceneObject())
        return;
    // Hiding works through alpha 0 and leaves _opacity alone, so showing the element again
    // restores it. A hidden element must not block hits either.
    SceneObject()->SetAlpha(_visible ? _opacity : 0);
    SceneObject()->SetBlocksHits(_visible && !_ignoreMouse);
}

// True only if the element and all its parents are switched visible. Opacity plays no part, so an
// element with opacity 0 still counts as visible.
bool NativeElement::Visible() const {
    if (!_visible)
        return false;
    const Ref<NativeElement> parent = Parent();
    return !parent || parent->Visible();
}

void NativeElement::SetVisible(bool visible) {
    _visible = visible;
    UpdateGroup();
}

void NativeElement::SetOpacity(double opacity) {
    _opacity = opacity;
    UpdateGroup();
}

// One parent that ignores the mouse is enough to make everything below it do so.
bool NativeElement::IgnoreMouse() const {
    const Ref<NativeElement> parent = Parent();
    return _ignoreMouse || (parent && parent->IgnoreMouse());
}

void NativeElement::SetIgnoreMouse(bool ignore) {
    _ignoreMouse = ignore;
    UpdateGroup();
}

Color NativeElement::BackColor() const {
    const Ref<Engine::Graphic> native = Native();
    return native ? Color::FromNative(native->Color()) : Colors::Transparent();
}

void NativeElement::SetBackColor(Color color) {
    if (const Ref<Engine::Graphic> native = Native())
        native->SetColor(color.Native());
}

namespace {

Engine::Effect EffectOf(const Ref<Engine::Graphic>& native, bool shadow) {
    // Without a graphic this is a default effect. The setters below rely on its used flag being
    // false, since they call Native again when it is set.
    return !native ? Engine::Effect() : shadow ? native->Shadow() : native->Outline();
}

/// An effect takes its first colour from the theme when it is switched on first.
void Switch(Engine::Effect& effect, bool on, Color first) {
    // Applies only to the first time: after off and on again, a colour chosen in between or before
    // remains.
    if (on && !effect.used)
        effect.color = first.Native();
    // Once set, used stays set, so colour and offset can be read and changed while the effect is
    // off.
    effect.used |= on;
    effect.on = on;
}

}

bool NativeElement::Shadow() const {
    return EffectOf(Native(), true).on;
}

void NativeElement::SetShadow(bool shadow) {
    const Ref<Engine::Graphic> native = Native();
    if (!native)
        return;
    Engine::Effect effect = native->Shadow();
    Switch(effect, shadow, LookAndFeel::Colors::SpriteShadow());
    native->SetShadow(effect);
}

Color NativeElement::ShadowColor() const {
    const Engine::Effect effect = EffectOf(Native(), true);
    return effect.used ? Color::FromNative(effect.color) : Colors::Transparent();
}

// Has an effect only after the shadow has been switched on once; before that the colour is
// dropped. Call SetShadow(true) first.
void NativeElement::SetShadowColor(Color color) {
    Engine::Effect effect = EffectOf(Native(), true);
    effect.color = color.Native();
    if (effect.used)
        Native()->SetShadow(effect);
}

Point NativeElement::ShadowOffset() const {
    const Engine::Effect effect = EffectOf(Native(), true);
    return effect.used ? Point(effect.offset) : Point::Zero();
}

// Needs an earlier SetShadow(true), just as the colour does.
void NativeElement::SetShadowOffset(Point offset) {
    Engine::Effect effect = EffectOf(Native(), true);
    effect.offset = offset.Native();
    if (effect.used)
        Native()->SetShadow(effect);
}

bool NativeElement::Outline() const {
    return EffectOf(Native(), false).on;
}

// Works like SetShadow, but the first colour is the theme's highlight.
void NativeElement::SetOutline(bool outline) {
    const Ref<Engine::Graphic> native = Native();
    if (!native)
        return;
    Engine::Effect effect = native->Outline();
    Switch(effect, outline, LookAndFeel::Colors::Highlight());
    native->SetOutline(effect);
}

Color NativeElement::OutlineColor() const {
    const Engine::Effect effect = EffectOf(Native(), false);
    return effect.used ? Color::FromNative(effect.color) : Colors::Transparent();
}

// Before the first SetOutline(true) the colour is discarded.
void NativeElement::SetOutlineColor(Color color) {
    Engine::Effect effect = EffectOf(Native(), false);
    effect.color = color.Native();
    if (effect.used)
        Native()->SetOutline(effect);
}

Point NativeElement::OutlineOffset() const {
    const Engine::Effect effect = EffectOf(Native(), false);
    return effect.used ? Point(effect.offset) : Point::Zero();
}

void NativeElement::SetOutlineOffset(Point offset) {
    Engine::Effect effect = EffectOf(Native(), false);
    effect.offset = offset.Native();
    if (effect.used)
        Native()->SetOutline(effect);
}

double NativeElement::ScaleX() const {
    return Placed().scale.x();
}

double NativeElement::ScaleY() const {
    return Placed().scale.y();
}

void NativeElement::SetScaleX(double scale) {
    ChangePlacement([&](Engine::Placement& placement) { placement.scale.setX(scale); });
}

void NativeElement::SetScaleY(double scale) {
    ChangePlacement([&](Engine::Placement& placement) { placement.scale.setY(scale); });
}

void NativeElement::SetScale(double scale) {
    SetScaleX(scale);
    SetScaleY(scale);
}

QPointF NativeElement::ScalePivot() const {
    return Placed().scalePivot;
}

void NativeElement::SetScalePivot(QPointF pivot) {
    // Skips writing the placement when nothing changes, as when PlaceWithBounds sets the middle
    // each time.
    if (pivot != ScalePivot())
        ChangePlacement([&](Engine::Placement& placement) { placement.scalePivot = pivot; });
}

void NativeElement::SetScalePivot(BoundsJustify justify) {
    SetScalePivot(UiPlacement::JustifyToPivot(justify));
}

// The point is in the element's own coordinates: with a size of 200 by 100, the pivot (0.5, 1)
// gives (100, 0).
Point NativeElement::ScaleCenter() const {
    return UiPlacement::PivotToPoint(ScalePivot(), Rect(Size()));
}

// Stored as a share of the size, so the centre moves when the size changes. The point (50, 25) in
// 200 by 100 becomes (0.25, 0.75), and at a width of 400 it lies at x = 100.
void NativeElement::SetScaleCenter(Point center) {
    SetScalePivot(UiPlacement::PointToPivot(center, Rect(Size())));
}

double NativeElement::Rotate() const {
    return Placed().rotation;
}

void NativeElement::SetRotate(double degrees) {
    ChangePlacement([&](Engine::Placement& placement) { placement.rotation = degrees; });
}

QPointF NativeElement::RotatePivot() const {
    return Placed().rotatePivot;
}

void NativeElement::SetRotatePivot(QPointF pivot) {
    SceneObject()->SetRotatePivot(pivot);
}

void NativeElement::SetRotatePivot(BoundsJustify justify) {
    SetRotatePivot(UiPlacement::JustifyToPivot(justify));
}

Point NativeElement::RotateCenter() const {
    return UiPlacement::PivotToPoint(RotatePivot(), Rect(Size()));
}

// Uses the current size, so set the size before the centre.
void NativeElement::SetRotateCenter(Point center) {
    SetRotatePivot(UiPlacement::PointToPivot(center, Rect(Size())));
}

Ref<ScaleAnimation> NativeElement::ScaleTo(double scale, TimeSpan duration) {
    // Two running animations would both write the scale, so the earlier one is stopped first. It
    // is held weakly and may already be gone.
    if (const Ref<ScaleAnimation> before = _scaleTo.Lock())
        before->Stop();
    const Ref<ScaleAnimation> animation = Make<ScaleAnimation>(*this, duration, scale);
    animation->Begin();
    _scaleTo = animation;
    return animation;
}

void NativeElement::AddAnimation(Animation& animation) {
    const Ref<Animation> added = &animation;
    // Adding an animation twice has no effect, which keeps it from being updated twice in a frame.
    if (!Destroyed() && std::find(_animations.begin(), _animations.end(), added) == _animations.end())
        _animations.push_back(added);
}

void NativeElement::RemoveAnimation(Animation& animation) {
    const Ref<Animation> removed = &animation;
    std::erase(_animations, removed);
}

void NativeElement::StopAnimations() {
    // Walks over a copy, because stopping an animation may take it out of the list through
    // RemoveAnimation. The copy also keeps each one alive meanwhile.
    for (const Ref<Animation>& animation : std::vector(_animations))
        animation->Stop();
    _animations.clear();
}

void NativeElement::Skew(const QTransform& matrix) {
    if (const Ref<Engine::Graphic> native = Native())
        native->SetSkew(matrix);
}

// This and the handlers after it pass the event to the listeners, with the element itself as the
// first argument.
void NativeElement::OnMouseDown(Point mouse, int clicks) {
    MouseDown(*this, mouse, clicks);
}

void NativeElement::OnMouseUp(Point mouse) {
    MouseUp(*this, mouse);
}

void NativeElement::OnMouseEnter(Point mouse) {
    MouseEnter(*this, mouse);
}

void NativeElement::OnMouseExit(Point mouse) {
    MouseExit(*this, mouse);
}

void NativeElement::OnMouseMove(Point mouse) {
    MouseMove(*this, mouse);
}

void NativeElement::OnBoundsChanged() {
    BoundsChangeHandler(*this);
}

void NativeElement::Purge() {
    // Hidden before the base class ends it, so it is neither seen nor hit from here on.
    if (!Destroyed())
        SetVisible(false);
    NativeObject::Purge();
}

void NativeElement::OnFrame() {
    NativeObject::OnFrame();
    // The base class may have ended the element during its own step.
    if (Destroyed())
        return;
    // A copy again, since Update and Stop may change the list. Animations added during the loop
    // get their first update in the next frame.
    for (const Ref<Animation>& animation : std::vector(_animations)) {
        animation->Update();
        if (animation->Finished())
            animation->Stop();
    }
}

void NativeElement::OnLateFrame() {
    NativeObject::OnLateFrame();
    if (Destroyed())
        return;
    // The flags are cleared before the work, so a change made during the work is noted for the
    // next frame.
    if (std::exchange(_updateZ, false))
        SortChildren();
    if (std::exchange(_boundsChanged, false))
        OnBoundsChanged();
}

void NativeElement::SortChildren() {
    // The stable sort leaves children of equal Z in the order they had, so later ones stay on top.
    std::stable_sort(_children.begin(), _children.end(),
                     [](const Ref<NativeElement>& a, const Ref<NativeElement>& b) { return a->_z < b->_z; });
    // Other things below the node, such as the letters of a text, stay beneath the children.
    const int others = int(SceneObject()->Children().size()) - int(_children.size());
    // With five scene children, three of them elements, others is 2 and the elements take the
    // places 2, 3 and 4 in order of Z.
    for (size_t i = 0; i < _children.size(); ++i)
        _children[i]->SceneObject()->SetSiblingIndex(others + int(i));
}

void NativeElement::OnDestroyed() {
    NativeObject::OnDestroyed();
    _animations.clear();
    // The list is emptied first; each child then forgets this parent, so that none looks upwards
    // to a destroyed element.
    for (const Ref<NativeElement>& child : std::exchange(_children, {}))
        child->_parent = nullptr;
    // Comes last and removes the element from its own parent's list, which may have held a
    // reference to it.
    SetParent(static_cast<NativeElement*>(nullptr));
}

}
