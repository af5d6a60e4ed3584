/*
 * Drives a scene by hand, frame by frame, and compares what its nodes report with a list of
 * expected events. Input goes in through the stage or straight into the scene's input, a frame
 * delivers it, and each Area adds its name and the event to a list that the areas of one test
 * share. Taking the list empties it between steps, so the order of events across nodes is compared
 * too. Other tests cover geometry, destruction, throwing handlers, routines and the part of the
 * screen in use.
 */
#include "Stage.h"
#include "engine/Image.h"
#include "engine/Log.h"
#include "engine/TextGraphic.h"

#include <gtest/gtest.h>

using namespace Quenlow;
using namespace Quenlow::Engine;

namespace {

/// A plain area that writes down what it hears.
class Area : public NodeHandler, public PointerHandler, public DragHandler {
public:
    // Receives the arguments given to Make. The place counts from the parent's top left: its size
    // becomes the preferred size, its corner the point of the placement. The drag handler is not
    // set here, so a test that wants drags has to set it itself.
    void Init(Node& parent, const QString& name, QRectF place, QStringList& heard) {
        _heard = &heard;
        node = Make<Node>(name, &parent);
        node->SetHandler(this);
        node->SetPointerHandler(this);
        node->Show(Make<Image>());
        node->SetPreferredWidth(place.width());
        node->SetPreferredHeight(place.height());
        Placement placement;
        placement.point = place.topLeft();
        node->SetPlacement(placement);
    }

    void OnPointerDown(QPointF, int clicks) override { Hear(QString("down %1").arg(clicks)); }
    void OnPointerUp(QPointF) override { Hear("up"); }
    void OnPointerEnter(QPointF) override { Hear("enter"); }
    void OnPointerExit(QPointF) override { Hear("exit"); }
    void OnDragBegin(QPointF) override { Hear("drag"); }
    // Stays silent, so that a list does not depend on how many moves a drag was made of.
    void OnDrag(QPointF) override {}
    void OnDragEnd(QPointF) override { Hear("drop"); }
    void OnDestroyed() override { Hear("gone"); }

    Ref<Node> node;

private:
    void Hear(const QString& what) { _heard->push_back(node->Name() + ' ' + what); }

    // Borrowed from the test and written to even on destruction, so the list has to outlive the
    // area. The tests declare it before their stage, which means it goes after it.
    QStringList* _heard = nullptr;
};

QStringList Take(QStringList& heard) {
    // Leaves the list empty, so the next check sees only what came after this one.
    return std::exchange(heard, {});
}

}

TEST(Scene, PlacesNodesAboutTheirPivots) {
    struct Case {
        const char* what;
        Placement placement;
        QPointF topLeft, bottomRight;
    };
    Placement plain, scaled, centred, turned, anchored;
    plain.point = scaled.point = centred.point = turned.point = {10, 20};
    // Without a pivot of its own a scaled node keeps its top left corner. With the pivot in the
    // middle, the corner moves out by half the growth: 10 - 50 = -40 and 20 - 25 = -5.
    scaled.scale = centred.scale = {2, 2};
    centred.scalePivot = {0.5, 0.5};
    // Rotation goes about the middle though no pivot is set. The middle is (60, 45), and the
    // corner at (-50, -25) from it turns to (25, -50), which gives (85, -5).
    turned.rotation = 90;
    // The node's bottom right corner sits at the parent's, moved by (-10, -20): 400 - 100 - 10 =
    // 290 and 300 - 50 - 20 = 230.
    anchored.anchor = {{-10, -20}, {1, 0}, {1, 0}};
    const Case cases[] = {
        {"plain", plain, {10, 20}, {110, 70}},
        {"scaled about the top left", scaled, {10, 20}, {210, 120}},
        {"scaled about the middle", centred, {-40, -5}, {160, 95}},
        {"turned clockwise about the middle", turned, {85, -5}, {35, 95}},
        {"anchored to the bottom right", anchored, {290, 230}, {390, 280}},
    };
    Stage stage;
    const Ref<Node> parent = Make<Node>("parent", &stage.Scene().Root());
    parent->SetPreferredWidth(400);
    parent->SetPreferredHeight(300);
    for (const Case& c : cases) {
        const Ref<Node> node = Make<Node>("node", parent);
        node->SetPreferredWidth(100);
        node->SetPreferredHeight(50);
        node->SetPlacement(c.placement);
        // The layout has to run before the node's transform can be asked for.
        stage.Frame();
        const auto near = [](QPointF a, QPointF b) { return (a - b).manhattanLength() < 0.001; };
        EXPECT_TRUE(near(node->ToParent().map(QPointF(0, 0)), c.topLeft)) << c.what;
        EXPECT_TRUE(near(node->ToParent().map(QPointF(100, 50)), c.bottomRight)) << c.what;
    }
}

TEST(Scene, DeliversPressesToTheTopMostNodeThatTakesThem) {
    QStringList heard;
    Stage stage;
    Node& root = stage.Scene().Root();
    const Ref<Area> below = Make<Area>(root, "below", QRectF(0, 0, 200, 200), heard);
    const Ref<Area> above = Make<Area>(root, "above", QRectF(100, 0, 200, 200), heard);
    stage.Frame();

    stage.MouseDown(150, 50);
    // The release is far outside both areas, yet it goes to the node that took the press. Only
    // then does that node hear the exit.
    stage.MouseUp(600, 600);
    EXPECT_EQ(Take(heard), QStringList({"above enter", "above down 1", "above up", "above exit"}));
    // Soon after the first press at the same point, this one counts as the second click, even
    // though the release between them was elsewhere.
    stage.MouseDown(150, 50);
    stage.MouseUp(150, 50);
    EXPECT_EQ(Take(heard), QStringList({"above enter", "above down 2", "above up"}));

    above->node->SetBlocksHits(false);
    // A second is long enough for the click count to start again at 1.
    stage.Run(1s);
    stage.MouseDown(150, 50);
    stage.MouseUp(150, 50);
    EXPECT_EQ(Take(heard), QStringList({"above exit", "below enter", "below down 1", "below up"}));
}

/// Some boards report a finger as a mouse. A real one is seen on its way, and has an aim.
TEST(Scene, TellsATremblingFingerFromAMouse) {
    for (const bool isMouse : {false, true}) {
        QStringList heard;
        Stage stage;
        const Ref<Area> left = Make<Area>(stage.Scene().Root(), "left", QRectF(0, 0, 100, 100), heard);
        const Ref<Area> right = Make<Area>(stage.Scene().Root(), "right", QRectF(100, 0, 100, 100), heard);
        // The two clicks are 30 apart, on either side of the border at 100, so a second click that
        // is let through can only land on the right area.
        stage.Click(85, 50);
        // Tells the hand that the first click had an effect. From then on a quick tap close by may
        // be taken for trembling.
        stage.Scene().Input().Hand().NoteChange();
        stage.Run(150ms);
        // The move between the clicks is the only difference between the two rounds. With it the
        // second click is heard, without it it is dropped.
        if (isMouse)
            stage.MouseMove(110, 50);
        stage.Click(115, 50);
        EXPECT_EQ(heard.contains("right down 1"), isMouse);
    }
}

TEST(Scene, KeepsTheDragsOfTwoFingersApart) {
    QStringList heard;
    Stage stage;
    const Ref<Area> left = Make<Area>(stage.Scene().Root(), "left", QRectF(0, 0, 100, 100), heard);
    const Ref<Area> right = Make<Area>(stage.Scene().Root(), "right", QRectF(200, 0, 100, 100), heard);
    left->node->SetDragHandler(left);
    right->node->SetDragHandler(right);
    stage.Frame();
    Input& input = stage.Scene().Input();
    const auto send = [&](int finger, Input::Phase phase, double x) {
        input.StorePointer(finger, phase, {x, 50});
        stage.Frame();
    };
    send(1, Input::Phase::Press, 50);
    send(2, Input::Phase::Press, 250);
    Take(heard);
    // A move of 3 is too short to begin a drag, one of 30 is enough.
    send(1, Input::Phase::Move, 53);
    EXPECT_EQ(Take(heard), QStringList()) << "a trembling finger drags nothing";
    send(1, Input::Phase::Move, 80);
    send(2, Input::Phase::Move, 280);
    // The second finger is still dragging, and nothing of its drag may end here. A lifted finger
    // also leaves the node, unlike a mouse button released over it.
    send(1, Input::Phase::Release, 80);
    EXPECT_EQ(Take(heard), QStringList({"left drag", "right drag", "left up", "left drop", "left exit"}));
    send(2, Input::Phase::Release, 280);
    EXPECT_EQ(Take(heard), QStringList({"right up", "right drop", "right exit"}));

    // Some screens lose the release of a finger.
    send(1, Input::Phase::Press, 50);
    send(1, Input::Phase::Move, 80);
    Take(heard);
    // The same finger comes down again without a release. Its old press and drag have to be closed
    // on the left node before the right one hears anything, or the left one would stay in its drag
    // forever.
    send(1, Input::Phase::Press, 250);
    EXPECT_EQ(Take(heard), QStringList({"left up", "left drop", "left exit", "right enter", "right down 1"}));
}

TEST(Scene, TakesEverythingBelowADestroyedNodeOut) {
    QStringList heard;
    // Counted before the stage exists and compared after it is gone, so that a cycle of references
    // left behind by the destroyed nodes would show.
    const int before = Object::LiveCount();
    {
        Stage stage;
        Ref<Area> parent = Make<Area>(stage.Scene().Root(), "parent", QRectF(0, 0, 100, 100), heard);
        // Held weakly, so that the test itself does not keep the child alive.
        const Weak<Area> child = Make<Area>(*parent->node, "child", QRectF(0, 0, 50, 50), heard);
        // Destruction has to reach inactive nodes too. The child hears of it before its parent
        // does.
        parent->node->SetActive(false);
        parent->node->Destroy();
        stage.Frame();
        EXPECT_EQ(Take(heard), QStringList({"child gone", "parent gone"}));
        EXPECT_FALSE(child) << "nobody keeps it any more";
    }
    EXPECT_EQ(Object::LiveCount(), before);
}

TEST(Scene, GoesOnAfterAnException) {
    class Thrower : public NodeHandler {
    public:
        void Init(Node& node) { node.SetHandler(this); }
        void OnFrame() override {
            ++frames;
            throw std::runtime_error("oops");
        }
        int frames = 0;
    };
    Stage stage;
    QStringList logged;
    Log::SetHook([&](LogKind, const QString& text) { logged.push_back(text); });
    const Ref<Node> node = Make<Node>("node", &stage.Scene().Root());
    const Ref<Thrower> thrower = Make<Thrower>(*node);
    stage.Frame(2);
    // The hook refers to the local list, which is gone before the stage is, so it has to be taken
    // out first.
    Log::SetHook(nullptr);
    EXPECT_EQ(thrower->frames, 2);
    // One entry for each of the two frames: a handler that throws is called again in the next
    // frame.
    EXPECT_EQ(logged, QStringList({"frame: oops", "frame: oops"}));
}

TEST(Scene, RunsRoutinesOncePerFrameAndAtItsEnd) {
    Stage stage;
    QStringList steps;
    struct Steps {
        // The list comes as a parameter because a coroutine keeps its parameters in its own frame,
        // whereas a lambda's captures would die with the lambda.
        static Routine Run(QStringList* steps) {
            steps->push_back("first");
            co_await NextFrame();
            steps->push_back("frame");
            co_await EndOfFrame();
            steps->push_back("end");
        }
    };
    // Starting runs the routine at once, up to its first wait.
    const Ref<RunningRoutine> running = stage.Scene().Routines().Start(Steps::Run(&steps));
    EXPECT_EQ(steps, QStringList({"first"}));
    // The two halves of a frame are called one by one here, to see which of them wakes which wait.
    stage.Scene().RunFrame();
    EXPECT_EQ(steps.size(), 2);
    stage.Scene().EndFrame();
    EXPECT_EQ(steps.size(), 3);
    EXPECT_TRUE(running->Finished());
}

TEST(Scene, ShowsVeryNarrowAndVeryWideScreensInAPartOfThem) {
    struct Case {
        QSize screen;
        QRect viewport;
        double canvasWidth;
    };
    // The canvas is 768 high and its shape stays between 4:3 and 2.6:1. A screen of 900 by 1600
    // uses 900 / (4 / 3) = 675 rows, with (1600 - 675) / 2 = 462.5 above them. One of 3840 by 1080
    // uses 1080 * 2.6 = 2808 columns, with 516 left over on each side.
    const Case cases[] = {
        {{1920, 1080}, {0, 0, 1920, 1080}, 768.0 * 16 / 9},
        {{1024, 768}, {0, 0, 1024, 768}, 1024},
        {{900, 1600}, {0, 463, 900, 675}, 1024},
        {{3440, 1440}, {0, 0, 3440, 1440}, 768.0 * 3440 / 1440},
        {{3840, 1080}, {516, 0, 2808, 1080}, 768 * 2.6},
    };
    QStringList heard;
    Stage stage;
    // Reaches far beyond the canvas on all sides, so a miss outside the viewport comes from the
    // viewport and not from a lack of nodes.
    const Ref<Area> wide = Make<Area>(stage.Scene().Root(), "wide", QRectF(-2000, -2000, 6000, 6000), heard);
    for (const Case& c : cases) {
        stage.Scene().SetScreenPixels(c.screen);
        stage.Frame();
        const Engine::Scene& scene = stage.Scene();
        EXPECT_TRUE(scene.HitTest(scene.ToCanvas(c.viewport.center())));
        EXPECT_FALSE(scene.HitTest(scene.ToCanvas(c.viewport.topLeft() - QPoint(9, 9)))) << "nobody sees it there";
        // The odd remainder of the narrow screen may be rounded either way.
        EXPECT_NEAR(stage.Scene().Viewport().top(), c.viewport.top(), 1);
        EXPECT_EQ(stage.Scene().Viewport().left(), c.viewport.left());
        EXPECT_EQ(stage.Scene().Viewport().size(), c.viewport.size());
        EXPECT_NEAR(stage.Scene().CanvasSize().width(), c.canvasWidth, 0.5);
    }
}
