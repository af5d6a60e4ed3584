/*
 * Plays page transitions on a stage whose clock the tests set themselves, and judges them by the
 * colours of five points in the drawn picture. The old page is blue and the new one red, so a
 * string such as "ONOOO" tells how far the new page has come. The tests start a transition, run
 * some frames, look at the picture, and then check that the old page, the helpers and the changed
 * properties of the view are gone or restored. The last test needs no picture: it asks for the
 * kinds that the selectors choose.
 */
#include "Stage.h"
#include "host/TestWindow.h"

#include "framework/View.h"
#include "motion/Transition.h"

#include <gtest/gtest.h>

namespace Quenlow {
namespace {

using enum TransitionType;

struct TransitionTest : testing::Test {
    Ref<View> Page(Color color, int z) {
        const Ref<View> page = Make<View>(*window);
        page->SetBackColor(color);
        page->SetZ(z);
        return page;
    }
    /// Runs one frame at exactly that time.
    void FrameAt(TimeSpan time) {
        // Frame moves the clock on by one step of 16 ms before it draws, so the clock is set back
        // by that much to land on the wanted time.
        stage.Device().now = time - 16ms;
        stage.Frame();
    }
    /// How many objects there are once everything that was closed is gone.
    int Objects() {
        // Ten frames are run before counting, because destroyed objects may live on for a few
        // frames and would be counted as left over.
        stage.Frame(10);
        return Object::LiveCount();
    }
    /// Which page is seen at the left, right, top and bottom and in the middle: (O)ld, (N)ew or a (M)ixture.
    std::string Seen() {
        const QImage picture = stage.Picture();
        std::string seen;
        // The middle is taken at 0.45, not 0.5, so that no sample lies on the edge between two
        // pages halfway. With a width of 1368 it is at x 615 and the edge at 684: when a page has
        // slid in halfway from the right, the right sample is new and the middle still old, which
        // gives "ONOOO".
        for (const QPointF at : {QPointF(0.1, 0.45), {0.9, 0.45}, {0.45, 0.1}, {0.45, 0.9}, {0.45, 0.45}}) {
            const QColor color = picture.pixelColor(int(at.x() * picture.width()), int(at.y() * picture.height()));
            // Only the pure colours count as a page; a blend, as in the middle of Fade, gives M.
            seen += color == QColor(0, 0, 255) ? 'O' : color == QColor(255, 0, 0) ? 'N' : 'M';
        }
        return seen;
    }

    // The stage must stand before the window, as members are initialised in this order and the
    // window is started on it.
    Stage stage;
    Ref<TestWindow> window = stage.Start<TestWindow>();
    const Color blue{0, 0, 255}, red{255, 0, 0};
};

TEST_F(TransitionTest, EachKindShowsTheNewPageInItsWay) {
    // Each row holds a kind and what Seen must return after 200 of 400 ms.
    const struct {
        TransitionType type;
        const char* halfway;
    } cases[] = {
        {BoxOut, "OOOON"},         {HorizontalOut, "NNOON"}, {VerticalOut, "OONNN"}, {BoxGrow, "OOOON"},
        {HorizontalGrow, "NNOON"}, {VerticalGrow, "OONNN"},  {LeftSlide, "ONOOO"},   {RightSlide, "NONNN"},
        {UpSlide, "OOONO"},        {DownSlide, "NNNON"},     {LeftPush, "ONOOO"},    {RightPush, "NONNN"},
        {UpPush, "OOONO"},         {DownPush, "NNNON"},      {LeftStretch, "NONNN"}, {RightStretch, "ONOOO"},
        {UpStretch, "OOONO"},      {DownStretch, "NNNON"},   {LeftSpin, "OONNN"},    {RightSpin, "OONNN"},
        {PageTurn, "ONOOO"},       {PageTurnBack, "NONNN"},  {Fade, "MMMMM"},        {Normal, "NNNNN"},
        {BoxShrink, "NNNNO"},      {BoxIn, "OOOON"},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(int(test.type));
        const Ref<View> old = Page(blue, 3), view = Page(red, 5);
        stage.Frame(2);
        bool started = false;
        // The main function of the new page has to wait until the transition is over; only Normal
        // runs it at once.
        view->SetMainFunction([&started] { started = true; });
        view->Transition(test.type, old, 400ms);
        stage.Frame(2);
        if (test.type != Normal && test.type != BoxIn) {
            EXPECT_EQ(Seen(), "OOOOO") << "nothing flashes up before it starts";
        }
        FrameAt(Window::Now() + 200ms);
        EXPECT_EQ(Seen(), test.halfway);
        EXPECT_EQ(view->IgnoreMouse(), test.type != Normal);
        EXPECT_EQ(started, test.type == Normal);

        // Together with the 200 ms before, this is 500 ms, well past the 400 ms of the transition.
        stage.Run(300ms);
        EXPECT_EQ(Seen(), "NNNNN");
        EXPECT_TRUE(old->Destroyed());
        EXPECT_TRUE(started);
        EXPECT_FALSE(view->IgnoreMouse() || view->IsTransitioning());
        EXPECT_TRUE(window->ContainsView(*view));
        // Sliding, stretching and spinning alter the place and shape of the view, so its bounds
        // and its Z must be back at their old values.
        EXPECT_EQ(view->Bounds(), Rect(1368, 768));
        EXPECT_EQ(view->Z(), 5);
        // The page is removed so that the next kind starts in a window without pages.
        view->Purge();
    }
    EXPECT_TRUE(stage.ErrorLog().contains("transition not handled: Normal"));
}

TEST_F(TransitionTest, OnlyTheLastOneCounts) {
    for (const TransitionType earlier : {LeftSlide, BoxOut, Fade, PageTurn})
        for (const int frames : {0, 1, 5}) {
            // The last digit of the trace is the number of frames, the digits before it are the
            // kind.
            SCOPED_TRACE(int(earlier) * 10 + frames);
            const Ref<View> first = Page(blue, 1), second = Page(blue, 2), view = Page(red, 3);
            view->Transition(earlier, first, 400ms);
            stage.Frame(frames);
            // The second transition starts while the first is not yet begun (0 frames), just begun
            // (1) or under way (5). The page that the first one was replacing must go at once,
            // without waiting for a frame.
            view->Transition(Fade, second, 400ms);
            EXPECT_TRUE(first->Destroyed());
            stage.Run(600ms);
            EXPECT_EQ(Seen(), "NNNNN");
            EXPECT_TRUE(second->Destroyed());
            EXPECT_DOUBLE_EQ(view->ScaleX(), 1);
            // Whatever the abandoned kind had put into the view must be gone as well, not only
            // what Fade made.
            EXPECT_TRUE(view->GetSprites().empty() && view->GetViews().empty());
            EXPECT_FALSE(view->IgnoreMouse());
            view->Purge();
        }
}

TEST_F(TransitionTest, APageThatIsStillComingIsReplacedAtOnce) {
    const Ref<View> first = Page(blue, 1), second = Page(blue, 2), third = Page(red, 3);
    second->Transition(LeftSlide, first, 400ms);
    stage.Frame(5);
    // Here the page to be replaced is itself still sliding in. It is put in its final place at
    // once, and its own predecessor is closed.
    third->Transition(Fade, second, 400ms);
    EXPECT_TRUE(first->Destroyed());
    EXPECT_EQ(second->Location(), Point(0, 0));
    stage.Frame(2);
    EXPECT_TRUE(second->Destroyed()) << "its picture has taken its place";
    // The screen is still blue although both blue pages are destroyed, so what is seen is the
    // picture taken of the second.
    EXPECT_EQ(Seen(), "OOOOO");
    stage.Run(600ms);
    EXPECT_EQ(Seen(), "NNNNN");
}

TEST_F(TransitionTest, ClosingThePageMeanwhileLeavesNothing) {
    stage.Run(1s);
    // Starts a transition, closes every page after the given frames and returns how many objects
    // remain. No variable here holds the two pages, so an object too many must be kept alive by
    // the transition itself.
    const auto closeMeanwhile = [&](TransitionType type, int frames) {
        Page(red, 3)->Transition(type, Page(blue, 1), 400ms);
        stage.Frame(frames);
        // A page turn lies above its page and goes with it.
        while (const Ref<View> left = window->TopView())
            left->Purge();
        return Objects();
    };
    for (const TransitionType type : {LeftPush, BoxOut, LeftSpin, PageTurn, Fade}) {
        // The first time makes what all transitions of the kind share.
        const int before = closeMeanwhile(type, 1);
        // The counts are compared with the first round, not with a fixed number, since shared
        // objects of a kind may stay. Closing before the first frame (0) is covered too.
        for (const int frames : {0, 1, 5})
            EXPECT_EQ(closeMeanwhile(type, frames), before) << int(type) << " after " << frames;
    }
}

TEST_F(TransitionTest, ChanceAndOrderChooseFromTheirKinds) {
    const auto choose = [](TransitionType selector, int count) {
        std::vector<TransitionType> chosen;
        for (int i = 0; i < count; ++i)
            chosen.push_back(Transition::Choose(selector));
        return chosen;
    };
    // These are 17 different kinds; the 18th is BoxOut again, which shows that the cycle starts
    // over.
    const std::vector<TransitionType> all = {
        BoxOut,  LeftSlide,   RightSlide,   UpSlide,   DownSlide,   HorizontalOut,  VerticalOut,  LeftSpin, RightSpin,
        BoxGrow, LeftStretch, RightStretch, UpStretch, DownStretch, HorizontalGrow, VerticalGrow, Fade,     BoxOut};
    EXPECT_EQ(choose(Cycle, 18), all);
    // Choose remembers its place between calls, and the cycles share it. These four go from
    // LeftSlide to DownSlide, so the next one is HorizontalOut, where CycleBasic carries on before
    // it returns to its own BoxOut, LeftSlide and RightSlide.
    choose(Cycle, 4);
    EXPECT_EQ(choose(CycleBasic, 5), (std::vector{HorizontalOut, BoxOut, LeftSlide, RightSlide, BoxOut}));
    std::vector<TransitionType> extended;
    // The extended cycle follows the numbers of the enumeration, so this list depends on their
    // order; it must come to 20 kinds to match the call below.
    for (int kind = int(BoxGrow); kind <= int(Fade); ++kind)
        extended.push_back(TransitionType(kind));
    EXPECT_EQ(choose(CycleExtended, 20), extended);
    // Draws 300 times and checks that each result lies between the two kinds in the order of the
    // enumeration. It shows that nothing falls outside, not that each kind turns up.
    const auto within = [&choose](TransitionType selector, TransitionType first, TransitionType last) {
        return std::ranges::all_of(choose(selector, 300), [=](auto type) { return type >= first && type <= last; });
    };
    EXPECT_TRUE(within(RandomExtended, BoxGrow, RightSpin));
    EXPECT_TRUE(within(RandomBasic, BoxOut, LeftSlide));
    EXPECT_TRUE(within(Random, BoxOut, Fade));
}

}
}
