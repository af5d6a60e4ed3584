#pragma once

#include "controls/NativeControl.h"
#include "controls/ScrollMotion.h"
#include "geometry/Colors.h"

namespace Quenlow {

class ScrollBar;
class ScrollBoxContent;

/// A window onto something larger, which is moved by dragging it, with the wheel, or with bars that appear when they
/// are needed. In a direction that doesn't scroll, the content is as large as the box.
class ScrollBox : public NativeControl, public Engine::DragHandler, public Engine::WheelHandler {
public:
    static constexpr double DefaultScrollbarSize = 20;
    static constexpr double DefaultHandlePadding = 4;
    static constexpr Quenlow::Color DefaultScrollBackColor{224, 224, 224};
    static constexpr Quenlow::Color DefaultScrollHandleColor{128, 128, 128};
    /// The way of one step of the wheel.
    static constexpr double DefaultScrollSensitivity = 24;

    void Init(View& owner, FontDef* font, Quenlow::Size size, bool scrollHorizontal, bool scrollVertical);
    void Init(View& owner, Quenlow::Size size, bool scrollHorizontal, bool scrollVertical);

    /// Holds what is scrolled; its size says how much there is.
    const Ref<ScrollBoxContent>& Content() const { return _content; }
    /// Has the content's size computed anew in this frame.
    void UpdateContent() { _updateContent = true; }

    /// How far the content is scrolled.
    Point ScrollOffset() const { return {_horizontal.Offset(), _vertical.Offset()}; }
    void SetScrollOffset(Point offset);
    /// Scrolls in this frame just as far as needed to show a part of the content, or until that part lies at the upper
    /// left corner.
    void SetContentFocus(const Rect& focus, bool forceFocusToOrigin);

    bool ScrollHorizontal() const { return _scrollHorizontal; }
    void SetScrollHorizontal(bool scroll);
    bool ScrollVertical() const { return _scrollVertical; }
    void SetScrollVertical(bool scroll);
    void SetMovementType(ScrollMovement movement);
    double ScrollSensitivity() const { return _sensitivity; }
    void SetScrollSensitivity(double sensitivity) { _sensitivity = sensitivity; }

    // The look of both bars.
    double ScrollbarSize() const { return _barSize; }
    void SetScrollbarSize(double size);
    void SetHandlePadding(double padding);
    void SetScrollBackColor(Quenlow::Color color);
    void SetScrollHandleColor(Quenlow::Color color);
    void SetScrollBack(SpriteResource* picture);
    void SetScrollHandle(SpriteResource* picture);

    /// Arrow and page keys scroll.
    bool OnFocusedKeyDown(KeyDownEvent& key) override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnBoundsChanged() override;
    void OnDragBegin(QPointF at) override;
    void OnDrag(QPointF at) override;
    void OnDragEnd(QPointF at) override;
    void OnWheel(QPointF steps) override;

protected:
    ~ScrollBox() override;

    /// Gives the content its size, before it is shown.
    virtual void OnUpdateContent();
    /// Another part of the content may be in view.
    virtual void OnScrolled() {}
    /// Gives the bars their room and finds out how far the content can be scrolled.
    void Arrange();
    /// Where the content begins, seen from the box.
    Point ContentPlace() const;
    /// The bars lie on the content instead of beside it.
    bool _barsCoverContent = false;
    /// Content that is smaller than the box lies in its middle, not in its upper left corner.
    bool _centersContent = false;

private:
    std::vector<Ref<ScrollBar>> Bars() const { return {_horizontalBar, _verticalBar}; }
    void ShowFocus();

    Ref<NativeSprite> _viewport;
    Ref<ScrollBoxContent> _content;
    Ref<ScrollBar> _horizontalBar, _verticalBar;
    ScrollMotion _horizontal, _vertical;
    bool _scrollHorizontal = false, _scrollVertical = false;
    double _barSize = DefaultScrollbarSize;
    double _sensitivity = DefaultScrollSensitivity;

    Rect _contentFocus = Rect::Empty();
    bool _forceFocusToOrigin = false;
    bool _updateContent = true;
    /// What the parts were arranged for.
    std::optional<Rect> _arrangedContent;
};

}
