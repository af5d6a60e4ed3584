#pragma once

#include "core/Ref.h"
#include "geometry/Color.h"
#include "geometry/Rect.h"

#include <QString>

#include <vector>

namespace Quenlow {

class FontDef;
class TextResource;

/// The days of a month as bars, as high as the minutes for which the program was used: all that a chart consists of,
/// for an area of any size on the screen or on paper.
struct UsageDrawing {
    /// Room around the bars, for headings above, the hours beside and the days below them.
    static constexpr double Top = 74, Left = 70, Bottom = 60;
    static Ref<FontDef> LabelFont();

    UsageDrawing(const std::vector<int>& minutesPerDay, Size area);

    struct Box {
        Rect bounds;
        Quenlow::Color color;
    };
    /// A number that ends left of a place and has its middle there, or begins below it.
    struct Label {
        QString text;
        Point at;
        bool isBelow;
        Point CornerFor(Size text) const;
    };

    /// Where the bars stand.
    Rect plot;
    /// Bands, lines and bars, in the order in which they are drawn.
    std::vector<Box> boxes;
    std::vector<Label> labels;
    /// What the numbers beside the bars count.
    Ref<TextResource> unit;

private:
    /// Hours, or quarters of an hour where there aren't many.
    void AddScale(int hours);
};

}
