#pragma once

#include "framework/CanvasSprite.h"

#include <vector>

namespace Quenlow {

/// The days of a month as bars, as high as the minutes for which the program was used.
class UsageChart : public CanvasSprite {
public:
    /// Room around the bars, for the choice of the month above, the hours beside and the days below them.
    static constexpr double Top = 74, Left = 70, Bottom = 60;

    void Init(View& view, Quenlow::Size size);
    void Show(const std::vector<int>& minutesPerDay);

private:
    double Base() const { return Height() - Bottom; }
    /// The left edge of a day's column, counted from 1.
    double ColumnX(int day) const;
    /// Hours, or quarters of an hour where there aren't many.
    void DrawScale(int hours, double right);

    Ref<FontDef> _small;
    double _columnWidth = 0;
};

}
