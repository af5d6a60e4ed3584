/*
 * Turns the minutes of a month's days into boxes and labels with fixed places, so that drawing
 * them takes no further reckoning. The constructor settles the plot and the number of hours first,
 * since scale and bars are both measured by them. Bands, scale and bars are then appended in that
 * order, and so the bars lie over the lines.
 */
#include "results/UsageDrawing.h"

#include "framework/LookAndFeel.h"
#include "geometry/Colors.h"
#include "resources/SystemLanguage.h"

#include <algorithm>
#include <cmath>

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr int LabelSize = 14;
constexpr int MostDays = 31;
constexpr double Gap = 2, Right = 2, LabelGap = 5;
/// Numbers that stand closer can't be read.
constexpr double LeastScaleGap = 18;
constexpr Color Band(236, 236, 236), Bar(55, 55, 255);

/// How many hours lie between two lines: 1, 2, 5, 10, 20, 50 and so on.
int HoursBetweenLines(int hours, double height) {
    // With 40 hours on a height of 200, lines must be 18 * 40 / 200 = 3.6 hours apart, so 5 is the
    // first step that fits. A height below 1 counts as 1, which keeps zero out of the division.
    const double least = LeastScaleGap * hours / std::max(1.0, height);
    for (int decade = 1;; decade *= 10)
        for (const int step : {decade, 2 * decade, 5 * decade})
            if (step >= least)
                return step;
}

}

Ref<FontDef> UsageDrawing::LabelFont() {
    return Make<FontDef>(*LookAndFeel::Fonts::DialogText(), LabelSize);
}

Point UsageDrawing::Label::CornerFor(Size text) const {
    return isBelow ? at - Point(text.Width / 2, 0) : at - Point(text.Width, text.Height / 2);
}

UsageDrawing::UsageDrawing(const std::vector<int>& minutesPerDay, Size area) {
    // Divides by 31 in a shorter month, too, so that columns keep their width: an area 700 wide
    // gives floor(628 / 31) - 2 = 18.
    const double column = std::floor((area.Width - Left - Right) / MostDays) - Gap;
    const int days = int(minutesPerDay.size());
    // One more than the full hours, so the longest bar ends below the top: 120 minutes give 3. The
    // list mustn't be empty, as its greatest element is read.
    const int hours = *std::ranges::max_element(minutesPerDay) / 60 + 1;
    plot = {Left, Top, days * (column + Gap), area.Height - Bottom - Top};
    const auto x = [&](int day) { return Left + Gap + (day - 1) * (column + Gap); };
    for (int day = 2; day <= days; day += 2)
        boxes.push_back({{x(day), Top, column, plot.Height}, Band});
    AddScale(hours);
    for (int day = 1; day <= days; ++day) {
        if (const int minutes = minutesPerDay[size_t(day - 1)]; minutes > 0) {
            // At least 1 high, so that a single minute still shows on a long scale.
            const double bar = std::max(1.0, minutes * plot.Height / (hours * 60));
            boxes.push_back({{x(day), plot.Bottom() - bar, column, bar}, Bar});
        }
        if (day % 5 == 0)
            labels.push_back({QString::number(day), {x(day) + column / 2, plot.Bottom()}, true});
    }
}

void UsageDrawing::AddScale(int hours) {
    const bool inMinutes = hours < 3;
    unit = inMinutes ? Texts::Minutes() : Texts::Hours();
    // Two hours give 8 lines, numbered from 15 to 120.
    const int lines = inMinutes ? hours * 4 : hours;
    const int step = inMinutes ? 1 : HoursBetweenLines(hours, plot.Height);
    for (int line = step; line <= lines; line += step) {
        const double y = plot.Bottom() - plot.Height * line / lines;
        boxes.push_back({{Left, y, plot.Width, 1}, Colors::LightGray()});
        labels.push_back({QString::number(inMinutes ? line * 15 : line), {Left - LabelGap, y}, false});
    }
    boxes.push_back({{plot.Right(), Top, 1, plot.Height}, Colors::LightGray()});
    boxes.push_back({{Left, Top, 1, plot.Height}, Colors::Black()});
    boxes.push_back({{Left, plot.Bottom(), plot.Width, 1}, Colors::Black()});
}

}
