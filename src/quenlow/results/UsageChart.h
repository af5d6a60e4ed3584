#pragma once

#include "framework/CanvasSprite.h"

#include <vector>

namespace Quenlow {

/// Shows the days of a month as bars, as high as the minutes for which the program was used.
class UsageChart : public CanvasSprite {
public:
    void Init(View& view, Quenlow::Size size) { CanvasSprite::Init(view, size.Width, size.Height, Colors::White()); }
    void Show(const std::vector<int>& minutesPerDay);
};

}
