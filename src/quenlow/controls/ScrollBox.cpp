/*
 * Shows part of a larger content sprite through a clipped viewport, with one ScrollMotion for each
 * direction holding the offset. Bars, drags, wheel, keys and focus requests only change those
 * motions; the content is moved later, in OnLateFrame. There it is sized, the bars get their room,
 * a pending focus is applied and the content is placed, in that order, since each step uses what
 * the ones before it found. Setters that affect the layout merely raise _updateContent.
 */
#include "controls/ScrollBox.h"

#include "controls/ScrollBar.h"
#include "controls/ScrollBoxContent.h"
#include "engine/Scene.h"
#include "framework/FontDef.h"
#include "framework/View.h"
#include "host/KeyEvent.h"

#include <algorithm>

namespace Quenlow {

namespace {

/// The least change of an offset that brings a stretch of the content into a window of that length.
double Reveal(double offset, double window, double begin, double end, bool toOrigin) {
    // With a window of 100 at offset 50, the stretch 20 to 40 gives 20, 170 to 190 gives 90, and
    // 60 to 80 leaves 50.
    if (begin < offset || toOrigin)
        return begin;
    return end > offset + window ? end - window : offset;
}

}

ScrollBox::~ScrollBox() = default;

void ScrollBox::Init(View& owner, FontDef* font, Quenlow::Size size, bool scrollHorizontal, bool scrollVertical) {
    NativeControl::Init(owner, *CreateImage(), font);
    SetSize(size);
    SetBackColor(Colors::White());
    SceneObject()->SetWheelHandler(this);

    _viewport = Make<NativeSprite>(owner, size);
    _viewport->SetName("Viewport");
    _viewport->SetBackColor(Colors::Transparent());
    _viewport->SceneObject()->SetClips(true);
    _viewport->SceneObject()->SetDragHandler(this);
    _viewport->MoveWith(this, 0, 0, 0);
    _content = Make<ScrollBoxContent>(*this, size);
    _content->MoveWith(_viewport, 0, 0, 0);

    _horizontalBar = Make<ScrollBar>(owner, false);
    _horizontalBar->Scrolled.Add(this, [this](double offset) { _horizontal.SetOffset(offset); });
    _verticalBar = Make<ScrollBar>(owner, true);
    _verticalBar->Scrolled.Add(this, [this](double offset) { _vertical.SetOffset(offset); });
    for (const Ref<ScrollBar>& bar : Bars())
        bar->MoveWith(this, 0, 0, 1);
    _scrollHorizontal = scrollHorizontal;
    _scrollVertical = scrollVertical;
    SetHandlePadding(DefaultHandlePadding);
    SetScrollBackColor(DefaultScrollBackColor);
    SetScrollHandleColor(DefaultScrollHandleColor);
}

void ScrollBox::Init(View& owner, Quenlow::Size size, bool scrollHorizontal, bool scrollVertical) {
    Init(owner, nullptr, size, scrollHorizontal, scrollVertical);
}

// The look

void ScrollBox::SetScrollHorizontal(bool scroll) {
    _scrollHorizontal = scroll;
    UpdateContent();
}

void ScrollBox::SetScrollVertical(bool scroll) {
    _scrollVertical = scroll;
    UpdateContent();
}

void ScrollBox::SetMovementType(ScrollMovement movement) {
    _horizontal.SetMovement(movement);
    _vertical.SetMovement(movement);
}

void ScrollBox::SetScrollbarSize(double size) {
    _barSize = size;
    UpdateContent();
}

void ScrollBox::SetHandlePadding(double padding) {
    for (const Ref<ScrollBar>& bar : Bars())
        bar->SetHandlePadding(padding);
}

void ScrollBox::SetScrollBackColor(Quenlow::Color color) {
    for (const Ref<ScrollBar>& bar : Bars())
        bar->SetBackColor(color);
}

void ScrollBox::SetScrollHandleColor(Quenlow::Color color) {
    for (const Ref<ScrollBar>& bar : Bars())
        bar->Handle()->SetBackColor(color);
}

void ScrollBox::SetScrollBack(SpriteResource* picture) {
    for (const Ref<ScrollBar>& bar : Bars())
        ScrollBar::SetPicture(*bar, picture);
}

void ScrollBox::SetScrollHandle(SpriteResource* picture) {
    for (const Ref<ScrollBar>& bar : Bars())
        ScrollBar::SetPicture(*bar->Handle(), picture);
}

// Content and place

void ScrollBox::OnUpdateContent() {
    // A direction that doesn't scroll leaves room for the other bar whether or not that bar shows:
    // a box 300 wide with only vertical scrolling and a bar of 20 gets content 280 wide.
    if (!_scrollHorizontal)
        _content->SetWidth(Width() - (_scrollVertical ? _barSize : 0));
    if (!_scrollVertical)
        _content->SetHeight(Height() - (_scrollHorizontal ? _barSize : 0));
}

void ScrollBox::SetScrollOffset(Point offset) {
    _horizontal.SetOffset(offset.X);
    _vertical.SetOffset(offset.Y);
}

void ScrollBox::SetContentFocus(const Rect& focus, bool forceFocusToOrigin) {
    _contentFocus = focus;
    _forceFocusToOrigin = forceFocusToOrigin;
}

void ScrollBox::ShowFocus() {
    // Taken out as it is used, so one request scrolls once and doesn't hold the user there in
    // later frames.
    const Rect focus = std::exchange(_contentFocus, Rect::Empty());
    if (focus.IsEmpty())
        return;
    const Quenlow::Size window = _viewport->Size();
    const Point offset = ScrollOffset();
    SetScrollOffset({Reveal(offset.X, window.Width, focus.Left(), focus.Right(), _forceFocusToOrigin),
                     Reveal(offset.Y, window.Height, focus.Top(), focus.Bottom(), _forceFocusToOrigin)});
}

Point ScrollBox::ContentPlace() const {
    const Quenlow::Size window = _viewport->Size(), whole = _content->Size();
    const Point place = Point() - ScrollOffset();
    if (!_centersContent)
        return place;
    // Half the spare room goes on each side: a window of 300 around content of 200 adds 50. Larger
    // content gives a negative difference, which counts as 0.
    return place +
           Point(std::max(0.0, window.Width - whole.Width) / 2, std::max(0.0, window.Height - whole.Height) / 2);
}

void ScrollBox::OnBoundsChanged() {
    UpdateContent();
    NativeControl::OnBoundsChanged();
}

void ScrollBox::OnFrame() {
    NativeControl::OnFrame();
    const double seconds = ToSeconds(Engine::Scene::Current()->FrameDelta());
    _horizontal.Step(seconds);
    _vertical.Step(seconds);
}

void ScrollBox::OnLateFrame() {
    NativeControl::OnLateFrame();
    if (Destroyed())
        return;
    // Cleared before the update runs, so a request made during it is kept for the next frame.
    const bool updated = std::exchange(_updateContent, false);
    if (updated)
        OnUpdateContent();
    // Comes before ShowFocus, which needs the new window size and the new room of the motions.
    Arrange();
    ShowFocus();
    const Rect place(ContentPlace(), _content->Size());
    // An update always goes on, because parts inside the content may have changed while its
    // rectangle stayed the same.
    if (!updated && _arrangedContent && *_arrangedContent == place)
        return;
    _arrangedContent = place;
    _content->SetLocation(place.Location());
    // The bars get the plain offset, because the place may also hold the shift that centres small
    // content.
    _horizontalBar->ShowPart(place.Width, _viewport->Width(), _horizontal.Offset());
    _verticalBar->ShowPart(place.Height, _viewport->Height(), _vertical.Offset());
    OnScrolled();
}

void ScrollBox::Arrange() {
    const Quenlow::Size whole = _content->Size(), box = Size();
    const double barRoom = _barsCoverContent ? 0 : _barSize;
    // Each bar takes room from the other direction, which may then need its bar, too.
    bool vertical = _scrollVertical && whole.Height > box.Height;
    // Take a box of 300 by 200, bars of 20 and content of 310 by 190. The first test finds no need
    // for a vertical bar, this one asks for a horizontal bar, and the next finds 190 over 180 and
    // adds the vertical one. The window is then 280 by 180, the room 30 and 10.
    const bool horizontal = _scrollHorizontal && whole.Width > box.Width - (vertical ? barRoom : 0);
    // A vertical bar that turns up only here follows from the horizontal one, so the horizontal
    // test needs no repeat.
    vertical = _scrollVertical && whole.Height > box.Height - (horizontal ? barRoom : 0);

    const Quenlow::Size window(box.Width - (vertical ? barRoom : 0), box.Height - (horizontal ? barRoom : 0));
    _horizontal.SetRoom(horizontal ? whole.Width - window.Width : 0);
    _vertical.SetRoom(vertical ? whole.Height - window.Height : 0);
    _horizontalBar->SetVisible(horizontal);
    _verticalBar->SetVisible(vertical);
    _viewport->SetSize(window);
    // Where both bars show, each ends before the corner they would share. They keep their
    // thickness even when they cover the content and take no room from it.
    const Rect below(0, box.Height - _barSize, box.Width - (vertical ? _barSize : 0), _barSize);
    const Rect beside(box.Width - _barSize, 0, _barSize, box.Height - (horizontal ? _barSize : 0));
    if (_horizontalBar->Bounds() != below)
        _horizontalBar->SetBounds(below);
    if (_verticalBar->Bounds() != beside)
        _verticalBar->SetBounds(beside);
}

// Finger, wheel and keys

void ScrollBox::OnDragBegin(QPointF at) {
    _horizontal.Grab(at.x());
    _vertical.Grab(at.y());
}

void ScrollBox::OnDrag(QPointF at) {
    _horizontal.Drag(at.x());
    _vertical.Drag(at.y());
}

void ScrollBox::OnDragEnd(QPointF) {
    _horizontal.Release();
    _vertical.Release();
}

bool ScrollBox::OnFocusedKeyDown(KeyDownEvent& key) {
    // Keeps one step of the old view in sight: a window of 200 and a step of 24 make a page of
    // 176.
    const double page = _viewport->Height() - _sensitivity;
    const std::pair<KeyInfo, Point> ways[] = {
        {KeyInfo::Up(), {0, -_sensitivity}},   {KeyInfo::Down(), {0, _sensitivity}},
        {KeyInfo::Left(), {-_sensitivity, 0}}, {KeyInfo::Right(), {_sensitivity, 0}},
        {KeyInfo::PageUp(), {0, -page}},       {KeyInfo::PageDown(), {0, page}}};
    for (const auto& [pressed, way] : ways)
        if (key.KeyInfo() == pressed) {
            const Point before = ScrollOffset();
            SetScrollOffset(before + way);
            // False when the offset stayed the same, so the key counts as unused.
            return !(ScrollOffset() == before);
        }
    return false;
}

void ScrollBox::OnWheel(QPointF steps) {
    SetScrollOffset(ScrollOffset() - Point(steps * _sensitivity));
}

}
