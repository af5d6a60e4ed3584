/*
 * Replaces an old page by a new one with an animation. `Init` settles the type, remembers where
 * the new page belongs and hides it by its scale; `Start` puts it back and runs the animations for
 * its kind; `Finish` stops them, restores the page and purges the old one. Fades and page turns
 * work on pictures of the screen, taken at the end of a frame between `Init` and `Start`. Started
 * before that, they have nothing to run and end at once.
 */
#include "motion/Transition.h"

#include "core/Random.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/Texture.h"
#include "files/Error.h"
#include "framework/Sprite.h"
#include "framework/View.h"
#include "host/Window.h"
#include "motion/ClipViewAnimation.h"
#include "motion/TransitionTurnView.h"
#include "resources/Sound.h"
#include "resources/SpriteResource.h"

#include <algorithm>
#include <iterator>

namespace Quenlow {

namespace {

/// The scale at which a page can't be seen, and the width of an opening that is still closed.
constexpr double AlmostZero = 0.00001;
constexpr double Closed = 0.001;

/// What chance and order choose from; the first few are the simple ones.
constexpr TransitionType Series[] = {
    TransitionType::BoxOut,       TransitionType::LeftSlide,   TransitionType::RightSlide,
    TransitionType::UpSlide,      TransitionType::DownSlide,   TransitionType::HorizontalOut,
    TransitionType::VerticalOut,  TransitionType::LeftSpin,    TransitionType::RightSpin,
    TransitionType::BoxGrow,      TransitionType::LeftStretch, TransitionType::RightStretch,
    TransitionType::UpStretch,    TransitionType::DownStretch, TransitionType::HorizontalGrow,
    TransitionType::VerticalGrow, TransitionType::Fade};
// There are 17 entries, so valid indexes run from 0 to 16.
constexpr int SeriesSize = int(std::size(Series));
constexpr int FirstExtended = int(TransitionType::BoxGrow), LastExtended = int(TransitionType::Fade);

/// Where the transitions that follow an order are in it.
struct Order {
    // Kept in the window's state rather than in a transition, so the order goes on from one page
    // change to the next.
    int next = 0;
};

/// The number in the order that is due; from outside the limits it starts again.
int TakeNext(int first, int last, int end) {
    int& next = Window::State<Order>().next;
    const int due = next < first || next > end ? first : next;
    // For the full series `first` is 0 and `last` is 16: 15 is followed by 16, and 16 by 0 again.
    next = due < last ? due + 1 : first;
    return due;
}

}

/// What moves where. `from` is the point of the new page from which it opens or grows, or the side on which it waits,
/// both in page sizes.
struct Transition::Kind {
    // `Grow` and `Slide` move the new page over the old one, `Shrink` moves only the old page, and
    // `Push` moves both.
    enum Way { Open, Close, Grow, Shrink, Slide, Push };

    TransitionType type;
    Way way;
    Point from;
    ScaleType axes = ScaleType::ScaleXy;
    double degrees = 0;
};

const Transition::Kind* Transition::FindKind(TransitionType type) {
    using enum TransitionType;
    // For a side, the sign is where the new page waits: `LeftSlide` with {1, 0} starts one page
    // width to the right and moves left. Spins begin turned by `degrees` and end upright.
    static constexpr Kind Kinds[] = {
        {BoxOut, Kind::Open, {0.5, 0.5}},
        {HorizontalOut, Kind::Open, {0, 0.5}},
        {VerticalOut, Kind::Open, {0.5, 0}},
        {BoxIn, Kind::Close, {0.5, 0.5}},
        {BoxGrow, Kind::Grow, {0.5, 0.5}},
        {BoxShrink, Kind::Shrink, {0.5, 0.5}},
        {HorizontalGrow, Kind::Grow, {0.5, 0.5}, ScaleType::ScaleY},
        {VerticalGrow, Kind::Grow, {0.5, 0.5}, ScaleType::ScaleX},
        {LeftStretch, Kind::Grow, {0, 0}, ScaleType::ScaleX},
        {RightStretch, Kind::Grow, {1, 0}, ScaleType::ScaleX},
        {UpStretch, Kind::Grow, {0, 1}, ScaleType::ScaleY},
        {DownStretch, Kind::Grow, {0, 0}, ScaleType::ScaleY},
        {LeftSpin, Kind::Grow, {0.5, 0.5}, ScaleType::ScaleXy, 180},
        {RightSpin, Kind::Grow, {0.5, 0.5}, ScaleType::ScaleXy, -180},
        {LeftSlide, Kind::Slide, {1, 0}},
        {RightSlide, Kind::Slide, {-1, 0}},
        {UpSlide, Kind::Slide, {0, 1}},
        {DownSlide, Kind::Slide, {0, -1}},
        {LeftPush, Kind::Push, {1, 0}},
        {RightPush, Kind::Push, {-1, 0}},
        {UpPush, Kind::Push, {0, 1}},
        {DownPush, Kind::Push, {0, -1}},
    };
    const Kind* kind = std::ranges::find(Kinds, type, &Kind::type);
    // Null sends `Start` to the pictures, as for `Fade` and the page turns.
    return kind == std::end(Kinds) ? nullptr : kind;
}

// Turns the random and cycling types into a concrete one. `Init` does this once, before anything
// compares `_type`; a second call could give another result.
TransitionType Transition::Choose(TransitionType type) {
    switch (type) {
    case TransitionType::Random:
        return Series[Random::Next(SeriesSize)];
    case TransitionType::RandomBasic:
        return Series[Random::Next(2)];
    case TransitionType::RandomExtended:
        return TransitionType(Random::Between(FirstExtended, LastExtended - 1));
    case TransitionType::Cycle:
        return Series[TakeNext(0, SeriesSize - 1, SeriesSize - 1)];
    case TransitionType::CycleBasic:
        return Series[TakeNext(0, 2, SeriesSize - 1)];
    case TransitionType::CycleExtended:
        return TransitionType(TakeNext(FirstExtended, LastExtended, LastExtended));
    default:
        return type;
    }
}

void Transition::Init(View& view, View* oldView, TransitionType type, TimeSpan duration, Sound* sound) {
    _view = &view;
    _oldView = oldView;
    _type = Choose(type);
    _duration = duration;
    _sound = sound;
    // Must be read before the page is scaled down below, or `Finish` would restore a page too
    // small to see.
    _place = view.SceneObject()->Placed();
    _z = view.Z();
    view.SetScale(AlmostZero);
    // The old page may still be coming in itself. Finishing that puts it at its final place and
    // purges the page before it.
    if (oldView && oldView->IsTransitioning())
        oldView->GetTransition()->Finish();

    using enum TransitionType;
    _isInitializing = _type == Fade || _type == PageTurn || _type == PageTurnBack;
    if (_isInitializing)
        Window::RunRoutine(WaitForPicture(this));
}

// The reference is taken by value, so the transition stays alive while the routine waits.
Engine::Routine Transition::WaitForPicture(Ref<Transition> transition) {
    co_await Engine::EndOfFrame();
    // Covers made after `Finish` would stay on the screen, since a second `Finish` does nothing.
    if (!transition->Finished())
        transition->ReplaceOldPage();
}

void Transition::ReplaceOldPage() {
    // Without a picture the new page is simply there, as soon as the transition starts.
    _isInitializing = false;
    if (const Ref<View> view = _view.Live())
        Engine::Guarded("picture of the old page",
                        [&] { _type == TransitionType::Fade ? CoverWithPicture(*view) : CoverWithTurningPage(*view); });
    // From here on its picture stands in for the old page.
    if (const Ref<View> old = _oldView.Live())
        old->Purge();
}

void Transition::CoverWithPicture(View& view) {
    const Ref<Engine::Texture> screen = Make<Engine::Texture>(Engine::Scene::Current()->Grab());
    const Ref<SpriteResource> resource = Make<SpriteResource>(*screen, "FadeScreenGrab");
    const Ref<Sprite> picture = Make<Sprite>(view, *resource);
    const Rect shown = Window::MainWindow()->TransitionBounds();
    // The picture is a child of the view, so its place counts from there: with the screen area at
    // (0, 0) and the view at (100, 50), it lies at (-100, -50).
    picture->SetBounds({shown.Location() - view.AbsoluteLocation(), shown.Size()});
    picture->SetZ(Sprite::TopMost);
    // It covers what lies beside the page as well, and the frame of what is highlighted there.
    picture->SetClippedByView(false);
    picture->SceneObject()->SetRaised(true);
    _oldPicture = picture;
}

void Transition::CoverWithTurningPage(View& view) {
    const Ref<Engine::Scene> scene = Engine::Scene::Current();
    const double scale = Window::GlobalScale();
    // From units to pixels of the grabbed picture: a view at 100, in an area that begins at 20,
    // starts at pixel 160 when the scale is 2.
    const Point corner = (view.AbsoluteLocation() - Window::MainWindow()->TransitionBounds().Location()).Scale(scale);
    const QRect area = QRectF(corner.X, corner.Y, view.Width() * scale, view.Height() * scale).toRect();
    const Ref<View> old = _oldView.Live();
    const int z = (old ? old->Z() : view.Z()) + 3;

    // The order matters: the new page is still too small to be seen in this picture. Then the old
    // one is hidden and the new one put in place for the second picture.
    const QImage oldPage = scene->Grab().copy(area);
    if (old)
        old->SetVisible(false);
    view.SceneObject()->SetPlacement(_place);
    // No frame passes before the next grab, so the new placement has to be laid out here.
    view.SceneObject()->LayOutNow();
    const QImage newPage = scene->Grab().copy(area);
    const bool forward = _type == TransitionType::PageTurn;
    _turningPage = Make<TransitionTurnView>(*view.ViewContainer(), forward, view.Bounds(), z, oldPage, newPage);
}

void Transition::Start() {
    _started = true;
    const Ref<View> view = _view.Live();
    if (!view)
        return;
    if (_sound)
        _sound->Play();
    // Remembers whether `Finish` must give the mouse back. A page that ignored it before keeps
    // doing so, except after a fade, which always turns it on.
    _wantedClicks = !view->IgnoreMouse() || _type == TransitionType::Fade;
    if (_wantedClicks)
        view->SetIgnoreMouse(true);
    if (const Ref<View> old = _oldView.Live()) {
        old->SetIgnoreMouse(true);
        // A shrinking old page has to lie above the new one to be seen; in the other kinds the new
        // page is on top.
        old->SetZ(_type == TransitionType::BoxShrink ? _z + 1 : _z - 1);
    }
    // Ends the hiding by scale that `Init` began.
    view->SceneObject()->SetPlacement(_place);

    if (_type == TransitionType::Normal)
        Error::WriteLine("transition not handled: Normal");
    if (const Kind* kind = FindKind(_type))
        Begin(*kind, *view);
    else
        BeginWithPicture();
    // Happens when there is no picture, or no old page to shrink. Without this the mouse would
    // stay ignored and the old page would never be purged.
    if (_animations.empty())
        Finish();
}

void Transition::Begin(const Kind& kind, View& view) {
    const Rect page = view.Bounds();
    // The middle {0.5, 0.5} of a page of 800 x 600 is (400, 300).
    const Point from = kind.from * Point(page.Width, page.Height);
    switch (kind.way) {
    case Kind::Open:
    case Kind::Close: {
        // An axis whose part is 0 keeps its full size: `HorizontalOut` with {0, 0.5} starts as a
        // line across the whole width at half the height, and opens only up and down.
        const Rect closed(from.X, from.Y, from.X > 0 ? Closed : page.Width, from.Y > 0 ? Closed : page.Height);
        const Rect open(page.Size());
        const bool opens = kind.way == Kind::Open;
        return Run(*Make<ClipViewAnimation>(view, _duration, opens ? open : closed, opens ? closed : open));
    }
    case Kind::Grow:
        view.SetScaleCenter(from);
        view.SetRotateCenter(from);
        // The target comes before the start in these animations: the page grows from almost
        // nothing to its remembered scale.
        Run(*Make<ScaleAnimation>(view, kind.axes, _duration, _place.scale.x(), AlmostZero));
        if (kind.degrees != 0)
            Run(*Make<RotationAnimation>(view, _duration, 0.0, kind.degrees));
        return;
    case Kind::Shrink:
        if (const Ref<View> old = _oldView.Live()) {
            old->SetScaleCenter(from);
            Run(*Make<ScaleAnimation>(*old, kind.axes, _duration, AlmostZero, old->ScaleX()));
        }
        return;
    case Kind::Slide:
        return Run(*Make<PositionAnimation>(view, _duration, page.Location(), page.Location() + from));
    case Kind::Push:
        return BeginPush(kind.from, view);
    }
}

void Transition::BeginPush(Point side, View& view) {
    // The pages overlap by one unit, so that no gap shows between them.
    const double left = Window::MainWindow()->TransitionBounds().Left();
    // With the area starting at 0, a page 800 wide and side {1, 0}, the way is 799: the new page
    // comes from 799 to the right while the old one leaves by 799 to the left.
    const Point way = side * Point(view.Width() - left - 1, view.Height() - 1);
    Run(*Make<PositionAnimation>(view, _duration, view.Location(), view.Location() + way));
    if (const Ref<View> old = _oldView.Live())
        Run(*Make<PositionAnimation>(*old, _duration, old->Location() - way));
}

void Transition::BeginWithPicture() {
    // The picture fades from opaque to clear and so uncovers the new page beneath it.
    if (const Ref<Sprite> picture = _oldPicture.Live())
        Run(*Make<SpriteOpacityAnimation>(*picture, _duration, 0.0, 1.0));
    if (const Ref<TransitionTurnView> page = _turningPage.Live()) {
        const bool forward = _type == TransitionType::PageTurn;
        const auto turn = [turning = _turningPage](double degrees) { turning->Turn(degrees); };
        // Forward turns from 0 to -180 degrees, back from -180 to 0.
        Run(*Make<StepAnimation>(*page, _duration, turn, forward ? -180.0 : 0.0, forward ? 0.0 : -180.0));
    }
}

void Transition::Run(Animation& animation) {
    // Only the first animation ends the transition. The others are given the same duration, and
    // `Finish` stops whatever still runs.
    if (_animations.empty())
        animation.Completed.Add(this, [this] { Finish(); });
    _animations.push_back(&animation);
    animation.Begin();
}

// Can come at any time, even before `Start`, and counts once. `kept` is only compared: if it is
// the old page, that page isn't purged.
void Transition::Finish(const View* kept) {
    // Marked first, so that a completion set off by the stopping or purging below returns here.
    if (std::exchange(_finished, true))
        return;
    // The list is emptied before the animations are stopped, so nothing can change it during the
    // loop.
    for (const Ref<Animation>& animation : std::exchange(_animations, {}))
        animation->Stop();
    if (const Ref<View> view = _view.Live()) {
        // Needed after a cut-off as well: the page may be halfway, scaled or turned.
        view->SceneObject()->SetPlacement(_place);
        view->SetZ(_z);
        if (_wantedClicks)
            view->SetIgnoreMouse(false);
    }
    const Ref<View> old = _oldView.Live();
    if (old && old.Get() != kept)
        old->Purge();
    // The covers go last, when the new page is already in its place beneath them.
    for (const Ref<NativeElement>& cover :
         {Ref<NativeElement>(_oldPicture.Live()), Ref<NativeElement>(_turningPage.Live())})
        if (cover)
            cover->Purge();
}

}
