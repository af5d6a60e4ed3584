#pragma once

#include "framework/NativeSprite.h"

namespace Quenlow {

/// A bar at the edge of something that is larger than its window. The handle shows which part is in view; dragging it,
/// or pressing beside it, brings another part.
class ScrollBar : public NativeSprite {
public:
    void Init(View& view, bool vertical);

    /// Shows how much there is, how much of that is in view, and where the part in view begins.
    void ShowPart(double whole, double inView, double offset);
    /// The user wants the part in view to begin here.
    Event<double> Scrolled;

    const Ref<NativeSprite>& Handle() const { return _handle; }
    /// How much narrower the handle is than the bar.
    void SetHandlePadding(double padding);
    /// Null removes the picture of the bar or of its handle.
    static void SetPicture(NativeSprite& part, SpriteResource* resource);

    void OnMouseDown(Point mouse, int clicks) override;
    void OnMouseMove(Point mouse) override;
    void OnMouseUp(Point mouse) override;
    void OnBoundsChanged() override;

private:
    double Length() const { return _vertical ? Height() : Width(); }
    /// A place of the window as a place along the bar.
    double Along(Point mouse) const;
    void DragTo(double begin);
    void PlaceHandle();

    Ref<NativeSprite> _handle;
    bool _vertical = false;
    double _whole = 0, _inView = 0, _offset = 0;
    double _padding = 0;
    double _handleBegin = 0, _handleLength = 0;
    /// Where the handle was taken hold of.
    std::optional<double> _grab;
};

}
