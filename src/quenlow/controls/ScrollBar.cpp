/*
 * Shows which part of a longer content is in view and lets the user drag to another. ShowPart
 * brings the numbers, and PlaceHandle turns them into the handle's place. Dragging goes the
 * opposite way: DragTo passes an offset to Scrolled and leaves the handle alone until it is placed
 * anew.
 */
#include "controls/ScrollBar.h"

#include "engine/Image.h"
#include "framework/View.h"
#include "resources/SpriteResource.h"

#include <algorithm>

namespace Quenlow {

namespace {

/// A finger must be able to take hold of the handle of the longest list.
constexpr double LeastHandle = 40;

}

void ScrollBar::Init(View& view, bool vertical) {
    NativeSprite::Init(view, *CreateImage());
    _vertical = vertical;
    _handle = Make<NativeSprite>(view, *CreateImage());
    // The bar takes all presses and works out itself whether the handle was hit.
    _handle->SetIgnoreMouse(true);
    _handle->MoveWith(this, 0, 0, 1);
}

void ScrollBar::SetPicture(NativeSprite& part, SpriteResource* resource) {
    const Ref<Engine::Image> image = part.Native().As<Engine::Image>();
    if (!image)
        return;
    const std::vector<Ref<Engine::Picture>> pictures =
        resource ? resource->SpritesSource() : std::vector<Ref<Engine::Picture>>();
    image->SetSource(pictures.empty() ? nullptr : pictures.front().Get());
    image->SetSliced(!pictures.empty() && pictures.front()->IsSliced());
}

void ScrollBar::SetHandlePadding(double padding) {
    _padding = padding;
    PlaceHandle();
}

void ScrollBar::ShowPart(double whole, double inView, double offset) {
    _whole = whole;
    _inView = inView;
    _offset = offset;
    PlaceHandle();
}

void ScrollBar::OnBoundsChanged() {
    NativeSprite::OnBoundsChanged();
    PlaceHandle();
}

void ScrollBar::PlaceHandle() {
    const double length = Length();
    const double hidden = _whole - _inView;
    // With a length of 300 and 250 of 1000 in view the handle is 75 long; with 250 of 10000 it
    // would be 7.5 and is raised to 40. The inner minimum keeps the limits in order on a bar
    // shorter than that. When nothing is hidden, the handle fills the bar and nothing is divided.
    _handleLength = hidden > 0 ? std::clamp(length * _inView / _whole, std::min(LeastHandle, length), length) : length;
    // Offset 375 of 750 hidden is half the way: 0.5 * (300 - 75) = 112.5.
    _handleBegin = hidden > 0 ? std::clamp(_offset / hidden, 0.0, 1.0) * (length - _handleLength) : 0;
    Rect place =
        _vertical ? Rect(0, _handleBegin, Width(), _handleLength) : Rect(_handleBegin, 0, _handleLength, Height());
    // Only the picture shrinks. Presses are still measured against the full handle.
    place.Inflate(-_padding / 2, -_padding / 2);
    _handle->SetBounds(place);
}

// Converts from the size on screen to the bar's own: 50 along a bar shown 150 long, with a length
// of 300, is 100.
double ScrollBar::Along(Point mouse) const {
    const Rect bounds = ActualBounds();
    const double place = _vertical ? mouse.Y - bounds.Y : mouse.X - bounds.X;
    const double shown = _vertical ? bounds.Height : bounds.Width;
    return shown > 0 ? place * Length() / shown : 0;
}

// The reverse of PlaceHandle: a begin of 112.5 on a way of 225 gives half of the hidden 750, so
// 375. A handle that fills the bar has no way to go.
void ScrollBar::DragTo(double begin) {
    const double way = Length() - _handleLength;
    if (way > 0)
        Scrolled(std::clamp(begin / way, 0.0, 1.0) * (_whole - _inView));
}

void ScrollBar::OnMouseDown(Point mouse, int clicks) {
    NativeSprite::OnMouseDown(mouse, clicks);
    const double at = Along(mouse);
    const bool onHandle = at >= _handleBegin && at <= _handleBegin + _handleLength;
    // Where within the handle it is held, so that it doesn't jump when taken. A press beside it
    // takes it by the middle: at 200, a handle of 75 is to begin at 162.5. While this is set,
    // moves drag.
    _grab = onHandle ? at - _handleBegin : _handleLength / 2;
    if (!onHandle)
        DragTo(at - *_grab);
}

void ScrollBar::OnMouseMove(Point mouse) {
    NativeSprite::OnMouseMove(mouse);
    if (_grab)
        DragTo(Along(mouse) - *_grab);
}

void ScrollBar::OnMouseUp(Point mouse) {
    NativeSprite::OnMouseUp(mouse);
    _grab.reset();
}

}
