/*
 * Draws small scenes into pictures and compares single pixels with colours worked out from the
 * layout. Show reads a frame of an SVG into an image, Place hangs it on a node, and stage.Frame
 * runs before stage.Picture so that changes have taken effect. The canvas is 768 units high, and
 * tests that change the screen convert by height / 768. A changed picture is first drawn quickly
 * and then properly, so some tests throw one picture away and the last one counts the paints.
 */
#include "Stage.h"
#include "engine/Image.h"
#include "engine/TextGraphic.h"

#include <gtest/gtest.h>

using namespace Quenlow;
using namespace Quenlow::Engine;

namespace {

// A white border of ten units around a black middle, so that a single pixel tells whether the
// border was stretched.
constexpr char Frame[] = R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40" data-border="10">
<rect width="40" height="40" fill="#fff"/><rect x="10" y="10" width="20" height="20" fill="#000"/></svg>)";
// Two frames of 10 by 10 side by side, red and then green.
constexpr char Halves[] = R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 20 10" data-frames="Up Down">
<rect width="10" height="10" fill="#f00"/><rect x="10" width="10" height="10" fill="#0f0"/></svg>)";

Ref<Image> Show(const char* drawing, size_t frame = 0) {
    const Ref<Image> image = Make<Image>();
    image->SetSource(Engine::Picture::ReadAll(drawing, "picture")[frame]);
    image->SetSliced(true);
    return image;
}

// The graphic may be null, for a node that only clips or holds others. The place is relative to
// the parent.
Ref<Node> Place(Node& parent, Graphic* shown, QRectF place) {
    const Ref<Node> node = Make<Node>("node", &parent);
    node->Show(shown);
    node->SetPreferredWidth(place.width());
    node->SetPreferredHeight(place.height());
    Placement placement;
    placement.point = place.topLeft();
    node->SetPlacement(placement);
    return node;
}

}

TEST(Paint, PutsEveryPixelWhereItBelongs) {
    Stage stage;
    Node& root = stage.Scene().Root();
    // At 100 by 60 the black reaches from 10 to 90 across and from 10 to 50 down, so (85, 45) is
    // black. If the whole drawing were stretched, the black would end at 75.
    Place(root, Show(Frame), {0, 0, 100, 60});
    const Ref<Image> tinted = Show(Frame);
    tinted->SetColor(QColor(255, 128, 0));
    Place(root, tinted, {100, 0, 40, 40});
    Place(root, Show(Halves, 1), {200, 0, 10, 10});

    const Ref<Node> clipping = Place(root, nullptr, {300, 0, 50, 50});
    clipping->SetClips(true);
    // An image without a source is a plain white box. This one starts at (325, 25) and would reach
    // to 425, but the clip ends at 350.
    Place(*clipping, Make<Image>(), {25, 25, 100, 100});

    const Ref<Node> within = Place(*clipping, nullptr, {0, 0, 10, 10});
    const Ref<Node> escaped = Place(*within, Make<Image>(), {0, 60, 40, 20});
    // It lies from 60 to 80 down, below the clip's end at 50, so without this line nothing of it
    // would be seen.
    escaped->SetClipped(false);

    const Ref<Node> faded = Place(root, Make<Image>(), {400, 0, 50, 50});
    faded->SetAlpha(0.5);
    const Ref<Image> shadowed = Make<Image>();
    // Moved by ten units, the shadow shows between 550 and 560, where the image itself has ended.
    shadowed->SetShadow({true, true, QColor(0, 0, 255), {10, 10}});
    Place(root, shadowed, {500, 0, 50, 50});

    const Ref<Node> turned = Place(root, Make<Image>(), {600, 0, 100, 20});
    Placement placement = turned->Placed();
    // The bar turns about its middle, (650, 10), and then covers 640 to 660 across and down to 60.
    // So (650, 50) lies on it and (610, 10) no longer does.
    placement.rotation = 90;
    turned->SetPlacement(placement);
    stage.Frame();
    const QImage picture = stage.Picture();

    struct Case {
        const char* what;
        QPoint at;
        QRgb color;
    };
    const Case cases[] = {
        {"the border keeps its ten units", {5, 30}, 0xffffffff},
        {"on the far side too", {95, 55}, 0xffffffff},
        {"the middle is stretched", {85, 45}, 0xff000000},
        {"a tint colours white", {102, 2}, 0xffff8000},
        {"and leaves black", {120, 20}, 0xff000000},
        {"the second frame", {205, 5}, 0xff00ff00},
        {"outside the clip", {355, 40}, 0xff000000},
        {"inside it", {340, 40}, 0xffffffff},
        {"free of the clip", {320, 70}, 0xffffffff},
        {"half transparent", {420, 20}, 0xff7f7f7f},
        {"a shadow", {555, 30}, 0xff0000ff},
        {"beyond the turned bar", {610, 10}, 0xff000000},
        {"the turned bar", {650, 50}, 0xffffffff},
    };
    for (const Case& c : cases)
        EXPECT_EQ(picture.pixel(c.at), c.color) << c.what << ": " << std::hex << picture.pixel(c.at);
    // Touch follows sight: the node that escapes the clip can be hit, and where the clip has cut
    // something away there is nothing to hit.
    EXPECT_EQ(stage.Scene().HitTest({320, 70}), escaped);
    EXPECT_FALSE(stage.Scene().HitTest({355, 40}));
    stage.Save("paint.png");
}

/// However small the screen, the thin line around a box has four sides.
TEST(Paint, KeepsEverySideOfAnOutline) {
    Stage stage;
    const Ref<Image> outlined = Show(R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 30">
<rect width="100" height="30" fill="#fff"/></svg>)");
    outlined->SetOutline({true, true, QColor(255, 0, 0), {1, 1}});
    const Ref<Node> box = Place(stage.Scene().Root(), outlined, {20, 20, 100, 30});
    // At 500 pixels an outline of one unit is only 500 / 768 = 0.65 pixels wide, and the shifts
    // let it fall between pixels in different ways.
    for (int height = 500; height < 900; height += 7)
        for (const double shift : {0.0, 0.3, 0.6}) {
            Placement placement = box->Placed();
            placement.point = {20 + shift, 20 + shift};
            box->SetPlacement(placement);
            stage.Scene().SetScreenPixels({2 * height, height});
            stage.Frame();
            // The first picture after a change of size is drawn in haste.
            stage.Picture();
            const QImage picture = stage.Picture();
            // The middle of the 100 by 30 box, brought to the canvas first and then to pixels.
            const QPoint middle = (box->ToCanvas().map(QPointF(50, 15)) * height / 768.0).toPoint();
            for (const QPoint step : {QPoint(1, 0), QPoint(-1, 0), QPoint(0, 1), QPoint(0, -1)}) {
                QPoint edge = middle;
                // Walks outwards over the white box. The first pixel of another colour has to be
                // pure red, so a side that is missing or blended with its surroundings fails.
                while (picture.pixelColor(edge) == QColor(Qt::white))
                    edge += step;
                EXPECT_EQ(picture.pixelColor(edge), QColor(Qt::red))
                    << height << ' ' << shift << ' ' << step.x() << ' ' << step.y();
            }
        }
}

/// A box with round corners is whole on each screen.
TEST(Paint, StretchesTheMiddleOfABox) {
    Stage stage;
    // Borders of 9 leave only 2 of the 20 units as the middle, and these are stretched to 200 - 18
    // = 182.
    const Ref<Image> box = Show(R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 20 20" data-border="9">
<rect width="20" height="20" rx="9" fill="#fff"/></svg>)");
    Place(stage.Scene().Root(), box, {100, 100, 200, 200});
    for (int height = 240; height < 1200; height += 5) {
        stage.Scene().SetScreenPixels({2 * height, height});
        stage.Frame();
        stage.Picture();
        // The box reaches from 100 to 300, so its middle is at 200 units; on a screen of 240
        // pixels that is 200 * 240 / 768 = 62.
        EXPECT_EQ(stage.Picture().pixelColor(200 * height / 768, 200 * height / 768), QColor(Qt::white)) << height;
    }
}

/// A frame around an item is drawn above its neighbours and beyond the edges of lists and dialogs, but below the next
/// dialog.
TEST(Paint, LiftsWhatIsRaisedAboveItsLayer) {
    Stage stage;
    Node& root = stage.Scene().Root();
    const auto placeColor = [](Node& parent, const QColor& color, QRectF place) {
        const Ref<Image> image = Make<Image>();
        image->SetColor(color);
        return Place(parent, image, place);
    };
    const Ref<Node> dialog = placeColor(root, Qt::blue, {100, 100, 300, 200});
    dialog->SetIsLayer(true);
    dialog->SetClips(true);
    const Ref<Node> list = Place(*dialog, nullptr, {0, 0, 100, 100});
    list->SetClips(true);
    const Ref<Node> item = placeColor(*list, Qt::green, {0, 0, 50, 100});
    // On the canvas this would cover 90 to 290 across and 90 to 210 down, past the clips of both
    // list and dialog. Raised, it may go a little beyond the list's end at 200: (205, 140) is red,
    // but at (225, 140) it is cut off.
    const Ref<Node> frame = placeColor(*item, Qt::red, {-10, -10, 200, 120});
    frame->SetRaised(true);
    // Comes after the list and starts at 150, so it would hide the frame at (170, 110) if that
    // weren't raised.
    placeColor(*dialog, Qt::green, {50, 0, 300, 50});
    // A later layer of its own, which covers even the raised frame where they meet, as at (120,
    // 170).
    placeColor(root, Qt::white, {90, 150, 300, 50})->SetIsLayer(true);
    stage.Frame();
    const QImage picture = stage.Picture();
    const std::tuple<const char*, QPoint, QColor> cases[] = {
        {"above the item", {120, 110}, Qt::red},         {"above its neighbour", {170, 110}, Qt::red},
        {"beyond the list's edge", {205, 140}, Qt::red}, {"but not far", {225, 140}, Qt::green},
        {"beyond the dialog's edge", {95, 95}, Qt::red}, {"below the next dialog", {120, 170}, Qt::white},
    };
    for (const auto& [what, at, color] : cases)
        EXPECT_EQ(picture.pixelColor(at), color) << what;
}

TEST(Paint, MeasuresTextAsItIsDrawn) {
    Stage stage;
    TextLook look;
    look.font = Make<Font>("sans-serif");
    look.size = 20;
    look.text = "Count the money and enter it";
    // No width is set yet, so nothing wraps, and this gives the length and height of one line to
    // reckon with below.
    const TextMeasure line = TextGraphic::MeasureOf(look);
    ASSERT_EQ(line.lines.size(), 1u);

    look.width = line.size.width() * 0.75;
    look.padding = {5, 1, 5, 1};
    const TextMeasure wrapped = TextGraphic::MeasureOf(look);
    EXPECT_EQ(wrapped.lines.size(), 2u);
    // The width is the one asked for; the height is two lines and the padding of 1 above and 1
    // below.
    EXPECT_EQ(wrapped.size, QSizeF(look.width, 2 * line.size.height() + 2));
    EXPECT_EQ(look.text[wrapped.lines[1].firstCharacter - 1], ' ') << "lines end between words";

    look.text = "";
    EXPECT_EQ(TextGraphic::MeasureOf(look).lines.size(), 1u) << "an empty text is one line high";

    // What is drawn stays within what was measured, on the side it belongs to.
    look.text = "Hill";
    look.size = 40;
    look.align = TextAlign::Right;
    look.width = 300;
    look.padding = {};
    const Ref<TextGraphic> text = Make<TextGraphic>();
    text->SetLook(look);
    Place(stage.Scene().Root(), text, {{100, 100}, text->Measure().size});
    stage.Frame();
    const QImage picture = stage.Picture();
    // Grows around each bright pixel. If nothing is drawn it stays empty and fails the last check,
    // which wants the text to end near the box's right side at 400.
    QRect inked;
    for (int y = 0; y < 300; ++y)
        for (int x = 0; x < 500; ++x)
            if (qRed(picture.pixel(x, y)) > 128)
                inked |= QRect(x, y, 1, 1);
    EXPECT_TRUE(QRect(100, 100, 300, int(text->Measure().size.height())).contains(inked));
    EXPECT_GT(inked.right(), 390);
}

TEST(Paint, RestsWhenNothingMoves) {
    Stage stage;
    const Ref<Node> node = Place(stage.Scene().Root(), Show(Frame), {0, 0, 100, 60});
    stage.Frame();
    stage.Picture();
    QImage screen(1368, 768, QImage::Format_ARGB32_Premultiplied);
    // Each paint is followed by a frame, after which the scene is asked whether it wants another.
    const auto paint = [&] {
        QPainter painter(&screen);
        stage.Scene().Paint(painter);
        stage.Frame();
    };
    paint();
    EXPECT_FALSE(stage.Scene().NeedsPaint());
    node->SetPreferredWidth(200);
    stage.Frame();
    EXPECT_TRUE(stage.Scene().NeedsPaint());
    paint();
    EXPECT_TRUE(stage.Scene().NeedsPaint()) << "the stretched picture is drawn anew once it rests";
    paint();
    EXPECT_FALSE(stage.Scene().NeedsPaint());
    // Drawn properly, the border still takes ten units, 190 to 200. If the old picture had just
    // stayed stretched from 100 to 200, its border would begin at 180 and the pixel at 185 would
    // be white.
    EXPECT_EQ(screen.pixel(195, 30), 0xffffffff);
    EXPECT_EQ(screen.pixel(185, 30), 0xff000000);
}
