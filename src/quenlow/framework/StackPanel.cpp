/*
 * Keeps sprites in an ordered list and places them one after another along one axis. The ways to
 * add a child all end in `Insert`, which attaches it, lays out the whole stack again and sizes the
 * panel to match. An optional border sprite follows that size through `OnBoundsChanged`.
 */
#include "framework/StackPanel.h"

#include "framework/Sprite.h"
#include "framework/View.h"
#include "geometry/Colors.h"
#include "resources/Embedded.h"

#include <algorithm>

namespace Quenlow {

void StackPanel::Init(View& owner, StackDirection direction, double padding, StackEdges edges,
                      std::optional<bool> centerStack, std::optional<Quenlow::Color> color,
                      std::optional<Quenlow::Color> borderColor) {
    NativeSprite::Init(owner, Quenlow::Size(1));
    SetBackColor(color.value_or(Colors::Transparent()));
    _color = owner.DefaultFontColor();
    Direction = direction;
    Padding = padding;
    Edges = edges;
    // Unless told otherwise, rows centre their children across the line and columns keep them at
    // the left edge.
    CenterStack = centerStack.value_or(direction == StackDirection::Horizontal);
    if (!borderColor)
        return;
    _border = Make<Sprite>(owner, *Embedded::Border1Px());
    _border->MoveWith(this, 0, 0, 1);
    _border->SetSize(Size());
    _border->SetBackColor(*borderColor);
    _border->SetIgnoreMouse(true);
}

void StackPanel::Add(NativeSprite* child) {
    Insert(child, _stack.size());
}

void StackPanel::AddAfter(NativeSprite* before, NativeSprite* after) {
    // Taken out first, so that the place found below is already right for the shorter list: in A B
    // C, putting A after C finds C at 1 and inserts at 2, giving B C A.
    std::erase(_stack, Ref<NativeSprite>(after));
    const auto at = std::find(_stack.begin(), _stack.end(), Ref<NativeSprite>(before));
    // If the neighbour is not in the stack, the child goes to the end; in `AddBefore` it goes to
    // the front.
    Insert(after, at == _stack.end() ? _stack.size() : size_t(at - _stack.begin()) + 1);
}

void StackPanel::AddBefore(NativeSprite* after, NativeSprite* before) {
    std::erase(_stack, Ref<NativeSprite>(before));
    const auto at = std::find(_stack.begin(), _stack.end(), Ref<NativeSprite>(after));
    Insert(before, at == _stack.end() ? 0 : size_t(at - _stack.begin()));
}

void StackPanel::Insert(NativeSprite* child, size_t position) {
    if (!child)
        return;
    // Holds the child while the stack lets go of its own reference.
    const Ref<NativeSprite> added = child;
    std::erase(_stack, added);
    child->MoveWith(this, 0, 0, 1);
    // `Add` takes the size before the child is removed, so adding one of three again asks for
    // place 3 in a list of two; the limit makes that the end.
    _stack.insert(_stack.begin() + std::ptrdiff_t(std::min(position, _stack.size())), added);
    if (Direction == StackDirection::Vertical)
        LayOutColumn();
    else
        LayOutRow();
}

void StackPanel::LayOutColumn() {
    double width = Edges.Left + Edges.Right;
    if (PreferredWidth() > width)
        width = PreferredWidth();
    else
        for (const Ref<NativeSprite>& child : _stack)
            width = std::max(width, child->Width());
    double y = Edges.Top;
    for (const Ref<NativeSprite>& child : _stack) {
        child->Place(CenterStack ? (width - child->Width()) / 2 : Edges.Left, y);
        y += child->Height() + Padding;
    }
    // Takes back the padding added after the last child. With edges of 5, padding 3 and heights 20
    // and 10, `y` ends at 41 and the panel is 43 high.
    SetSize({width, std::max(y + Edges.Bottom - Padding, PreferredHeight())});
}

void StackPanel::LayOutRow() {
    double height = 1;
    if (PreferredHeight() > height)
        height = PreferredHeight();
    else
        for (const Ref<NativeSprite>& child : _stack)
            height = std::max(height, child->Height());
    double x = Edges.Left;
    for (const Ref<NativeSprite>& child : _stack) {
        child->Place(x, CenterStack ? (height - child->Height()) / 2 : Edges.Top);
        x += child->Width() + Padding;
    }
    SetSize({std::max(x + Edges.Right - Padding, PreferredWidth()), height});
}

void StackPanel::SetPreferredWidth(double width) {
    _preferredWidth = width;
    // Resizes at once but does not move the children; they are placed anew with the next
    // insertion.
    SetWidth(width);
}

void StackPanel::SetPreferredHeight(double height) {
    _preferredHeight = height;
    SetHeight(height);
}

void StackPanel::SetColor(Quenlow::Color color) {
    _color = color;
    // Reaches the children present now; one added later keeps the colour it came with.
    for (const Ref<NativeSprite>& child : _stack)
        child->SetColor(color);
}

void StackPanel::OnBoundsChanged() {
    NativeSprite::OnBoundsChanged();
    // There is no border in a panel made without a border colour, nor before `Init` has created
    // it.
    if (_border)
        _border->SetSize(Size());
}

void StackPanel::OnDestroyed() {
    _stack.clear();
    _border = nullptr;
    NativeSprite::OnDestroyed();
}

}
