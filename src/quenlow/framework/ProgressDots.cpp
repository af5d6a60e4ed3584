/*
 * Paints a centred row of dots and keeps a press area for each one painted. `UpdateProgress`
 * rebuilds both together, so the index of an area is the number of its dot.
 */
#include "framework/ProgressDots.h"

#include "host/Window.h"

#include <algorithm>

namespace Quenlow {

namespace {

constexpr double StripHeight = 22;
constexpr double Top = 650;
constexpr double WidestGap = 18;
constexpr Color DotBorder(50, 0, 0, 0);
constexpr Color EmptyDot(100, 0, 0, 0);

}

void ProgressDots::Init(View& owner, int dots, double width) {
    // Widens the strip if the dots would not fit: 10 dots need at least 10 * 17 - 5 = 165.
    CanvasSprite::Init(owner, std::max(width, dots * (Diameter + Border) - Border), StripHeight);
    _max = dots;
    Place((Window::DefaultSize().Width - Width()) / 2, Top, 100);
    SetIgnoreMouse(true);
    UpdateProgress(0);
}

void ProgressDots::SetMax(int dots) {
    _max = dots;
    UpdateProgress(_current);
}

void ProgressDots::SetOnDotSelect(Object* listener, Event<int>::Handler onDotSelect) {
    // A new listener replaces the one before; passing null just removes it.
    _onDotSelect.Clear();
    if (listener && onDotSelect)
        _onDotSelect.Add(listener, std::move(onDotSelect));
    SetIgnoreMouse(_onDotSelect.Empty());
}

void ProgressDots::UpdateProgress(int position) {
    _dots.clear();
    Clear(FillColor);
    SetVisible(position <= _max);
    // The areas are cleared by now, and `_current` keeps the last position that was shown.
    if (position > _max)
        return;
    _current = position;
    const double room = Width() - 2 * Border;
    // Five dots on a width of 200 could stand 30 apart but get 18, and the first starts at 34.
    const double gap = _max > 1 ? std::min(WidestGap, (room - 2 * Border - _max * Diameter) / (_max - 1)) : WidestGap;
    double x = (room - _max * Diameter - gap * (_max - 1)) / 2 + Border;
    for (int dot = 0; dot < _max; ++dot, x += gap + Diameter) {
        const bool marked = OnlyShowCurrent ? dot == position : dot < position;
        Canvas()->AddEllipse({x, Border, Diameter, Diameter}, DotBorder, marked ? SelectedColor : EmptyDot);
        // Areas reach half a gap to either side and over the full height, so neighbours meet
        // without a dead zone.
        _dots.push_back({x - gap / 2, Border - (Height() - Diameter) / 2, gap + Diameter, Height()});
    }
}

void ProgressDots::OnMouseDown(Point mouse, int clicks) {
    const Point local = mouse - AbsoluteLocation();
    const auto dot = std::find_if(_dots.begin(), _dots.end(), [&](const Rect& area) { return area.Contains(local); });
    if (clicks == 1 && dot != _dots.end())
        _onDotSelect(int(dot - _dots.begin()));
    CanvasSprite::OnMouseDown(mouse, clicks);
}

}
