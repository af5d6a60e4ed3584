/*
 * Exercises views inside a window of 1368 x 768: their bounds and order, when layouts and start
 * functions run, how views close, and which of them a click, a stroke or the Tab key reaches. Most
 * tests change the tree of views, let the stage run some frames and then look at the outcome.
 * Clicks are given in the window's coordinates, while views report points in their own.
 */
#include "Stage.h"
#include "host/TestWindow.h"

#include "controls/GelButton.h"
#include "controls/ModalDialog.h"
#include "controls/NativeControl.h"
#include "engine/Texture.h"
#include "framework/View.h"
#include "motion/Transition.h"
#include "resources/SpriteResource.h"

#include <gtest/gtest.h>

namespace Quenlow {
namespace {

struct ViewTest : testing::Test {
    Stage stage;
    Ref<TestWindow> window = stage.Start<TestWindow>();
    Ref<View> page = Make<View>(*window, Rect(100, 0, 400, 300));
};

TEST_F(ViewTest, KeepsItsRoomInsideItself) {
    const Ref<View> view = Make<View>(*page, 100, 100);
    // In the middle of the page: (400 - 100) / 2 and (300 - 100) / 2.
    EXPECT_EQ(view->Location(), Point(150, 100));
    // The first loses the 5 units beyond the left and the top edge; the second keeps its origin
    // and has its sides limited to the view's 100.
    const struct {
        Rect set, kept;
    } cases[] = {{{-5, -5, 50, 50}, {0, 0, 45, 45}}, {{10, 10, 200, 200}, {10, 10, 100, 100}}};
    for (const auto& test : cases) {
        view->SetClientBounds(test.set);
        EXPECT_EQ(view->ClientBounds(), test.kept);
    }
    // Every screen shows the window from 172 on, this one all of it.
    EXPECT_EQ(page->SafeBounds(), Rect(72, 0, 328, 300));
    EXPECT_EQ(page->VisibleBounds(), Rect(400, 300));
}

TEST_F(ViewTest, LaysOutAllThatIsInsideWhenItIsDirty) {
    struct Counting : View {
        void OnLayoutView(const Rect& bounds) override {
            // Counted before the throw, so a layout that fails shows in the number too.
            ++layouts;
            visible = bounds;
            if (fails)
                throw std::runtime_error("layout");
        }
        int layouts = 0;
        bool fails = false;
        Rect visible;
    };
    const Ref<Counting> outer = Make<Counting>(*window), inner = Make<Counting>(*outer, Rect(0, 0, 10, 10));
    stage.Frame(3);
    EXPECT_EQ(outer->layouts, 1);
    EXPECT_EQ(outer->visible, Rect(1368, 768));
    // How often the inner view was laid out at the start isn't fixed here, so the later check asks
    // for one more than this.
    const int before = inner->layouts;
    outer->SetDirtyLayout();
    stage.Frame(3);
    EXPECT_EQ(outer->layouts, 2);
    EXPECT_EQ(inner->layouts, before + 1);
    outer->fails = true;
    outer->SetDirtyLayout();
    stage.Frame(3);
    EXPECT_EQ(outer->layouts, 3) << "a layout that fails isn't tried in every frame";
}

TEST_F(ViewTest, NewViewsLieOnTopAndDialogsAboveThem) {
    EXPECT_EQ(page->GetNextViewZ(false), 1);
    EXPECT_EQ(page->GetNextViewZ(true), 10001);
    EXPECT_FALSE(page->TopView());
    const Ref<ModalDialog> dialog = Make<ModalDialog>(*window, nullptr, 200, 200);
    page->AddView(*dialog);
    dialog->SetZ(10001);
    // Dialogs have a range of their own: this one raises the next dialog to 10002 and leaves
    // ordinary views at 1.
    EXPECT_EQ(page->GetNextViewZ(false), 1);
    EXPECT_EQ(page->GetNextViewZ(true), 10002);
    dialog->Purge();

    const Ref<View> one = Make<View>(*page), two = Make<View>(*page), inside = Make<View>(*one);
    EXPECT_EQ(page->TopView(), two) << "of equals the later one";
    one->SetZ(1);
    // The search goes on inside the top view, so the answer is the view within one, not one
    // itself.
    EXPECT_EQ(page->TopView(), inside);
}

TEST_F(ViewTest, StartsOnceAfterWhatIsAroundIt) {
    QStringList order;
    const Ref<View> old = Make<View>(*window), inner = Make<View>(*page);
    inner->SetMainFunction([&order] { order.push_back("inner"); });
    page->SetMainFunction([&order] {
        order.push_back("page");
        throw std::runtime_error("start");
    });
    page->Transition(TransitionType::LeftSlide, old, 100ms);
    // Nothing starts while the transition of 100ms runs. After it the page comes before the view
    // inside it, though inner got its function first, and the page's exception doesn't keep inner
    // from starting.
    stage.Run(90ms);
    EXPECT_TRUE(order.isEmpty());
    stage.Run(200ms);
    EXPECT_EQ(order, (QStringList{"page", "inner"})) << "a start that fails isn't tried again";
    inner->SetMainFunction([] {});
    // No frame has run since the line before, so this function replaces one that is still waiting;
    // it wins and leaves a warning.
    inner->SetMainFunction([&order] { order.push_back("second"); });
    stage.Frame();
    EXPECT_EQ(order.back(), "second");
    EXPECT_TRUE(stage.ErrorLog().contains("Warning! View.MainFunction is assigned twice."));
}

TEST_F(ViewTest, ClosesWhateverItsListenersDo) {
    struct Listener : Object, ICloseListener {
        void Init(int& calls, bool fails) {
            _calls = &calls;
            _fails = fails;
        }
        void ViewClosing(View& view) override {
            ++*_calls;
            // Purging the view while it is still telling its listeners must neither call one of
            // them twice nor leave out the next.
            view.Purge();
            if (_fails)
                throw std::runtime_error("closing");
        }
        int* _calls = nullptr;
        bool _fails = false;
    };
    int calls = 0;
    const Ref<Listener> failing = Make<Listener>(calls, true), other = Make<Listener>(calls, false);
    page->AddCloseListener(failing);
    page->AddCloseListener(other);
    // No Ref is kept here and the page doesn't keep the listener alive either, so it is gone
    // before Close: 2 calls, not 3.
    page->AddCloseListener(Make<Listener>(calls, false));
    page->Close();
    EXPECT_EQ(calls, 2) << "each once, and none that is gone";
    EXPECT_TRUE(page->Destroyed());
    EXPECT_FALSE(window->ContainsView(*page));
    EXPECT_TRUE(stage.ErrorLog().contains("closing"));
}

TEST_F(ViewTest, LeavesNothingBehind) {
    int before = 0;
    for (int i = 0; i < 100; ++i) {
        // The first ten rounds may create things that stay for good; the 90 after them must not
        // leave one object more.
        if (i == 10)
            before = Object::LiveCount();
        const Ref<View> view = Make<View>(*window), inside = Make<View>(*view);
        Make<NativeSprite>(*inside, Size(10, 10))->Fade(0, 1s);
        view->SetMainFunction([] {});
        stage.Frame(2);
        view->Close();
        stage.Frame(2);
        // An answer that comes late shows itself on a page that is gone.
        Make<GelButton>(*view, GelColor::Blue, ButtonStyle::Pill, Make<TextResource>("late"));
        Make<View>(*view);
        stage.Frame(2);
    }
    EXPECT_EQ(Object::LiveCount(), before);
}

struct PointerView : View {
    void OnMouseDown(Point mouse, int) override { presses.push_back(mouse); }
    bool OnSwipe(SwipeDirection direction) override {
        swipe = direction;
        return true;
    }
    std::vector<Point> presses;
    std::optional<SwipeDirection> swipe;
};

TEST_F(ViewTest, ThePointerReachesTheTopMostViewThatIsThere) {
    const Ref<PointerView> low = Make<PointerView>(*page, Rect(0, 0, 200, 200));
    const Ref<PointerView> high = Make<PointerView>(*page, Rect(100, 100, 200, 200));
    low->SetZ(1);
    high->SetZ(2);
    stage.Frame();
    // 250 in the window is 150 on the page, which begins at 100, and 50 in high, which begins at
    // 100 on the page. Both views cover this point, and the higher Z gets it.
    stage.Click(100 + 150, 150);
    EXPECT_EQ(high->presses, std::vector{Point(50, 50)});
    // Here low alone is hit. The next click, at the shared point again, goes to it because of its
    // new Z.
    stage.Click(100 + 50, 50);
    low->SetZ(3);
    stage.Frame();
    stage.Click(100 + 150, 150);
    low->SetVisible(false);
    stage.Click(100 + 150, 150);
    EXPECT_EQ(low->presses, (std::vector{Point(50, 50), Point(150, 150)}));
    EXPECT_EQ(high->presses.size(), 2u) << "what is hidden is no wall";
}

/// A picture of 40 x 20 pixels whose left half is solid.
QImage HalfSolid() {
    QImage picture(40, 20, QImage::Format_ARGB32);
    picture.fill(Qt::transparent);
    for (int x = 0; x < 20; ++x)
        for (int y = 0; y < 20; ++y)
            picture.setPixelColor(x, y, Qt::black);
    return picture;
}

TEST_F(ViewTest, ThePointerPassesWhereThePictureIsEmpty) {
    const Ref<SpriteResource> picture = Make<SpriteResource>(*Make<Engine::Texture>(HalfSolid()), "half");
    const Ref<View> view = Make<View>(*page, *picture);
    EXPECT_EQ(view->Bounds(), Rect(180, 140, 40, 20));
    // Points count from the view's own corner, and columns 0 to 19 are solid. y = 20 is one past
    // the last row and still counts as solid there; x = -1 and x = 41 are outside and let the
    // pointer pass.
    const struct {
        Point at;
        bool passes;
    } cases[] = {{{0, 0}, false},  {{19, 20}, false}, {{21, 0}, true},
                 {{40, 20}, true}, {{41, 5}, true},   {{-1, 5}, true}};
    for (const auto& test : cases)
        EXPECT_EQ(view->IsPointTransparent(test.at), test.passes) << qPrintable(test.at.ToString());

    view->SetSize({400, 200});
    EXPECT_TRUE(view->IsPointTransparent({390, 190}));
    // The parent keeps its child, so this view stays although the returned Ref is dropped.
    Make<View>(*view, Rect(380, 180, 20, 20));
    EXPECT_FALSE(view->IsPointTransparent({390, 190})) << "a view inside is there";
    // Without a picture there is nothing to look through, and the point is solid.
    view->SetBackground(nullptr);
    EXPECT_FALSE(view->IsPointTransparent({200, 100}));
}

TEST_F(ViewTest, AStrokeIsASwipeWhenItIsLongAndStraight) {
    // Reaching -16 decides for the left, even if the stroke then runs back to 20, while -6 is too
    // short. 5 across in 12 is straight enough, 7 in 12 isn't. Up means that y gets smaller.
    const struct {
        std::vector<Point> stroke;
        std::optional<SwipeDirection> swipe;
    } cases[] = {
        {{{0, 0}}, {}},
        {{{0, 0}, {-6, 0}, {2, 0}}, {}},
        {{{0, 0}, {-16, 0}, {20, 0}}, SwipeDirection::Left},
        {{{0, 0}, {12, 5}}, SwipeDirection::Right},
        {{{0, 0}, {12, 7}}, {}},
        {{{5, 50}, {6, 40}, {7, 20}}, SwipeDirection::Up},
        {{{5, 20}, {5, 50}}, SwipeDirection::Down},
    };
    for (const auto& test : cases) {
        // A fresh view for each stroke, since swipe keeps the last direction it got.
        const Ref<PointerView> view = Make<PointerView>(*page);
        EXPECT_EQ(view->OnGesture(test.stroke), test.swipe.has_value());
        EXPECT_EQ(view->swipe, test.swipe);
    }
}

TEST_F(ViewTest, TabGoesRoundThroughTheControls) {
    std::vector<Ref<NativeControl>> controls;
    for (int i = 0; i < 5; ++i)
        controls.push_back(Make<NativeControl>(*page, *NativeElement::CreateImage()));
    controls[1]->SetActive(false);
    controls[2]->SetVisible(false);
    controls[4]->SetWantsFocus(false);
    // Gives the index of the control that has the focus afterwards, or -1 when Tab found no other.
    const auto next = [&](int from, bool forward) {
        return page->OnTabFocus(controls[from], forward)
                   ? std::ranges::find(controls, NativeControl::FocusControl()) - controls.begin()
                   : -1;
    };
    // 1, 2 and 4 are passed over, so the way forward from 3 leads past 4 back to 0. Once 3 is
    // inactive too, nothing but the start is left.
    EXPECT_EQ(next(0, true), 3);
    EXPECT_EQ(next(3, true), 0);
    EXPECT_EQ(next(0, false), 3);
    controls[3]->SetActive(false);
    EXPECT_EQ(next(0, true), -1);
}

}
}
