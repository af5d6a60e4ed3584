/*
 * Draws a frame around a heading and stacks controls below it, with `_autoY` as the running
 * position. `Init` measures the heading and decides for width and height separately whether they
 * are fixed or grow. Each automatic placement moves `_autoY` on through `Grow`, which enlarges the
 * growing sides, and a change of bounds redraws the frame. Settings are checked and stored by
 * walking the child elements, nested groups included.
 */
#include "controls/GroupBox.h"

#include "controls/CheckBox.h"
#include "controls/RadioButton.h"
#include "controls/ToggleGroup.h"
#include "framework/FontDef.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "geometry/RectUtils.h"

#include <algorithm>

namespace Quenlow {

void GroupBox::Init(View& owner, TextResource* caption, FontDef* font, Quenlow::Color color, double width,
                    double height) {
    CanvasSprite::Init(owner, width, height);
    _font = font;
    _color = color;
    _toggleGroup = Make<ToggleGroup>();
    _header = Make<Text>(owner, caption, font, color);
    _header->SetPadding(HeaderPadding);
    _header->MoveWith(this, HeaderSpacing, 0, 1);

    _borderY = _header->Height() / 2;
    _padding = {_borderY, 0, _borderY, _borderY};
    _autoY = _header->Height() + _padding.Top;
    const double leastWidth = _header->Bounds().Right() + HeaderSpacing;
    const double leastHeight = _header->Height() + _padding.Height();
    // Decided once, from the size asked for: 0 is below the least size and grows, while a size
    // equal to the least one stays fixed.
    _autoWidth = width < leastWidth;
    _autoHeight = height < leastHeight;
    SetSize({std::max(width, leastWidth), std::max(height, leastHeight)});
}

void GroupBox::Init(View& owner, TextResource* caption, double width, double height) {
    Init(owner, caption, owner.DefaultFont(), owner.DefaultFontColor(), width, height);
}

void GroupBox::Init(GroupBox& owner, TextResource* caption, double width, double height) {
    Init(*owner.Owner(), caption, owner.Font(), owner.Color(), width, height);
    // Comes after the group's own `Init`, because the outer group reserves the height that this
    // one has now.
    owner.AutoPlace(*this, 0);
}

void GroupBox::AutoPlace(NativeSprite& child, double childSpacing) {
    // The spacing counts above and below: from 40, a child 20 high with spacing 5 lands at 45 and
    // leaves `_autoY` at 70. Two such neighbours are thus 10 apart.
    _autoY += childSpacing;
    child.MoveWith(this, _padding.Left, _autoY, 1);
    Grow(child, child.Height() + childSpacing);
}

Ref<Text> GroupBox::AutoPlaceWithCaption(NativeSprite& child, TextResource* caption, double captionSpacing,
                                         double childSpacing) {
    const Ref<Text> label = Make<Text>(*Owner(), caption, Font(), Color());
    // The taller of the two sets the line height and the other is centred in it: in a line at 40,
    // a caption 20 high beside a control 30 high starts at 45. The caption is placed first, since
    // the control's position follows from its right edge.
    const double line = std::max(label->Height(), child.Height());
    _autoY += childSpacing;
    label->MoveWith(this, _padding.Left, RectUtils::Centered(label->Height(), _autoY, line), 1);
    child.MoveWith(this, label->Bounds().Right() + captionSpacing, RectUtils::Centered(child.Height(), _autoY, line),
                   1);
    Grow(child, line + childSpacing);
    return label;
}

void GroupBox::Grow(const NativeSprite& child, double lineHeight) {
    // Must move on before the height is set, which is measured from it. The width only ever grows
    // here.
    _autoY += lineHeight;
    if (_autoWidth)
        SetWidth(std::max(Width(), child.Bounds().Right() + _padding.Right));
    if (_autoHeight)
        SetHeight(_autoY + _padding.Bottom);
}

Ref<Text> GroupBox::AddText(TextResource* text) {
    return Make<Text>(*this, text);
}

Ref<CheckBox> GroupBox::AddCheckBox(TextResource* text) {
    return Make<CheckBox>(*this, text);
}

Ref<RadioButton> GroupBox::AddRadioButton(TextResource* text) {
    // Looked up before the new button is made, so that it can't count itself.
    const bool isFirst = GetRadios().empty();
    const Ref<RadioButton> radio = Make<RadioButton>(*this, text);
    radio->SetSelected(isFirst);
    return radio;
}

// Looks at direct children only; the items of a nested group belong to that group.
std::vector<Ref<DialogItem>> GroupBox::Children() const {
    std::vector<Ref<DialogItem>> items;
    for (const Ref<NativeElement>& child : ChildElements())
        if (const Ref<DialogItem> item = child.As<DialogItem>())
            items.push_back(item);
    return items;
}

// The mouse flag is the only record of the state, and `Active` reads it back.
void GroupBox::SetActive(bool active) {
    SetIgnoreMouse(!active);
    SetOpacity(active ? 1 : 0.5);
}

bool GroupBox::PreferenceChanged() const {
    return std::ranges::any_of(ChildElements(), [](const Ref<NativeElement>& child) {
        const Ref<DialogItem> item = child.As<DialogItem>();
        const Ref<GroupBox> group = child.As<GroupBox>();
        return (item && item->PreferenceChanged()) || (group && group->PreferenceChanged());
    });
}

void GroupBox::StoreSettings(const NativeElement& parent) {
    for (const Ref<NativeElement>& child : parent.ChildElements())
        if (const Ref<DialogItem> item = child.As<DialogItem>())
            item->PreferenceUpdate();
        else if (child.As<GroupBox>())
            StoreSettings(*child);
}

void GroupBox::OnBoundsChanged() {
    CanvasSprite::OnBoundsChanged();
    DrawFrame();
}

void GroupBox::DrawFrame() {
    // The line runs from the heading's left edge round the left, bottom and right sides to the
    // heading's right edge. The last column and row are `w - 1` and `h - 1`: in a frame of 100 by
    // 60 the lower left corner is cut from (0, 58) to (1, 59).
    const double w = Width(), h = Height(), top = _borderY;
    Clear(w, h);
    // The corners are cut, and the upper line leaves a gap for the heading.
    Canvas()->AddPolygon({{_header->X(), top},
                          {1, top},
                          {0, top + 1},
                          {0, h - 2},
                          {1, h - 1},
                          {w - 2, h - 1},
                          {w - 1, h - 2},
                          {w - 1, top + 1},
                          {w - 2, top},
                          {_header->Bounds().Right(), top}},
                         BorderColor(), 1, false);
}

}
