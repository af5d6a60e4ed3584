/*
 * Puts pictures of known size into a zoom control and reads back its zoom level, its scroll offset
 * and the commands its page gets. Show places the control at (100, 100) and runs two frames before
 * anyone looks. The second test keeps one control throughout, so each pinch starts from the level
 * that the last one left.
 */
#include "DialogTest.h"

#include "controls/ZoomableSprite.h"
#include "resources/SpriteResource.h"

namespace Quenlow {

namespace {

struct ZoomableSpriteTest : DialogTest {
    Ref<ZoomableSprite> Show(int width, int height, Quenlow::Size size, bool fitWidth) {
        const Ref<SpriteResource> picture = Make<SpriteResource>(*Make<Engine::Texture>(width, height), "page");
        const Ref<ZoomableSprite> zoom = Make<ZoomableSprite>(*page, *picture, size.Width, size.Height, fitWidth);
        zoom->Place(100, 100);
        stage.Frame(2);
        return zoom;
    }
};

}

// The opening zoom is the control's width over the picture's, 500 / 1000 = 0.5, or without
// fitWidth the larger of the two ratios: 1000 by 100 gives 500 / 100 = 5. The least zoom shows the
// whole picture, and the most is twice the opening one.
TEST_F(ZoomableSpriteTest, APageOpensAtTheWidthOfTheControl) {
    struct {
        int width, height;
        Quenlow::Size size;
        bool fitWidth;
        double first, least, most;
    } const cases[] = {
        {1000, 1000, {500, 500}, true, 0.5, 0.5, 1},
        {100, 1000, {500, 500}, true, 5, 0.5, 10},
        {100, 1000, {500, 500}, false, 5, 0.5, 10},
        {1000, 100, {500, 500}, false, 5, 0.5, 10},
    };
    for (const auto& [width, height, size, fitWidth, first, least, most] : cases) {
        const Ref<ZoomableSprite> zoom = Show(width, height, size, fitWidth);
        EXPECT_DOUBLE_EQ(zoom->ZoomLevel(), first);
        zoom->SetZoomLevel(0);
        EXPECT_DOUBLE_EQ(zoom->ZoomLevel(), least);
        EXPECT_TRUE(zoom->AtMinZoom());
        zoom->SetZoomLevel(100);
        EXPECT_DOUBLE_EQ(zoom->ZoomLevel(), most);
        EXPECT_TRUE(zoom->AtMaxZoom());
        stage.Frame(2);
        page->commands.clear();
        // The zoom is at its limit already, so asking again changes nothing and may send no
        // command.
        zoom->SetZoomLevel(100);
        stage.Frame(2);
        EXPECT_TRUE(page->commands.empty());
        zoom->Purge();
    }
}

TEST_F(ZoomableSpriteTest, TwoFingersZoomAndOneMovesThePage) {
    const Ref<ZoomableSprite> zoom = Show(1000, 2000, {500, 500}, true);
    const auto pinch = [&](QPointF first, double from, double to) {
        stage.MouseDown(first.x(), first.y(), 1);
        stage.MouseDown(first.x() + from, first.y(), 2);
        stage.Scene().Input().StorePointer(2, Engine::Input::Phase::Move, first + QPointF(to, 0));
        stage.Frame(2);
        stage.MouseUp(first.x() + to, first.y(), 2);
        stage.MouseUp(first.x(), first.y(), 1);
        return zoom->ZoomLevel();
    };
    // Fingers on one point measure nothing, and those beside the page mean something else.
    EXPECT_DOUBLE_EQ(pinch({200, 200}, 0, 0), 0.5);
    EXPECT_DOUBLE_EQ(pinch({700, 200}, 50, 100), 0.5);
    EXPECT_DOUBLE_EQ(pinch({200, 200}, 100, 150), 0.75);
    EXPECT_DOUBLE_EQ(pinch({200, 200}, 100, 900), 1);
    EXPECT_DOUBLE_EQ(pinch({200, 200}, 100, 20), 0.25);
    zoom->SetZoomLevel(0.5);
    zoom->SetScrollOffset({0, 0});

    // At 0.5 the page is 500 by 1000, so it has room to scroll down but not sideways.
    stage.Drag({300, 500}, {300, 400}, 1s);
    stage.Run(3s);
    EXPECT_GE(zoom->ScrollOffset().Y, 100);
    EXPECT_EQ(zoom->ScrollOffset().X, 0);
}

}
