/*
 * Draws a month's use as a bar chart on a canvas. UsageDrawing works out the boxes, the labels and
 * the plot from the minutes and the size, and Show turns them into rectangles and text.
 */
#include "results/UsageChart.h"

#include "framework/LookAndFeel.h"
#include "framework/Text.h"
#include "resources/SystemLanguage.h"
#include "results/UsageDrawing.h"

namespace Quenlow {

void UsageChart::Show(const std::vector<int>& minutesPerDay) {
    Clear(Colors::White());
    const UsageDrawing drawing(minutesPerDay, Size());
    for (const UsageDrawing::Box& box : drawing.boxes)
        Canvas()->AddRectangle(box.bounds, box.color, box.color);
    const Ref<FontDef> small = UsageDrawing::LabelFont();
    for (const UsageDrawing::Label& label : drawing.labels) {
        const Ref<Text> text = AddString(label.text, small, Colors::DarkGray(), 0, 0);
        // The corner depends on the size, which is known only once the text exists.
        text->SetLocation(label.CornerFor(text->Size()));
    }
    const Ref<FontDef> font = LookAndFeel::Fonts::DialogText();
    AddString(SystemLanguage::Teacher::Days()->Text(), font, Colors::Black(), {0, Height() - 36, Width(), 30});
    AddString(drawing.unit->Text(), font, Colors::Black(), {0, drawing.plot.Y, 30, drawing.plot.Height})
        ->SetRotate(-90);
}

}
