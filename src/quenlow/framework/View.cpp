/*
 * Builds the tree of views in a window and carries frames, layout, activation and pointer events
 * down through it. AddView and RemoveView keep three things in step: the parent, the scan group
 * and the window's event links. In each frame OnFrame moves the transition on and then runs the
 * main function, while OnLateFrame lays the view out if it has been marked dirty. Pointer events
 * descend level by level through GetMouseHandler, which relies on IsPointTransparent to find the
 * view that takes them. Purge undoes all this in a fixed order.
 */
#include "framework/View.h"

#include "controls/KeyNavigation.h"
#include "controls/Keyboard.h"
#include "controls/ModalDialog.h"
#include "controls/NativeControl.h"
#include "engine/Image.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "files/Error.h"
#include "framework/FontDef.h"
#include "framework/LookAndFeel.h"
#include "framework/Sprite.h"
#include "geometry/RectUtils.h"
#include "host/EventManager.h"
#include "host/IOverlay.h"
#include "host/ScanGroup.h"
#include "host/ScanManager.h"
#include "host/Window.h"
#include "motion/Transition.h"
#include "resources/Sound.h"
#include "resources/SpriteResource.h"

#include <algorithm>
#include <cmath>
#include <ranges>

namespace Quenlow {

namespace {

constexpr int ModalZ = 10000;
/// What is fainter lets the pointer through.
constexpr double LeastAlpha = 0.1;
/// Strokes below this length are presses.
constexpr double ShortestSwipe = 10;

template <class T>
std::vector<Ref<T>> Only(const std::vector<Ref<NativeElement>>& elements) {
    std::vector<Ref<T>> found;
    for (const Ref<NativeElement>& element : elements)
        if (const Ref<T> match = element.As<T>())
            found.push_back(match);
    return found;
}

/// The place of a stretched picture that is seen somewhere along one axis: its two ends keep their length.
double StretchedPlace(double at, double length, double pictureLength, double begin, double end) {
    // With a length of 200, a picture of 50 and ends of 10: place 5 stays 5, place 195 is 5 from
    // the far end and becomes 45, and place 100 in the stretched middle becomes 10.
    const double left = length - at;
    return left < end ? pictureLength - left : std::min(at, begin);
}

}

void View::Init(IViewContainer& owner, const Rect& bounds) {
    const Ref<Engine::Graphic> image = CreateImage();
    NativeElement::Init(*image);
    SceneObject()->SetClips(true);
    // Has to exist before owner.AddView below, which puts this group into the owner's own.
    _scanning = Make<ScanGroup>(*this, ScanGroupStyle::Individually);
    SetBackColor(LookAndFeel::Colors::Background());
    _defaultFont = LookAndFeel::Fonts::DialogText();
    _defaultFontColor = LookAndFeel::Colors::TextAndCaptions::Color();
    owner.AddView(*this);
    _clientBounds = Rect(bounds.Size());
    SetBounds(bounds);
}

void View::Init(IViewContainer& owner, double width, double height) {
    Init(owner, RectUtils::Centered(width, height, Rect(owner.Width(), owner.Height())));
}

void View::Init(IViewContainer& owner) {
    Init(owner, owner.Width(), owner.Height());
}

void View::Init(IViewContainer& owner, SpriteResource& backdrop) {
    // The size of 10 by 10 is provisional. A single picture without borders replaces it in
    // SetBackground, so the client bounds and the centred location are worked out again
    // afterwards.
    Init(owner, 10, 10);
    SetBackground(&backdrop);
    SetClientBounds(Rect(Size()));
    SetLocation(RectUtils::Centered(Size(), Rect(owner.Width(), owner.Height())).Location());
}

// --- What it lies in and what it holds ---

void View::SetViewContainer(IViewContainer* container) {
    _viewContainer = container;
    Quenlow::Window* window = dynamic_cast<Quenlow::Window*>(container);
    // A view directly in the window is a layer of its own; one inside another view isn't. With a
    // null container both casts give null, and the view ends up without a parent.
    SceneObject()->SetIsLayer(window);
    if (window)
        SetParent(window);
    else
        SetParent(dynamic_cast<NativeElement*>(container));
}

Ref<View> View::Owner() const {
    return ViewContainer().As<View>();
}

void View::AddView(View& view) {
    // Leaves the former container first, so that its scan group and event links don't keep a view
    // that now lies here.
    if (const Ref<IViewContainer> before = view.ViewContainer())
        before->RemoveView(view);
    view.SetViewContainer(this);
    _scanning->Add(view.Scanning());
    if (const Ref<Quenlow::Window> window = Window(); window && window->EventManager())
        window->EventManager()->AddLink(&view);
}

void View::RemoveView(View& view) {
    // The parent may hold the last reference, so this one keeps the view alive until the scan
    // group and the event links have let go of it.
    const Ref<View> keep = &view;
    view.SetViewContainer(nullptr);
    _scanning->Remove(view.Scanning());
    if (const Ref<Quenlow::Window> window = Window(); window && window->EventManager())
        window->EventManager()->RemoveLink(&view);
}

bool View::ContainsView(const View& view) const {
    // Direct children count, not views deeper inside.
    return view.Parent().Get() == this;
}

int View::GetNextViewZ(const std::vector<Ref<View>>& views, bool modal) {
    int z = modal ? ModalZ : 0;
    // Keyboards and overlays don't count, and dialogs count just for other dialogs. With pages at
    // 1 and 2 and a dialog at 10001, the next page gets 3 and the next dialog 10002.
    for (const Ref<View>& view : views)
        if (!view.As<Keyboard>() && !view.As<IOverlay>() && (modal || !view.As<ModalDialog>()))
            z = std::max(z, view->Z());
    return z + 1;
}

void View::Add(NativeSprite* sprite) {
    if (!sprite)
        return;
    // Unlike AddView, this leaves the scan group alone, though Remove takes the sprite out of it.
    sprite->SetParent(this);
    if (const Ref<Quenlow::Window> window = Window(); window && window->EventManager())
        window->EventManager()->AddLink(sprite);
}

void View::Remove(NativeSprite* sprite) {
    if (!sprite)
        return;
    const Ref<NativeSprite> keep = sprite;
    sprite->SetParent(static_cast<NativeElement*>(nullptr));
    _scanning->Remove(dynamic_cast<IScannable*>(sprite));
    if (const Ref<Quenlow::Window> window = Window(); window && window->EventManager())
        window->EventManager()->RemoveLink(sprite);
}

std::vector<Ref<View>> View::GetViews() const {
    return Only<View>(ChildElements());
}

std::vector<Ref<NativeSprite>> View::GetSprites() const {
    return Only<NativeSprite>(ChildElements());
}

Ref<View> View::TopView() const {
    Ref<View> top;
    // Among views of equal Z the later one wins, because of the >=.
    for (const Ref<View>& view : GetViews())
        if (!top || view->Z() >= top->Z())
            top = view;
    const Ref<View> inside = top ? top->TopView() : nullptr;
    return inside ? inside : top;
}

Ref<IScannable> View::WayOut() const {
    return nullptr;
}

// --- Look ---

void View::SetBackground(SpriteResource* resource) {
    const Ref<Engine::Image> image = Native().As<Engine::Image>();
    if (!image)
        return;
    // Removing the picture leaves the back colour and the size as they are.
    if (!resource)
        return image->SetSource(nullptr);
    SetBackColor(Colors::White());
    const std::vector<Ref<Engine::Picture>> pictures = resource->SpritesSource();
    if (pictures.size() != 1)
        return Error::WriteLine("View.SetBackground sprite length not 1... " + resource->FullPathname());
    const Ref<Engine::Picture> picture = pictures.front();
    image->SetSource(picture);
    image->SetSliced(picture->IsSliced());
    if (!picture->IsSliced())
        SetSize({image->NaturalSize().width(), image->NaturalSize().height()});
}

Ref<Sprite> View::AddBackdrop(SpriteResource& picture) {
    const Ref<Sprite> backdrop = Make<Sprite>(*this, picture);
    backdrop->SetIgnoreMouse(true);
    // A picture wider than the view gets a negative left: 1400 in a view of 1000 begins at -200.
    // Clipping is switched off below so that these sides can be seen, and Reach then lets the
    // pointer in beyond the edges, too.
    backdrop->Place((Width() - backdrop->Width()) / 2, 0, 0);
    SetBackColor(Colors::Transparent());
    SceneObject()->SetClips(false);
    return backdrop;
}

void View::SetDefaultFont(FontDef* font) {
    _defaultFont = font;
}

void View::SetClipping(NativeSprite& sprite, bool clipped) {
    if (const Ref<Engine::Node> node = sprite.SceneObject())
        node->SetClipped(clipped);
}

// --- Room for content ---

void View::SetClientBounds(const Rect& bounds) {
    const double x = std::max(0.0, bounds.X), y = std::max(0.0, bounds.Y);
    // The right edge stays where it was when a negative left is raised to 0: a left of -20 with a
    // width of 100 becomes a left of 0 with a width of 80.
    _clientBounds = {x, y, std::min(Width(), bounds.Right() - x), std::min(Height(), bounds.Bottom() - y)};
}

Rect View::PartWithin(const Rect& windowBounds) const {
    const Point location = AbsoluteLocation();
    Rect part(location, Size());
    part.Intersect(windowBounds);
    // Back from window coordinates to the view's own. A view at 100 with a width of 400, in a
    // window part from 0 to 300, shows 100 to 300, which is 0 to 200 for the view.
    return part.OffsetRect(-location.X, -location.Y);
}

Rect View::SafeBounds() const {
    return PartWithin(Quenlow::Window::SafeBounds());
}

Rect View::VisibleBounds() const {
    const Ref<Quenlow::Window> window = Window();
    return window ? PartWithin(window->VisibleBounds()) : Rect(Size());
}

Rect View::Reach() const {
    const Ref<Quenlow::Window> window = Window();
    // A view that clips takes the pointer inside its rectangle. One that doesn't takes it in the
    // whole visible window, whose left edge is at -100 for a view that lies at 100.
    if (SceneObject()->Clips() || !window)
        return Rect(Size());
    const Point location = AbsoluteLocation();
    return window->VisibleBounds().OffsetRect(-location.X, -location.Y);
}

void View::LayoutView() {
    if (Destroyed())
        return;
    // Cleared before, too: a page that fails isn't laid out again in every frame.
    _dirtyLayout = false;
    OnLayoutView(Rect::Union(VisibleBounds(), SafeBounds()));
    // Drops requests that the layout itself has raised by what it changed; otherwise the view
    // would be laid out again in every frame. The views inside follow after this, when their
    // places are settled.
    _dirtyLayout = false;
    for (const Ref<View>& view : GetViews())
        view->LayoutView();
}

/// Units on the screen for one in the room, at a distance from the viewer.
static double SizeAt(double y) {
    // Gives 10 at y = 0 and about 1.48 at y = 100. The divisor reaches zero near y = -17.4, so y
    // has to stay above that.
    return 10 * 100 / (5.75 * y + 100);
}

Point View::PerspectiveProjection(double x, double y, double z) const {
    // In a view of 800 by 600, x = 10, y = 0 and z = 5 are seen at (500, 250). Z is subtracted
    // because it grows upward while the view's coordinates grow downward. The reverse below turns
    // (500, 250) with y = 0 into 10 and 5 again.
    return {Width() / 2 + x * SizeAt(y), Height() / 2 - z * SizeAt(y)};
}

Point View::ReversePerspectiveProjection(Point seen, double y) const {
    return {(seen.X - Width() / 2) / SizeAt(y), (Height() / 2 - seen.Y) / SizeAt(y)};
}

// --- Life ---

void View::SetMainFunction(std::function<void()> start) {
    if (_mainFunction)
        Error::WriteLine("Warning! View.MainFunction is assigned twice.");
    // A second function replaces the first, which then never runs unless it has run already.
    _mainFunction = std::move(start);
}

void View::OnActivate() {
    for (const Ref<View>& view : GetViews())
        if (!view->IsActive()) {
            // The flag changes after the call, so a view inside still finds IsActive false during
            // its own OnActivate. This view's own flag is left to the caller.
            view->OnActivate();
            view->SetIsActive(true);
        }
}

void View::OnDeactivate() {
    for (const Ref<View>& view : GetViews())
        if (view->IsActive()) {
            view->OnDeactivate();
            view->SetIsActive(false);
        }
}

void View::TellCloseListeners() {
    // The list is emptied before anybody is told, so each entry is used once, even if a listener
    // purges the view again or adds another listener. Listeners that are gone are skipped.
    for (const Weak<ICloseListener>& entry : std::exchange(_closeListeners, {}))
        if (const Ref<ICloseListener> listener = entry.Live())
            Engine::Guarded("close listener", [&] { listener->ViewClosing(*this); });
}

void View::Purge() {
    if (Destroyed())
        return;
    // Keeps the view alive to the end of this method, though its container lets go of it on the
    // way.
    const Ref<View> self = this;
    if (const Ref<Quenlow::Transition> transition = std::exchange(_transition, nullptr))
        transition->Finish();
    if (_scanning)
        _scanning->Purge();
    if (SceneObject())
        Engine::Scene::Current()->Input().Hand().NoteChange(*SceneObject());
    // Listeners are told while the view still lies in its container, so they can ask where it was.
    // RemoveView has to wait until after this, as it clears the container.
    if (ViewContainer())
        TellCloseListeners();
    if (const Ref<IViewContainer> container = ViewContainer())
        container->RemoveView(*this);
    NativeElement::Purge();
    Quenlow::Window::UnloadAssets();
}

void View::Transition(TransitionType type, View* oldView, TimeSpan duration, Sound* sound) {
    Quenlow::Window::DelaySleepTimer(duration);
    // A transition that still runs is finished before the new one is made, so a view has one at
    // most. It is told of the new old view.
    if (const Ref<Quenlow::Transition> before = std::exchange(_transition, nullptr))
        before->Finish(oldView);
    _transition = Make<Quenlow::Transition>(*this, oldView, type, duration, sound);
}

void View::Transition(TransitionType type, View* oldView, Sound& sound) {
    Transition(type, oldView, sound.Duration(), &sound);
}

bool View::ContinueStart() {
    // A finished transition is dropped and the method goes on, so the main function can run in
    // this same frame. One that is ready but hasn't started is started here.
    if (_transition && _transition->Finished())
        _transition = nullptr;
    else if (_transition && !_transition->IsInitializing() && !_transition->Started())
        _transition->Start();
    if (_transition || !_mainFunction)
        return true;
    const Ref<View> around = Owner();
    // The view around goes first. While it still has a main function or a transition, this one
    // returns false and OnFrame skips the rest of its frame.
    if (around && (around->_mainFunction || around->_transition))
        return false;
    // Taken out first: a start that fails isn't tried again in every frame.
    std::exchange(_mainFunction, nullptr)();
    return true;
}

void View::OnFrame() {
    if (Destroyed() || !ContinueStart())
        return;
    // Scanning begins anew once, in the first frame that gets this far. An overlay sets the flag
    // as well but leaves the scanning of what lies below it undisturbed.
    if (!std::exchange(_hasStarted, true) && !dynamic_cast<IOverlay*>(this))
        if (const Ref<Quenlow::Window> window = Window(); window && window->ScanManager())
            window->ScanManager()->ResetScanning();
    NativeElement::OnFrame();
}

void View::OnLateFrame() {
    NativeElement::OnLateFrame();
    // Comes late in the frame, so several SetDirtyLayout calls during one frame lead to a single
    // layout. The flag is set from the beginning, which brings about the first layout.
    if (_dirtyLayout)
        LayoutView();
}

// --- What the user does ---

void View::QueueCommand(const CommandInfo& command, TimeSpan delay) {
    if (const Ref<Quenlow::Window> window = Window())
        window->QueueCommand(command, delay);
}

void View::NoteChange() {
    Engine::Input& input = Engine::Scene::Current()->Input();
    input.Hand().NoteChange(*SceneObject());
    input.LosePresses(*SceneObject());
    const Ref<Quenlow::Window> window = Window();
    // A view that isn't active, such as a page below a dialog, must not restart the scanning that
    // goes on elsewhere.
    if (window && IsActive())
        window->ScanManager()->ResetScanning();
}

bool View::CaptureMouse() {
    const Ref<Quenlow::Window> window = Window();
    return window && window->CaptureMouse(*this);
}

void View::ReleaseMouseCapture() {
    if (const Ref<Quenlow::Window> window = Window())
        window->ReleaseMouseCapture(*this);
}

bool View::IsPointTransparent(Point point) const {
    if (!Visible() || !Reach().Contains(point))
        return true;
    // GetMouseHandler changes the point it gets, but here that is this method's own copy. It asks
    // the views inside through this same method, so the test goes down the whole tree.
    return !IsBackgroundOpaque(point) && !GetMouseHandler(point);
}

bool View::IsBackgroundOpaque(Point point) const {
    const Ref<Engine::Image> image = Native().As<Engine::Image>();
    const Ref<Engine::Picture> picture = image ? image->Source() : nullptr;
    // Without a picture or its pixels the view counts as covered everywhere, even if its back
    // colour is transparent.
    if (!picture || picture->Source()->Pixels().isNull())
        return true;
    const QImage& pixels = picture->Source()->Pixels();
    const QRectF part = picture->Part();
    if (picture->IsSliced()) {
        const QMarginsF border = picture->Border();
        const Rect middle = Rect(border.left(), border.top(), Width() - border.left() - border.right(),
                                 Height() - border.top() - border.bottom());
        // The stretched middle of a sliced picture counts as covered without a look at its pixels;
        // just places in the border go on to the pixel test.
        if (middle.Contains(point))
            return true;
        point = {StretchedPlace(point.X, Width(), part.width(), border.left(), border.right()),
                 StretchedPlace(point.Y, Height(), part.height(), border.top(), border.bottom())};
    }
    // Part is the picture's place within a larger image: point (5, 7) in a part at (100, 40) reads
    // column 105, row 47. Clamping matters for points beyond the edges, which Reach allows on a
    // view that doesn't clip; they read the nearest pixel of the image.
    const int column = std::clamp(int(part.x() + point.X), 0, pixels.width() - 1);
    const int row = std::clamp(int(part.y() + point.Y), 0, pixels.height() - 1);
    // The limit is 25.5, so an alpha of 26 covers and 25 lets the pointer through.
    return qAlpha(pixels.pixel(column, row)) >= LeastAlpha * 255;
}

Ref<View> View::GetMouseHandler(Point& mouse) const {
    // Goes from the last view in the list to the first and takes the first that isn't transparent
    // there. A point (120, 50) becomes (20, 20) for a view at (100, 30); when no view takes it,
    // the point stays unchanged.
    for (const Ref<View>& view : std::views::reverse(GetViews())) {
        const Point local = mouse - view->Location();
        if (!view->IsPointTransparent(local)) {
            mouse = local;
            return view;
        }
    }
    return nullptr;
}

void View::OnMouseDown(Point mouse, int clicks) {
    // The condition has already changed the point to the inner view's coordinates when it is
    // passed on. The inner view does the same again, down to the deepest one that takes it.
    if (const Ref<View> view = GetMouseHandler(mouse))
        view->OnMouseDown(mouse, clicks);
}

void View::OnMouseUp(Point mouse) {
    if (const Ref<View> view = GetMouseHandler(mouse))
        view->OnMouseUp(mouse);
}

void View::OnMouseMove(Point mouse) {
    if (const Ref<View> view = GetMouseHandler(mouse))
        view->OnMouseMove(mouse);
}

bool View::OnGesture(const std::vector<Point>& gesture) {
    // On each axis only the way counts in which the stroke has set out; going back isn't subtracted.
    double x = 0, y = 0;
    for (size_t i = 1; i < gesture.size(); ++i) {
        const Point step = gesture[i] - gesture[i - 1];
        // While the sum is 0 the product is 0, so the first real step sets the direction. Steps of
        // 30, -10 and 5 give 35, as the step back is left out.
        if (x * step.X >= 0)
            x += step.X;
        if (y * step.Y >= 0)
            y += step.Y;
    }
    const double across = std::abs(x), along = std::abs(y);
    if (std::max(across, along) < ShortestSwipe)
        return false;
    // One axis must be more than twice the other: 50 across and 20 along is a swipe, 50 and 30 is
    // too slanted and means nothing.
    if (across > 2 * along)
        return OnSwipe(x < 0 ? SwipeDirection::Left : SwipeDirection::Right);
    if (along > 2 * across)
        return OnSwipe(y < 0 ? SwipeDirection::Up : SwipeDirection::Down);
    return false;
}

bool View::OnTabFocus(NativeControl* current, bool forward) {
    std::vector<Ref<NativeControl>> controls = KeyNavigation::Controls(*this, current);
    // Reversing the list lets the search below serve both directions: the next one in it is then
    // the one before.
    if (!forward)
        std::ranges::reverse(controls);
    const auto at = std::ranges::find(controls, current, &Ref<NativeControl>::Get);
    // Wraps round after the last control, and begins with the first if the current one is null or
    // not in the list. An empty list, or one with nothing but the current control, leaves the
    // focus alone and returns false.
    const auto next = at == controls.end() || at + 1 == controls.end() ? controls.begin() : at + 1;
    if (next == controls.end() || next == at)
        return false;
    (*next)->Focus();
    return true;
}

}
