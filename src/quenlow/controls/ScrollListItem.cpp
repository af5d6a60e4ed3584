/*
 * Builds a list row from an optional icon and one visual, sizes the row around them, and turns a
 * short, still press into a click for the list. The Init overloads end in one of two: one adds the
 * row to the list, the other puts it below a tree row, and both go through Build. Build ties
 * LayOut to the visual's bounds, so a later change of size reaches the row. The list is held
 * weakly, so code that can run after Init tests it before use.
 */
#include "controls/ScrollListItem.h"

#include "controls/ScrollList.h"
#include "controls/ScrollListTreeItem.h"
#include "engine/Scene.h"
#include "framework/FontDef.h"
#include "framework/LookAndFeel.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "geometry/RectUtils.h"
#include "resources/FontResource.h"
#include "resources/TextResource.h"

#include <algorithm>
#include <cmath>

namespace Quenlow {

namespace {

/// A longer press, or one that moves as far, selects nothing.
constexpr TimeSpan ClickTime = std::chrono::milliseconds(500);
constexpr double ClickWay = 5;

}

ScrollListItem::~ScrollListItem() = default;

double ScrollListItem::Indent() {
    return ScrollListTreeItem::IconWidth() + 4;
}

// Making

void ScrollListItem::Init(ScrollList& list, TextResource* text, Object* info) {
    Init(list, nullptr, text, info);
}

void ScrollListItem::Init(ScrollList& list, SpriteResource* icon, TextResource* text, Object* info) {
    // A temporary Ref owns the new text during this call; Build stores it in _visual, which keeps
    // it afterwards.
    Init(list, icon, *CreateVisual(list, text), info);
}

void ScrollListItem::Init(ScrollList& list, NativeSprite& visual, Object* info) {
    Init(list, nullptr, visual, info);
}

void ScrollListItem::Init(ScrollList& list, SpriteResource* icon, NativeSprite& visual, Object* info) {
    Build(list, icon, visual, info, MinimumTreeLevel);
    list.Add(*this);
}

void ScrollListItem::Init(ScrollListTreeItem& owner, TextResource* text, Object* info) {
    Init(owner, nullptr, text, info);
}

void ScrollListItem::Init(ScrollListTreeItem& owner, SpriteResource* icon, TextResource* text, Object* info) {
    Init(owner, icon, *CreateVisual(*owner.List(), text), info);
}

void ScrollListItem::Init(ScrollListTreeItem& owner, NativeSprite& visual, Object* info) {
    Init(owner, nullptr, visual, info);
}

// The owner must be in a living list, because that list is dereferenced at once. The row goes one
// level deeper than its owner, so under a row of level 1 it gets level 2, and it starts hidden
// while the owner is folded.
void ScrollListItem::Init(ScrollListTreeItem& owner, SpriteResource* icon, NativeSprite& visual, Object* info) {
    const Ref<ScrollList> list = owner.List();
    Build(*list, icon, visual, info, owner.TreeLevel() + 1);
    _parentItem = &owner;
    list->AddChild(owner, *this);
    SetActive(owner.IsDown());
}

Ref<NativeSprite> ScrollListItem::CreateVisual(ScrollList& list, TextResource* text) {
    return Make<Quenlow::Text>(*list.Owner(), text, list.Font(), LookAndFeel::Colors::TextAndCaptions::Color());
}

void ScrollListItem::Build(ScrollList& list, SpriteResource* icon, NativeSprite& visual, Object* info, int treeLevel) {
    const Ref<View> view = list.Owner();
    NativeSprite::Init(*view, *CreateImage());
    _info = info;
    _list = &list;
    _treeLevel = std::max(MinimumTreeLevel, treeLevel);
    // Needs _list, which FontIsEmoji() reads. SetSelected leaves emoji in their own colours, so
    // this background alone marks a selected row.
    if (FontIsEmoji())
        _selectedBackColor = Colors::Yellow();
    if (icon) {
        _icon = Make<Sprite>(*view, *icon);
        // One factor for both sides keeps the icon's proportions. It is worked out here once;
        // LayOut moves the icon later but doesn't scale it again.
        const double scale = RectUtils::ScaleToFit(_icon->Height(), visual.Height());
        _icon->SetSize({_icon->Width() * scale, _icon->Height() * scale});
        _icon->SetIgnoreMouse(true);
        _icon->MoveWith(this, 0, 0, 0);
    }
    _visual = &visual;
    // Like the icon, the visual lets the mouse through, so that the press reaches the row.
    _visual->SetIgnoreMouse(true);
    _visual->MoveWith(this, 0, 0, 0);
    _visual->BoundsChangeHandler.Add(this, [this](NativeElement&) { LayOut(); });
    LayOut();
    SetSelected(false);
}

// Puts the icon and the visual side by side, centres both in the height, and takes the row's
// height and preferred width from the result. The height comes from the visual and the padding;
// the icon has no say in it.
void ScrollListItem::LayOut() {
    const double height = _visual->Height() + RowPadding.Height();
    const auto place = [&](NativeSprite& part, double x) {
        const Point at(x, RectUtils::Centered(part.Height(), height));
        // Moving the visual can bring its bounds handler back into LayOut. The nested call then
        // finds the part in place and doesn't move it again.
        if (!(part.Location() == at))
            part.SetLocation(at);
        return x + part.Width();
    };
    // With a tree icon 16 wide, Indent() is 20: a plain row of level 2 starts 40 after the
    // padding, a tree row of that level 20, as it counts one level less and has its own icon
    // there.
    double x = RowPadding.Left + Indent() * IndentLevels();
    if (_icon)
        x = place(*_icon, x) + Spacing;
    const double width = place(*_visual, x) + RowPadding.Right;
    const Ref<ScrollList> list = List();
    // Compares with the old width and height, so this has to come before both are overwritten
    // below. A layout that changes neither leaves the list alone.
    if (list && (width != _preferredWidth || height != Height()))
        list->Refresh();
    _preferredWidth = width;
    SetHeight(height);
}

// What it is

Ref<ScrollListTreeItem> ScrollListItem::ParentItem() const {
    return _parentItem.Lock();
}

Ref<TextResource> ScrollListItem::Text() const {
    const Ref<Quenlow::Text> text = _visual.As<Quenlow::Text>();
    return text ? text->Value() : nullptr;
}

void ScrollListItem::SetText(TextResource* text) {
    if (const Ref<Quenlow::Text> shown = _visual.As<Quenlow::Text>()) {
        shown->SetValue(text);
        LayOut();
    }
}

// A text set by SetDisplay wins. Without one, a row whose visual is no text gives an empty string.
QString ScrollListItem::Display() const {
    const Ref<TextResource> text = Text();
    return _display.isEmpty() && text ? text->Text() : _display;
}

int ScrollListItem::CompareTo(const ScrollListItem& other) const {
    return Display().compare(other.Display(), Qt::CaseInsensitive);
}

bool ScrollListItem::FontIsEmoji() const {
    const Ref<ScrollList> list = List();
    return list && list->Font() && list->Font()->Font() == FontResource::Emoji();
}

// How it looks

void ScrollListItem::SetActive(bool shown) {
    _shown = shown;
    // Two switches decide together: the owner's wish and whether the row is in view. Scrolling a
    // hidden row into view therefore doesn't show it.
    NativeSprite::SetActive(_shown && _inView);
}

void ScrollListItem::SetInView(bool inView) {
    _inView = inView;
    NativeSprite::SetActive(_shown && _inView);
}

void ScrollListItem::SetSelected(bool selected) {
    _selected = selected;
    SetBackColor(selected ? _selectedBackColor : Colors::White());
    // A colour from SetForeground stays through selecting and unselecting; otherwise the text
    // turns white on the selected background and back again.
    if (_visual && !_foreground && !FontIsEmoji())
        _visual->SetColor(selected ? Colors::White() : LookAndFeel::Colors::TextAndCaptions::Color());
}

void ScrollListItem::SetSelectedBackColor(Quenlow::Color color) {
    _selectedBackColor = FontIsEmoji() ? Colors::Yellow() : color;
    // Selecting it again as it is paints the new colour at once.
    SetSelected(Selected());
}

void ScrollListItem::SetIconColor(Quenlow::Color color) {
    if (_icon)
        _icon->SetBackColor(color);
}

void ScrollListItem::SetForeground(std::optional<Quenlow::Color> color) {
    if (FontIsEmoji())
        return;
    // Has to be stored before SetSelected runs, which picks the usual colour only when none is set
    // here.
    _foreground = color;
    if (color)
        _visual->SetColor(*color);
    else
        SetSelected(Selected());
}

// Presses

void ScrollListItem::OnMouseDown(Point mouse, int clicks) {
    _mouseDownPos = mouse;
    _mouseDownTime = Engine::Scene::Time();
    NativeSprite::OnMouseDown(mouse, clicks);
}

void ScrollListItem::OnMouseUp(Point mouse) {
    // Keeps the row alive to the end of the method, even if the click makes the list drop it.
    const Ref<ScrollListItem> self = this;
    NativeSprite::OnMouseUp(mouse);
    // Takes the time out, so one press gives at most one click, and a release without a press
    // gives none.
    const std::optional<TimeSpan> pressed = std::exchange(_mouseDownTime, {});
    const Point way = mouse - _mouseDownPos;
    // Each direction is measured by itself: 4 across and 4 down is still a click, 5 in either is
    // not. A press of exactly 500 ms is too long.
    if (!pressed || Engine::Scene::Time() - *pressed >= ClickTime || std::abs(way.X) >= ClickWay ||
        std::abs(way.Y) >= ClickWay)
        return;
    if (const Ref<ScrollList> list = List())
        list->OnClickItem(*this);
}

void ScrollListItem::Purge() {
    // The list may hold the last other reference and gives it up in Remove; this one keeps the row
    // until the base is done.
    const Ref<ScrollListItem> self = this;
    if (const Ref<ScrollList> list = List())
        list->Remove(this, true);
    NativeSprite::Purge();
}

void ScrollListItem::OnDestroyed() {
    _icon = nullptr;
    _info = nullptr;
    NativeSprite::OnDestroyed();
}

}
