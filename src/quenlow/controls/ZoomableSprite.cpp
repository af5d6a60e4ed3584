/*
 * Scales a picture inside a scroll box, together with the content that is scrolled. Init() has to
 * know the natural size and the limits before it sets the first zoom. After that, each frame
 * compares the distance of two fingers with the one they began with and passes the result to
 * SetZoomLevel(), which clamps it, resizes, scrolls the middle back and queues the command.
 */
#include "controls/ZoomableSprite.h"

#include "controls/ScrollBoxContent.h"
#include "engine/Scene.h"
#include "framework/Sprite.h"
#include "framework/View.h"
#include "host/Window.h"
#include "resources/Embedded.h"

#include <algorithm>
#include <cmath>

namespace Quenlow {

namespace {

/// Two fingers closer together than this measure nothing.
constexpr double LeastPinch = 10;
/// Smaller changes of the zoom are none.
constexpr double LeastChange = 0.001;

/// A picture that just fits mustn't be too wide by what arithmetic adds.
double RoundedDown(double length) {
    // 33.339 becomes 33.33.
    return std::floor(length * 100) / 100;
}

double Factor(double room, double length) {
    return length > 0 ? room / length : 1;
}

}

ZoomableSprite::~ZoomableSprite() = default;

void ZoomableSprite::Init(View& owner, SpriteResource& picture, double width, double height, bool fitWidth) {
    ScrollBox::Init(owner, {width, height}, true, true);
    _barsCoverContent = _centersContent = true;
    SetBackColor(Colors::Gray());
    SetScrollBack(Embedded::GetEmbeddedSprite("box2.png"));
    SetScrollHandle(Embedded::GetEmbeddedSprite("box1.png"));
    SetScrollBackColor(Colors::White());
    SetScrollHandleColor(Colors::White());
    SetHandlePadding(0);

    _picture = Make<Sprite>(owner, picture);
    _picture->SetIgnoreMouse(true);
    _pictureSize = _picture->Size();
    _picture->MoveWith(Content(), 0, 0, 0);

    // A picture of 800 by 400 in a control of 400 by 300 gives 0.5 and 0.75. Filling begins at
    // 0.75 and allows 0.5 to 1.5; fitting the width begins at 0.5 and allows up to 1, so the
    // natural size can be reached in either case.
    const double wide = Factor(width, _pictureSize.Width), high = Factor(height, _pictureSize.Height);
    const double first = fitWidth ? wide : std::max(wide, high);
    _minZoom = std::min(wide, high);
    _maxZoom = std::max(MaxZoom * first, 1.0);
    SetZoomLevel(first);
    SetScrollOffset({0, 0});
}

void ZoomableSprite::SetResource(SpriteResource* picture) {
    // `_pictureSize` stays that of the first picture, too, so zoom levels keep their meaning.
    const Quenlow::Size size = _picture->Size();
    _picture->SetResource(picture);
    _picture->SetSize(size);
}

void ZoomableSprite::SetZoomLevel(double zoom) {
    zoom = std::min(std::max(zoom, _minZoom), _maxZoom);
    const double before = std::exchange(_zoomLevel, zoom);
    // Compares whole thousandths: 0.5004 and 0.5008 both give 500, so nothing is resized or
    // queued, though the new level is already stored.
    if (int(before / LeastChange) == int(zoom / LeastChange))
        return;
    const Point middle(Width() / 2, Height() / 2);
    // The point of the content under the middle of the control. If that is 200 and the content
    // stands at -100, this is 300; doubling the zoom moves it to 600, so the offset becomes 400.
    const Point shown = middle - ContentPlace();
    _picture->SetSize({RoundedDown(zoom * _pictureSize.Width), RoundedDown(zoom * _pictureSize.Height)});
    Content()->SetSize(_picture->Size());
    Arrange();
    SetScrollOffset(shown.Scale(before > 0 ? zoom / before : 1) - middle);
    if (const Ref<View> view = Owner(); view && _zoomChanged)
        view->QueueCommand(_zoomChanged);
}

double ZoomableSprite::MeasureDistanceBetweenTouches(const std::vector<QPointF>& touches) {
    return touches.size() < 2 ? 0 : Point(touches[0] - touches[1]).Magnitude();
}

void ZoomableSprite::OnFrame() {
    FollowFingers();
    ScrollBox::OnFrame();
}

void ZoomableSprite::FollowFingers() {
    const std::vector<QPointF> touches = Engine::Scene::Current()->Input().Touches();
    const double distance = MeasureDistanceBetweenTouches(touches);
    const Ref<Quenlow::Window> window = Window();
    // Any other number of fingers ends the pinch, so that the next one measures its own beginning.
    if (touches.size() != 2 || !window) {
        _pinch.reset();
        return;
    }
    // Reckons from the beginning of the pinch, not from the last frame: 100 apart at zoom 0.5,
    // then 150 apart, gives 0.75. The divisor is at least `LeastPinch`, thus never zero.
    if (_pinch)
        SetZoomLevel(_pinch->zoom * distance / _pinch->distance);
    else if (distance >= LeastPinch && ActualBounds().Contains(window->GetLocation(touches.front())))
        _pinch = {distance, _zoomLevel};
}

}
