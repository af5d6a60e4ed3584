#pragma once

#include "framework/IViewContainer.h"
#include "framework/NativeElement.h"
#include "geometry/SwipeDirection.h"
#include "host/ICloseListener.h"
#include "host/IPeriodical.h"

#include <functional>
#include <vector>

namespace Quenlow {

class CommandInfo;
class FontDef;
class IScannable;
class NativeControl;
class NativeSprite;
class ScanGroup;
class Sound;
class Sprite;
class SpriteResource;
class Transition;
enum class TransitionType;

/// A page, a dialog or a part of one. It lies in the window or in another view, holds sprites and views, cuts off what
/// reaches beyond its rectangle, and knows in which order switch scanning visits what it holds.
class View : public NativeElement, public IViewContainer, public IPeriodical {
public:
    void Init(IViewContainer& owner, const Rect& bounds);
    /// In the middle of its owner.
    void Init(IViewContainer& owner, double width, double height);
    /// As large as its owner.
    void Init(IViewContainer& owner);
    /// As large as its picture.
    void Init(IViewContainer& owner, SpriteResource& backdrop);

    // --- What it lies in and what it holds ---

    /// The window or the view that holds this one.
    Ref<IViewContainer> ViewContainer() const { return _viewContainer.Live(); }
    void SetViewContainer(IViewContainer* container);
    /// The view that holds this one; null for a page of the window.
    Ref<View> Owner() const override;

    void AddView(View& view) override;
    void RemoveView(View& view) override;
    bool ContainsView(const View& view) const override;
    int GetNextViewZ(bool modal) const override { return GetNextViewZ(GetViews(), modal); }
    /// Above all of these; a page lies below every dialog.
    static int GetNextViewZ(const std::vector<Ref<View>>& views, bool modal);
    double Width() const override { return NativeElement::Width(); }
    double Height() const override { return NativeElement::Height(); }
    void Add(NativeSprite* sprite);
    void Remove(NativeSprite* sprite);
    std::vector<Ref<View>> GetViews() const;
    std::vector<Ref<NativeSprite>> GetSprites() const;
    /// The top-most view above this one's own content, however deep; null when it holds no views.
    Ref<View> TopView() const;
    /// What switch scanning visits. Views are added by themselves, controls by whoever makes them.
    const Ref<ScanGroup>& Scanning() const { return _scanning; }
    /// Where a switch is led when it finds nothing to choose here; null when there is no such place.
    virtual Ref<IScannable> WayOut() const;

    // --- Look ---

    /// A picture without borders gives the view its size. Null removes the picture.
    void SetBackground(SpriteResource* image);
    /// For texts that bring no font or colour of their own.
    const Ref<FontDef>& DefaultFont() const { return _defaultFont; }
    void SetDefaultFont(FontDef* font);
    Color DefaultFontColor() const { return _defaultFontColor; }
    void SetDefaultFontColor(Color color) { _defaultFontColor = color; }
    /// Puts a picture into the middle, behind all else. From then on the view is a page that fills the screen: what
    /// reaches beyond its sides, as the picture does, is seen on screens that are wider.
    Ref<Sprite> AddBackdrop(SpriteResource& picture);
    /// A sprite that lies in the view itself may reach beyond its edges.
    void SetClipping(NativeSprite& sprite, bool clipped);

    // --- Room for content, in the view's own coordinates ---

    /// A dialog's room inside its frame.
    const Rect& ClientBounds() const { return _clientBounds; }
    void SetClientBounds(const Rect& bounds);
    /// What every screen shows of the view.
    Rect SafeBounds() const;
    /// What this screen shows of the view.
    Rect VisibleBounds() const;
    /// Has the view and all views in it laid out anew in this frame.
    void SetDirtyLayout() { _dirtyLayout = true; }
    virtual void OnLayoutView(const Rect&) {}
    /// Where a place in the room behind the screen is seen: x to the right, y away from the viewer, z upward, all from
    /// the middle of the view.
    Point PerspectiveProjection(double x, double y, double z) const;
    /// The x and z of what is seen at a point, when its y is known.
    Point ReversePerspectiveProjection(Point seen, double y) const;

    // --- Life ---

    /// Runs once, when the view is on the screen: after its transition, and after the start of the view around it.
    void SetMainFunction(std::function<void()> start);
    /// Whether it takes part in what the user does; a page below a dialog doesn't.
    bool IsActive() const { return _isActive; }
    void SetIsActive(bool active) { _isActive = active; }
    /// Come with each change of `IsActive`. Overrides call the base, which passes it on to the views inside.
    virtual void OnActivate();
    virtual void OnDeactivate();
    /// Comes in every frame, after the frame's events.
    void PeriodicAction() override {}
    /// A button of the view was pressed; its command follows.
    virtual void OnButtonClick() {}
    /// Says again what the user is asked to do. Comes when somebody with two switches has been waiting for a while.
    virtual void AskAgain() {}
    virtual void Close() { Purge(); }
    void AddCloseListener(ICloseListener* listener) { _closeListeners.push_back(listener); }
    void Purge() override;

    /// Shows the view in place of the old one, which is purged in the end.
    void Transition(TransitionType type, View* oldView, TimeSpan duration, Sound* sound = nullptr);
    /// Takes as long as the sound, which it plays.
    void Transition(TransitionType type, View* oldView, Sound& sound);
    void Transition(TransitionType type, TimeSpan duration) { Transition(type, nullptr, duration); }
    void Transition(TransitionType type, Sound& sound) { Transition(type, nullptr, sound); }
    const Ref<Quenlow::Transition>& GetTransition() const { return _transition; }
    bool IsTransitioning() const { return bool(_transition); }

    // --- What the user does ---

    void QueueCommand(const CommandInfo& command, TimeSpan delay = {});
    /// What lies here means something else from now on, as when the next problem comes: fingers that lie on it already,
    /// and hands that tap on, mean what was there before. Scanning begins with the first choice.
    void NoteChange();
    /// Sends all pointer events here from now on; false when somebody else has them.
    bool CaptureMouse();
    void ReleaseMouseCapture();
    /// Whether the pointer reaches what lies below the view here, because neither its picture nor a view in it shows.
    bool IsPointTransparent(Point point) const;
    // The window brings these, in the view's coordinates; they go on to the view inside that lies there.
    void OnMouseDown(Point mouse, int clicks) override;
    void OnMouseUp(Point mouse) override;
    void OnMouseMove(Point mouse) override;
    /// A stroke from press to release; true when it meant something, so that it doesn't count as a press.
    virtual bool OnGesture(const std::vector<Point>& gesture);
    virtual bool OnSwipe(SwipeDirection) { return false; }
    /// Gives the focus to the control after or before this one, or to the first or last one. Views inside take part.
    virtual bool OnTabFocus(NativeControl* current, bool forward);

    void OnFrame() override;
    void OnLateFrame() override;

private:
    Rect PartWithin(const Rect& windowBounds) const;
    /// Where the pointer belongs to the view: inside its edges, or everywhere on a page that fills the screen.
    Rect Reach() const;
    void LayoutView();
    /// Goes on with the transition, then runs the main function. False while the view around this one hasn't started.
    bool ContinueStart();
    void TellCloseListeners();
    /// Whether the background covers the view at a place inside it.
    bool IsBackgroundOpaque(Point point) const;
    /// The view inside that takes the pointer, which is changed to that view's coordinates.
    Ref<View> GetMouseHandler(Point& mouse) const;

    Weak<IViewContainer> _viewContainer;
    Ref<ScanGroup> _scanning;
    Ref<FontDef> _defaultFont;
    Color _defaultFontColor;
    Rect _clientBounds;
    std::vector<Weak<ICloseListener>> _closeListeners;
    std::function<void()> _mainFunction;
    Ref<Quenlow::Transition> _transition;
    bool _isActive = false;
    bool _dirtyLayout = true;
    bool _hasStarted = false;
};

}
