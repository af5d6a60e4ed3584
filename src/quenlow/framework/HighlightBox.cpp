/*
 * Draws a frame on the sprite's canvas once, while Init runs: dots, one border, or a border with a
 * black one and a black inner rectangle. The overload without a colour reads the theme's highlight
 * at that moment.
 */
#include "framework/HighlightBox.h"

#include "framework/LookAndFeel.h"

namespace Quenlow {

void HighlightBox::Init(View& view, double width, double height, Quenlow::Color color, double thickness,
                        HighlightBoxStyle style) {
    CanvasSprite::Init(view, width, height);
    if (style == HighlightBoxStyle::Dotted)
        return DrawDots(color, thickness);
    Canvas()->AddBorder(thickness, color);
    if (style == HighlightBoxStyle::Line)
        return;
    Canvas()->AddBorder(thickness, Colors::Black());
    // A box of 100 by 50 with thickness 3 gives (3, 3, 94, 44).
    const Rect inside(thickness, thickness, width - 2 * thickness, height - 2 * thickness);
    Canvas()->AddRectangle(inside, Colors::Black(), Colors::Transparent());
}

void HighlightBox::Init(View& view, double width, double height, double thickness, HighlightBoxStyle style) {
    Init(view, width, height, LookAndFeel::Colors::Highlight(), thickness, style);
}

void HighlightBox::DrawDots(Quenlow::Color color, double diameter) {
    // The loops advance by twice the diameter, so zero would never end them.
    if (diameter <= 0)
        return;
    const auto dot = [&](double x, double y) {
        Canvas()->AddEllipse({x, y, diameter, diameter}, Colors::Transparent(), color);
    };
    const double bottom = Height() - diameter, right = Width() - diameter;
    for (double x = 0; x < Width(); x += 2 * diameter) {
        dot(x, 0);
        dot(x, bottom);
    }
    // Leaves out the rows already drawn: with height 20 and diameter 4, dots start at 4 and 12.
    for (double y = diameter; y < bottom; y += 2 * diameter) {
        dot(0, y);
        dot(right, y);
    }
}

}
