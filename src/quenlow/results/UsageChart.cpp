#include "results/UsageChart.h"

#include "framework/LookAndFeel.h"
#include "framework/RectUtils.h"
#include "framework/Text.h"
#include "resources/SystemLanguage.h"

#include <algorithm>

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr int SmallFont = 14;
constexpr int MostDays = 31;
constexpr double Gap = 2, Right = 2, LabelGap = 5;
constexpr Color Band(236, 236, 236), Bar(55, 55, 255);

}

void UsageChart::Init(View& view, Quenlow::Size size) {
    CanvasSprite::Init(view, size.Width, size.Height, Colors::White());
    _small = Make<FontDef>(*LookAndFeel::Fonts::DialogText(), SmallFont);
    _columnWidth = std::floor((size.Width - Left - Right) / MostDays) - Gap;
}

double UsageChart::ColumnX(int day) const {
    return Left + Gap + (day - 1) * (_columnWidth + Gap);
}

void UsageChart::Show(const std::vector<int>& minutesPerDay) {
    Clear(Colors::White());
    const int days = int(minutesPerDay.size());
    const int hours = *std::ranges::max_element(minutesPerDay) / 60 + 1;
    const double height = Base() - Top;
    for (int day = 2; day <= days; day += 2)
        Canvas()->AddRectangle({ColumnX(day), Top, _columnWidth, height}, Band, Band);
    DrawScale(hours, ColumnX(days + 1) - Gap);
    for (int day = 1; day <= days; ++day) {
        if (const int minutes = minutesPerDay[size_t(day - 1)]; minutes > 0) {
            const double bar = std::max(1.0, minutes * height / (hours * 60));
            Canvas()->AddRectangle({ColumnX(day), Base() - bar, _columnWidth, bar}, Bar, Bar);
        }
        if (day % 5 == 0)
            AddString(QString::number(day), _small, Colors::DarkGray(), {ColumnX(day), Base(), _columnWidth, 22});
    }
    const Ref<FontDef> font = LookAndFeel::Fonts::DialogText();
    AddString(Texts::Days()->Text(), font, Colors::Black(), {0, Height() - 36, Width(), 30});
}

void UsageChart::DrawScale(int hours, double right) {
    const bool inMinutes = hours < 3;
    const int lines = inMinutes ? hours * 4 : hours;
    for (int line = 1; line <= lines; ++line) {
        const double y = Base() - (Base() - Top) * line / lines;
        Canvas()->AddLine(Left, y, right, y, Colors::LightGray(), 1);
        const Ref<Text> label =
            AddString(QString::number(inMinutes ? line * 15 : line), _small, Colors::DarkGray(), 0, 0);
        label->SetLocation({Left - LabelGap - label->Width(), RectUtils::Centered(label->Height(), y, 0)});
    }
    Canvas()->AddLine(right, Top, right, Base(), Colors::LightGray(), 1);
    Canvas()->AddLine(Left, Top, Left, Base(), Colors::Black(), 1);
    Canvas()->AddLine(Left, Base(), right, Base(), Colors::Black(), 1);

    const Ref<TextResource> unit = inMinutes ? Texts::Minutes() : Texts::Hours();
    const Ref<Text> caption =
        AddString(unit->Text(), LookAndFeel::Fonts::DialogText(), Colors::Black(), {0, Top, 30, Base() - Top});
    caption->SetRotate(-90);
}

}
