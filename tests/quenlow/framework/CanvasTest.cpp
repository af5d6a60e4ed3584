/*
 * Draws on canvases of 6 x 5 pixels and compares them, row by row from the top, with small
 * pictures made of letters. Each case gets a canvas of its own, so none sees what another drew.
 * The sizes of new canvases and of pictures scaled to fit are checked apart from that.
 */
#include "framework/Canvas.h"

#include "geometry/Colors.h"

#include <gtest/gtest.h>

namespace Quenlow {
namespace {

/// The canvas as text: "." is transparent, other colours go by their first letter.
QStringList Shown(const Canvas& canvas) {
    const QImage& pixels = canvas.Native()->Pixels();
    QStringList rows;
    for (int y = 0; y < pixels.height(); ++y) {
        QString row;
        for (int x = 0; x < pixels.width(); ++x) {
            const QColor color = pixels.pixelColor(x, y);
            // Transparency is asked first, since a pixel without alpha has no colour to name; '?'
            // makes an unexpected mixture visible in a failure.
            row += color.alpha() == 0 ? '.' : color == Qt::red ? 'r' : color == Qt::blue ? 'b' : '?';
        }
        rows += row;
    }
    return rows;
}

}

TEST(Canvas, DrawsFromTheTopAndCutsOffTheRest) {
    constexpr Color red = Colors::Red(), blue = Colors::Blue(), none = Colors::Transparent();
    const struct {
        const char* what;
        std::function<void(Canvas&)> draw;
        QStringList shown;
    } cases[] = {
        {"frame", [&](Canvas& c) { c.AddBorder(3, red); }, {"rrrrrr", "r....r", "r....r", "r....r", "rrrrrr"}},
        {"filled",
         [&](Canvas& c) {
             c.AddRectangle({1, 1, 4, 3}, red, blue);
         },
         {"......", ".rrrr.", ".rbbr.", ".rrrr.", "......"}},
        {"beyond",
         [&](Canvas& c) {
             // From -2 with a height of 4 it reaches down to y = 2, which leaves rows 0 and 1; of
             // its 50 columns 4 and 5 remain.
             c.AddRectangle({4, -2, 50, 4}, none, blue);
         },
         {"....bb", "....bb", "......", "......", "......"}},
        {"empty",
         [&](Canvas& c) {
             c.AddRectangle({1, 1, 0, -3}, red, blue);
         },
         {"......", "......", "......", "......", "......"}},
        {"no place",
         [&](Canvas& c) {
             // A line lies above its y: at 5 with a width of 1 it fills row 4, and the thick one
             // below, at 3 with 2, fills rows 1 and 2.
             c.AddLine(0, 5, 1e300, 5, red, 1);
             c.AddPolygon({Point::Empty()}, red, 1, true);
         },
         {"......", "......", "......", "......", "rrrrrr"}},
        {"slanted",
         [&](Canvas& c) { c.AddLine(0, 5, 3, 4, red, 1); },
         {"......", "......", "......", "..rr..", "rr...."}},
        {"thick",
         [&](Canvas& c) { c.AddLine(0, 3, 9, 3, red, 2); },
         {"......", "rrrrrr", "rrrrrr", "......", "......"}},
        {"thin",
         [&](Canvas& c) { c.AddLine(0, 3, 9, 3, red, 0.5); },
         {"......", "......", "......", "......", "......"}},
        {"in pixels from below",
         [&](Canvas& c) {
             // These two count y from the bottom, so 0 is row 4 and 4 is row 0. The horizontal
             // line stops before its end: from 2 to 4 it colours 2 and 3.
             c.NativeLine(0, 0, 3, 1, red);
             c.NativeHorizontalLine(2, 4, 4, blue);
         },
         {"..bb..", "......", "......", "..rr..", "rr...."}},
        {"replaces",
         [&](Canvas& c) {
             c.Fill(red);
             c.AddRectangle({0, 1, 6, 4}, none, Color(1, 0, 0, 0));
             // Clear also gives the canvas a new size, here 2 x 1, and nothing red is left.
             c.Clear(2, 1, blue);
         },
         {"bb"}},
    };
    for (const auto& c : cases) {
        const Ref<Canvas> canvas = Make<Canvas>(6, 5);
        c.draw(*canvas);
        EXPECT_EQ(Shown(*canvas), c.shown) << c.what;
    }
    EXPECT_EQ(Make<Canvas>(Size::Empty())->Native()->Width(), 100);
    EXPECT_EQ(Make<Canvas>(0.5, 0)->Native()->Height(), 1);
}

TEST(Canvas, ScalesPicturesToFit) {
    const Ref<Engine::Texture> wide = Make<Engine::Texture>(200, 100);
    EXPECT_EQ(Canvas::GetScaledToFit(*wide, 50, 50)->Size(), QSizeF(50, 25));
    // The smaller factor wins: 1000 / 200 is 5 and 400 / 100 is 4, so both sides grow by 4.
    EXPECT_EQ(Canvas::GetScaledToFit(*wide, 1000, 400)->Size(), QSizeF(800, 400));
    // A factor of 0.005 would make the height 0.5, but it is kept at 1.
    EXPECT_EQ(Canvas::GetScaledToFit(*wide, 1, 1)->Size(), QSizeF(1, 1));
}

}
