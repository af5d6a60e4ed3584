/*
 * Moves the stage's clock on by hand and looks at what sprites show then: the frame of an
 * animation, the scale of a picture on a canvas, and the bounds of a sprite that was given a place
 * in depth. The fixture's page counts the commands it gets, which tells how often an animation
 * reported its end.
 */
#include "Stage.h"
#include "host/TestWindow.h"

#include "engine/Texture.h"
#include "framework/CanvasSprite.h"
#include "framework/Sprite.h"
#include "framework/View.h"
#include "host/ICommandHandler.h"
#include "resources/SpriteResource.h"

#include <gtest/gtest.h>

namespace Quenlow {
namespace {

struct SpriteTest : testing::Test {
    struct Page : View, ICommandHandler {
        bool HandleCommand(const CommandInfo&) override { return ++commands; }
        int commands = 0;
    };

    // Members are made in this order and destroyed in reverse: the window needs the stage, and the
    // page needs the window.
    Stage stage;
    Ref<TestWindow> window = stage.Start<TestWindow>();
    Ref<Page> page = Make<Page>(*window);
};

TEST_F(SpriteTest, TheEndOfItsFramesStopsItTurnsItOrStartsItOver) {
    // Eight values take seven runs. Stop reaches frame 3 in the third, and the four runs after it
    // bring the four commands.
    const struct {
        LoopType loop;
        std::vector<int> shown;
        int commands;
    } cases[] = {
        {LoopType::Cycle, {0, 1, 2, 3, 0, 1, 2, 3}, 0},
        {LoopType::PingPong, {0, 1, 2, 3, 2, 1, 0, 1}, 0},
        {LoopType::Stop, {0, 1, 2, 3, 3, 3, 3, 3}, 4},
    };
    for (const auto& c : cases) {
        const Ref<Sprite> sprite = Make<Sprite>(*page, *NativeElement::CreateImage());
        sprite->SpritesSource.assign(4, Make<Engine::Picture>(*Make<Engine::Texture>(1, 1), "frame"));
        // The range goes beyond the four pictures; 3 is the last frame all the same.
        sprite->SetFrameRange(0, 10);
        sprite->FrameLoop = c.loop;
        sprite->FrameLoopCommand = CommandInfo::Create();
        sprite->SetFrameDelay(23);
        sprite->SetFrameInc(1);
        page->commands = 0;
        std::vector<int> shown{sprite->Frame()};
        while (shown.size() < c.shown.size()) {
            stage.Run(990ms);
            shown.push_back(sprite->Frame());
        }
        EXPECT_EQ(shown, c.shown) << int(c.loop);
        EXPECT_EQ(page->commands, c.commands) << int(c.loop);
        sprite->Purge();
    }
}

TEST_F(SpriteTest, PicturesOnACanvasFitTheirPlaceAndGoWithTheDrawing) {
    const Ref<CanvasSprite> canvas = Make<CanvasSprite>(*page, 300, 300);
    // Scale times size is what a picture covers: 200 x 100 at 0.5 keeps its shape as 100 x 50,
    // while cropIfNeeded scales each side by itself, 0.5 and 1, and fills 100 x 100.
    const struct {
        int width, height;
        bool canStretch, cropIfNeeded;
        double scaleX, scaleY;
    } cases[] = {
        {200, 100, false, false, 0.5, 0.5}, {200, 100, false, true, 0.5, 1}, {50, 50, false, false, 1, 1},
        {50, 50, true, false, 2, 2},        {200, 100, true, true, 0.5, 1},
    };
    for (const auto& c : cases) {
        const Ref<Sprite> picture = canvas->AddSprite(*Make<Engine::Texture>(c.width, c.height), 10, 20, 100, 100,
                                                      c.canStretch, c.cropIfNeeded);
        EXPECT_EQ(picture->Location(), Point(10, 20));
        EXPECT_DOUBLE_EQ(picture->ScaleX(), c.scaleX) << c.width;
        EXPECT_DOUBLE_EQ(picture->ScaleY(), c.scaleY) << c.width;
    }
    canvas->Clear();
    stage.Frame();
    EXPECT_TRUE(canvas->ChildElements().empty());
}

TEST_F(SpriteTest, StandsInTheRoomBehindTheScreen) {
    const Point seen = page->PerspectiveProjection(30, 20, 10);
    // The second coordinate is the depth. It has to be given, because a point on the screen fits a
    // place at any depth; the first and the third come back.
    const Point back = page->ReversePerspectiveProjection(seen, 20);
    EXPECT_NEAR(back.X, 30, 1e-9);
    EXPECT_NEAR(back.Y, 10, 1e-9);

    const Ref<NativeSprite> sprite = Make<NativeSprite>(*page, Size(40, 20));
    sprite->PlaceIn3D(0, 0, 0, 0.1);
    EXPECT_DOUBLE_EQ(sprite->ScaleY(), 1) << "on the screen itself a unit of the room is ten wide";
    stage.Frame();
    // Half of 40 and of 20 to each side of 684 and 384, the middle of the window.
    EXPECT_EQ(sprite->ActualBounds(), Rect(664, 374, 40, 20));
    sprite->MoveIn3D(0, 100 / 5.75, 0, 0.1, 1s);
    // Twice the time the move takes, so the sprite has arrived; half its size is left, around the
    // same middle.
    stage.Run(2s);
    EXPECT_EQ(sprite->ActualBounds(), Rect(674, 379, 20, 10)) << "it looks smaller from afar";
}

}
}
