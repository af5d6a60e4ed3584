#pragma once

#include "core/Event.h"
#include "core/TimeSpan.h"
#include "engine/Graphic.h"
#include "framework/NativeObject.h"
#include "geometry/BoundsJustify.h"
#include "geometry/Color.h"
#include "geometry/Rect.h"

#include <optional>
#include <vector>

namespace Quenlow {

class Animation;
class ScaleAnimation;
class View;
class Window;

/// Everything visible: a rectangle with a picture, placed in its parent, that can be moved, layered, faded, scaled and
/// turned together with its children. Angles are in degrees, clockwise.
class NativeElement : public NativeObject {
public:
    NativeElement();
    void Init(Engine::Graphic& native);
    /// The usual graphic of an element: a picture, or a plain area while it has none.
    static Ref<Engine::Graphic> CreateImage();
    Ref<Engine::Graphic> Native() const;

    /// The window the element belongs to; null once it is purged.
    Ref<Quenlow::Window> Window() const;
    /// The view the element belongs to.
    virtual Ref<View> Owner() const = 0;

    Ref<NativeElement> Parent() const { return _parent.Lock(); }
    void SetParent(NativeElement* parent);
    /// Makes it a top-level element of the window.
    void SetParent(Quenlow::Window* window);
    /// The children in their drawing order, later ones on top.
    std::vector<Ref<NativeElement>> ChildElements() const { return _children; }
    /// Has the children sorted by `Z` in the next late frame.
    void UpdateZOrder() { _updateZ = true; }

    Point Location() const;
    void SetLocation(Point location);
    double X() const { return Location().X; }
    double Y() const { return Location().Y; }
    void Place(double x, double y) { SetLocation({x, y}); }
    void Place(double x, double y, int z);
    /// Keeps the element's point `from` at an offset from the parent's point `to`, also when the parent's size changes.
    void Anchor(Point offset, BoundsJustify from, BoundsJustify to);
    virtual double Width() const;
    virtual double Height() const;
    void SetWidth(double width);
    void SetHeight(double height);
    Quenlow::Size Size() const { return {Width(), Height()}; }
    void SetSize(Quenlow::Size size);
    Rect Bounds() const { return {Location(), Size()}; }
    void SetBounds(const Rect& bounds);
    /// Where the element is in the window, scaled and turned, after the last layout.
    virtual Rect ActualBounds() const;
    /// The sum of the places up to the window; scales and turns don't count.
    Point AbsoluteLocation() const;
    double AbsoluteX() const { return AbsoluteLocation().X; }
    double AbsoluteY() const { return AbsoluteLocation().Y; }
    Point AbsoluteInView() const;
    double AbsoluteXInView() const { return AbsoluteInView().X; }
    double AbsoluteYInView() const { return AbsoluteInView().Y; }
    /// Fits the element into a rectangle; it is shrunk where needed and never enlarged.
    void PlaceWithBounds(const Rect& bounds, int z, BoundsFit fit, BoundsJustify justify);

    /// Higher ones are drawn on top of their siblings.
    int Z() const { return _z; }
    void SetZ(int z);
    int AbsoluteZ() const;

    /// False also while something above is hidden.
    virtual bool Visible() const;
    virtual void SetVisible(bool visible);
    virtual double Opacity() const { return _opacity; }
    virtual void SetOpacity(double opacity);
    /// Lets the pointer pass through the element and everything below it.
    bool IgnoreMouse() const;
    void SetIgnoreMouse(bool ignore);
    /// The colour that tints the picture, or fills the area of an element without one.
    Color BackColor() const;
    void SetBackColor(Color color);
    /// The colours and offsets of shadow and outline can be set once these were switched on.
    virtual bool Shadow() const;
    virtual void SetShadow(bool shadow);
    Color ShadowColor() const;
    void SetShadowColor(Color color);
    Point ShadowOffset() const;
    void SetShadowOffset(Point offset);
    bool Outline() const;
    void SetOutline(bool outline);
    Color OutlineColor() const;
    void SetOutlineColor(Color color);
    Point OutlineOffset() const;
    void SetOutlineOffset(Point offset);

    double ScaleX() const;
    double ScaleY() const;
    void SetScaleX(double scale);
    void SetScaleY(double scale);
    virtual void SetScale(double scale);
    /// The point that stays in place while scaling; pivots are fractions from the bottom left corner.
    QPointF ScalePivot() const;
    void SetScalePivot(QPointF pivot);
    void SetScalePivot(BoundsJustify justify);
    /// The same as a point of the element.
    Point ScaleCenter() const;
    void SetScaleCenter(Point center);
    double Rotate() const;
    void SetRotate(double degrees);
    QPointF RotatePivot() const;
    void SetRotatePivot(QPointF pivot);
    void SetRotatePivot(BoundsJustify justify);
    Point RotateCenter() const;
    void SetRotateCenter(Point center);
    /// Animates the scale and ends an earlier such animation.
    Ref<ScaleAnimation> ScaleTo(double scale, TimeSpan duration);

    void AddAnimation(Animation& animation);
    void RemoveAnimation(Animation& animation);
    void StopAnimations();

    /// Distorts the picture about its rotation pivot.
    virtual void Skew(const QTransform& matrix);

    // The pointer, in window coordinates.
    Event<NativeElement&, Point, int> MouseDown;
    Event<NativeElement&, Point> MouseUp, MouseEnter, MouseExit, MouseMove;
    /// Raised after the element was moved or resized.
    Event<NativeElement&> BoundsChangeHandler;

    virtual void OnMouseDown(Point mouse, int clicks);
    /// The place is `Point::Empty()` when the system took the pointer away: then nothing is chosen.
    virtual void OnMouseUp(Point mouse);
    virtual void OnMouseEnter(Point mouse);
    virtual void OnMouseExit(Point mouse);
    virtual void OnMouseMove(Point mouse);
    virtual void OnBoundsChanged();

    void Purge() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroyed() override;
    void OnLaidOut() override { _boundsChanged = true; }

protected:
    ~NativeElement() override;

private:
    const Engine::Placement& Placed() const;
    /// Changes the placement through `change` and has the element laid out anew.
    template <class Change>
    void ChangePlacement(Change change);
    void UpdateGroup();
    void SortChildren();

    Weak<NativeElement> _parent;
    std::vector<Ref<NativeElement>> _children;
    std::vector<Ref<Animation>> _animations;
    mutable Weak<Quenlow::Window> _window;
    Weak<ScaleAnimation> _scaleTo;
    double _opacity = 1;
    int _z = 0;
    bool _visible = true;
    bool _ignoreMouse = false;
    bool _boundsChanged = false;
    bool _updateZ = false;
};

/// Conversions between pivots (fractions from the bottom left corner) and points (down from the top left one).
namespace UiPlacement {
QPointF JustifyToPivot(BoundsJustify justify);
Point PivotToPoint(QPointF pivot, const Rect& bounds);
QPointF PointToPivot(Point point, const Rect& bounds);
}

}
