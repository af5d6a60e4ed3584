/*
 * Drags coins with simulated fingers and checks where they end up. DragManager knows the coins
 * through AddDrag and the targets through AddDrop; when a finger lets go, it picks a target and
 * asks its HandleDrop, and a coin that is refused glides home. Tray is a target whose answers a
 * test can switch, and which counts how often it was asked. Since a refused coin needs time to fly
 * back, the tests run the stage for some seconds before they use it again.
 */
#include "Stage.h"
#include "host/TestWindow.h"

#include "framework/NativeSprite.h"
#include "framework/View.h"
#include "geometry/Colors.h"
#include "motion/DragManager.h"

#include <gtest/gtest.h>

namespace Quenlow {
namespace {

class Tray : public Object, public IDropTarget {
public:
    void Init(const Rect& trayArea) { area = trayArea; }

    Rect ScanPlacementArea() const override { return area; }
    Rect DropArea() const override { return area; }
    bool AcceptDrops() const override { return accepts; }
    // Counts refusals as well, so drops tells how often the tray was asked and not how often it
    // took a coin.
    bool HandleDrop(NativeSprite&) override {
        ++drops;
        return takes;
    }
    bool HandleDrag(NativeSprite&) override { return catches; }

    Rect area;
    int drops = 0;
    // With accepts off, the tray is not even asked about a drop. With catches on, it ends the drag
    // as soon as the coin gets there, without a drop.
    bool accepts = true, takes = true, catches = false;
};

struct DragManagerTest : testing::Test {
    void SetUp() override {
        stage.Run(1s);
        page = Make<View>(*window);
        drag = Make<DragManager>(*page);
        coin = Coin(300);
        other = Coin(500);
        tray = Make<Tray>(Rect(800, 300, 200, 200));
        drag->AddDrop(*tray);
        stage.Frame();
    }
    // A coin covers 60 by 60 from its top left corner at height 300. Its Z of 5 is what a drag has
    // to give back.
    Ref<NativeSprite> Coin(double x) {
        const auto sprite = Make<NativeSprite>(*page, Size(60, 60));
        sprite->Place(x, 300, 5);
        sprite->SetBackColor(Colors::Red());
        drag->AddDrag(*sprite);
        return sprite;
    }

    Stage stage;
    Ref<TestWindow> window = stage.Start<TestWindow>();
    Ref<View> page;
    Ref<DragManager> drag;
    Ref<NativeSprite> coin, other;
    Ref<Tray> tray;
};

TEST_F(DragManagerTest, TargetsTakeCoinsOrTheyGlideHome) {
    stage.Drag({320, 320}, {900, 400});
    EXPECT_EQ(tray->drops, 1);
    // The finger took it 20 to the right of its corner and 20 below, and keeps it that way.
    EXPECT_EQ(coin->Location(), Point(880, 380));
    EXPECT_EQ(coin->Z(), 5);

    tray->takes = false;
    stage.Drag({900, 400}, {850, 350});
    EXPECT_EQ(tray->drops, 2);
    EXPECT_TRUE(coin->IsMoving());
    stage.Run(5s);
    // Home is where it stood before the first drag, not (880, 380), where the tray had taken it.
    EXPECT_EQ(coin->Location(), Point(300, 300));

    // The finger is beside the tray, but the coin touches it.
    stage.Drag({310, 320}, {760, 320});
    EXPECT_EQ(tray->drops, 3);
    stage.Run(5s);
    // Between two trays, wherever the finger holds it, it goes to the one that it covers most.
    const Ref<Tray> nearer = Make<Tray>(Rect(700, 300, 90, 200));
    nearer->takes = false;
    drag->AddDrop(*nearer);
    // Both times the coin ends at 750 to 810 and covers 40 of the nearer tray, which ends at 790,
    // but 10 of the other. With 55 the finger itself is at 805, over the other tray, and that must
    // not count.
    for (const double finger : {5, 55}) {
        stage.Drag({300 + finger, 320}, {750 + finger, 320});
        stage.Run(5s);
    }
    EXPECT_EQ(nearer->drops, 2);
    EXPECT_EQ(tray->drops, 3);
    tray->accepts = false;
    stage.Run(5s);
    stage.Drag({310, 320}, {900, 400});
    EXPECT_EQ(tray->drops, 3);
}

/// A tall heap hangs over the next tray.
TEST_F(DragManagerTest, OfAHeapThePieceUnderTheFingerDecides) {
    const Ref<Tray> lower = Make<Tray>(Rect(800, 510, 200, 200));
    lower->takes = false;
    drag->AddDrop(*lower);
    // The pieces below are not registered themselves; they hang on the coin, and a finger on one
    // of them drags the whole heap, which is 300 high.
    for (int i = 1; i < 5; ++i) {
        const auto below = Make<NativeSprite>(*page, Size(60, 60));
        below->SetBackColor(Colors::Red());
        below->MoveWith(coin, 0, 60 * i, 1);
    }
    stage.Frame();
    // The finger is on the piece from 480 to 540, which ends at 500 to 560 and so lies on the
    // lower tray. The heap from 320 to 620 covers more of the upper one, yet the piece decides.
    stage.Drag({310, 530}, {850, 550});
    EXPECT_EQ(lower->drops, 1) << "held by its lowest piece";
    stage.Run(5s);
    stage.Drag({320, 320}, {850, 450});
    EXPECT_EQ(tray->drops, 1) << "by its highest";
    // Where that touches nothing, all of them count.
    stage.Drag({850, 450}, {850, 260});
    // The coin itself ends at 240 to 300, just short of the tray. The heap reaches down to 540 and
    // covers 200 of the upper tray but 30 of the lower one.
    EXPECT_EQ(tray->drops, 2);
}

TEST_F(DragManagerTest, EveryDragEnds) {
    // A second finger on another coin, and on the same one.
    stage.MouseDown(320, 320, 1);
    stage.Scene().Input().StorePointer(1, Engine::Input::Phase::Move, {400, 400});
    stage.Frame();
    EXPECT_EQ(drag->DragItem(), coin);
    const Point held = coin->Location();
    // Neither touch may take over the drag, move the held coin or carry the other one away.
    for (const auto& sprite : {other, coin}) {
        const Point at = sprite->Location() + Point(20, 20);
        stage.MouseDown(at.X, at.Y, 2);
        stage.Scene().Input().StorePointer(2, Engine::Input::Phase::Move, {600, 500});
        stage.Frame();
        stage.MouseUp(600, 500, 2);
        stage.Frame();
        EXPECT_EQ(drag->DragItem(), coin);
        EXPECT_EQ(coin->Location(), held);
        EXPECT_EQ(other->Location(), Point(500, 300));
    }
    // The student leaves the program with the coin in hand.
    stage.Scene().Input().StoreLeft();
    stage.Frame();
    EXPECT_FALSE(drag->IsDragging());
    EXPECT_EQ(coin->Z(), 5);

    // Caught in flight, it stays in the hand.
    stage.Run(100ms);
    // It is on its way home at this moment, so the new touch has to stop the flight.
    const Point flying = coin->Location();
    stage.MouseDown(flying.X + 20, flying.Y + 20);
    stage.MouseMove(flying.X + 60, flying.Y + 60);
    stage.Run(1s);
    EXPECT_EQ(drag->DragItem(), coin);
    EXPECT_FALSE(coin->IsMoving());
    coin->Purge();
    // Without a frame in between: a purged coin ends its drag at once.
    EXPECT_FALSE(drag->IsDragging());
    stage.Frame();

    tray->catches = true;
    stage.MouseUp(0, 0);
    stage.Drag({520, 320}, {900, 400});
    EXPECT_FALSE(drag->IsDragging());
    EXPECT_EQ(tray->drops, 0);
}

}
}
