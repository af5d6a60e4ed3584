/*
 * Keeps a caption and its control side by side. PlaceControl moves the control to the caption,
 * Follow moves the caption to the control, and both use the spacing stored by SetLabel. Without a
 * label these calls do nothing.
 */
#include "controls/SideCaption.h"

#include "controls/NativeControl.h"
#include "framework/Text.h"
#include "geometry/RectUtils.h"

#include <algorithm>

namespace Quenlow {

double SideCaption::DefaultSpacing(const FontDef* font) {
    return font ? font->Height() : 0;
}

void SideCaption::SetLabel(Text* label, double spacing) {
    _spacing = spacing;
    // The caption before is purged, unless the same one is given again, which changes just the
    // spacing.
    if (const Ref<Text> before = std::exchange(_label, label); before && before != label)
        before->Purge();
}

void SideCaption::PlaceControl(NativeControl& control) const {
    if (!_label)
        return;
    // Both need the same parent, since the position is reckoned from the caption's own.
    if (control.Parent() != _label->Parent())
        control.SetParent(_label->Parent());
    // A control much higher than its caption could end up above the top: 40 high beside a caption
    // 16 high at 2, it would be centred at -10 and goes to 0 instead.
    const double y = RectUtils::Centered(control.Height(), _label->Y(), _label->Height());
    control.Place(_label->Bounds().Right() + _spacing, std::max(0.0, y), _label->Z());
}

void SideCaption::Follow(const NativeControl& control) const {
    if (_label)
        _label->Place(control.X() - _label->Width() - _spacing,
                      RectUtils::Centered(_label->Height(), control.Y(), control.Height()));
}

void SideCaption::SetActive(bool active) const {
    // Paler rather than grey: dialogs have light and dark backgrounds.
    if (_label)
        _label->SetOpacity(active ? 1 : 0.5);
}

void SideCaption::SetVisible(bool visible) const {
    if (_label)
        _label->SetVisible(visible);
}

void SideCaption::SetRolloverHelp(TextResource* help) const {
    if (_label)
        _label->SetRolloverHelp(help);
}

void SideCaption::Purge() {
    SetLabel(nullptr, 0);
}

}
