/*
 * Holds one icon and keeps it scaled and placed inside a cell of a parent element. The SetIcon
 * overloads make, reuse or take over a sprite, and Attach hands it the parent and the stored
 * opacity. Setters that alter the rectangle or the fit end in ForceUpdate, which remembers the
 * rectangle used, so that UpdateIcon can later tell whether the parent or cell has changed.
 */
#include "framework/IconCell.h"

#include "framework/FontDef.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "resources/SpriteResource.h"
#include "resources/TextResource.h"

#include <cmath>

namespace Quenlow {

void IconCell::Init(NativeElement& parent, const Rect& bounds) {
    _parent = &parent;
    _cell.Bounds = bounds;
}

void IconCell::Init(NativeElement& parent, const Quenlow::Cell& cell) {
    _parent = &parent;
    _cell = cell;
}

Rect IconCell::Bounds() const {
    // Worked out on each call, so a cell without bounds follows the size of its parent.
    return _cell.Bounds.IsEmpty() && _parent ? Rect(_parent->Size()) : _cell.Bounds;
}

Rect IconCell::IconBounds() const {
    // Padding comes off first; the scale then applies to what is left.
    return Bounds().PaddedBounds(_padding).ScaledBounds(_boundsScale);
}

Ref<View> IconCell::Owner() const {
    const Ref<NativeElement> parent = _parent.Lock();
    if (!parent)
        return nullptr;
    const Ref<View> owner = parent->Owner();
    // A parent without an owner may itself be the view that new sprites need.
    return owner ? owner : parent.As<View>();
}

void IconCell::SetBounds(const Rect& bounds) {
    if (bounds == _cell.Bounds)
        return;
    _cell.Bounds = bounds;
    ForceUpdate();
}

void IconCell::SetFit(BoundsFit fit) {
    if (std::exchange(_fit, fit) != fit)
        ForceUpdate();
}

void IconCell::SetJustify(BoundsJustify justify) {
    if (std::exchange(_justify, justify) != justify)
        ForceUpdate();
}

void IconCell::SetPadding(const Quenlow::Padding& padding) {
    if (padding == _padding)
        return;
    _padding = padding;
    ForceUpdate();
}

void IconCell::SetBoundsScale(double scale) {
    constexpr double Noticeable = 0.01;
    // Compares with the last accepted scale, so small steps add up: from 1, 1.005 is ignored but
    // 1.02 is taken.
    if (std::abs(scale - _boundsScale) <= Noticeable)
        return;
    _boundsScale = scale;
    ForceUpdate();
}

void IconCell::SetZ(int z) {
    _z = z;
    if (_icon)
        _icon->SetZ(z);
}

void IconCell::SetOpacity(double opacity) {
    _opacity = opacity;
    if (_icon)
        _icon->SetOpacity(opacity);
}

void IconCell::Attach(NativeSprite& icon, bool ignoreMouse) {
    _icon = &icon;
    icon.SetParent(_parent.Get());
    icon.SetOpacity(_opacity);
    icon.SetIgnoreMouse(ignoreMouse);
    ForceUpdate();
}

void IconCell::SetIcon(SpriteResource* picture, bool ignoreMouse) {
    if (!picture) {
        PurgeIcon();
        return;
    }
    // A picture can be swapped inside an existing sprite, but not inside a Text, which has to be
    // replaced.
    if (_icon && !_icon.As<Text>()) {
        _icon->SetResource(picture);
        ForceUpdate();
        return;
    }
    PurgeIcon();
    if (const Ref<View> owner = Owner())
        Attach(*Make<Sprite>(*owner, *picture), ignoreMouse);
}

void IconCell::SetIcon(TextResource* text, FontDef* font, std::optional<Color> color,
                       std::optional<TextJustify> justify) {
    // A text already shown keeps its colour and justification unless new ones are given.
    if (const Ref<Text> shown = _icon.As<Text>()) {
        shown->SetValue(text);
        shown->SetFont(font);
        if (color)
            shown->SetColor(*color);
        if (justify)
            shown->SetTextJustify(*justify);
        ForceUpdate();
        return;
    }
    PurgeIcon();
    const Ref<View> owner = Owner();
    if (!owner)
        return;
    const Ref<Text> shown = Make<Text>(*owner, text, font, color);
    shown->SetTextJustify(justify.value_or(TextJustify::Center));
    Attach(*shown, true);
}

void IconCell::SetIcon(NativeSprite* icon, bool ignoreMouse) {
    const Ref<NativeSprite> next = icon;
    // Passing the icon already held must not purge it; it is only attached again.
    if (next != _icon)
        PurgeIcon();
    if (next)
        Attach(*next, ignoreMouse);
}

void IconCell::PurgeIcon() {
    // The member is emptied before Purge runs, so the cell no longer refers to an icon that is
    // ending.
    if (const Ref<NativeSprite> icon = std::exchange(_icon, nullptr))
        icon->Purge();
}

void IconCell::ForceUpdate() {
    _iconBounds = IconBounds();
    if (_icon)
        _icon->PlaceWithBounds(*_iconBounds, _z, _fit, _justify);
}

void IconCell::UpdateIcon() {
    // Only the rectangle is compared. After the icon's own size changes, ForceUpdate is needed.
    if (_icon && !(_iconBounds && *_iconBounds == IconBounds()))
        ForceUpdate();
}

}
