/*
 * Makes a tick line from the embedded on and off pictures and copies a preference into the
 * selection, and back again only when PreferenceUpdate runs.
 */
#include "controls/CheckBox.h"

#include "framework/FontDef.h"
#include "framework/View.h"
#include "resources/Embedded.h"
#include "users/Preference.h"

namespace Quenlow {

CheckBox::~CheckBox() = default;

void CheckBox::Init(View& view, TextResource* caption, FontDef* font, std::optional<Quenlow::Color> color) {
    DialogItem::Init(view, *Embedded::CheckOn(), *Embedded::CheckOff(), caption, -1, font, color);
}

void CheckBox::Init(IDialogItemOwner& owner, TextResource* caption, double maxWidth) {
    DialogItem::Init(owner, *Embedded::CheckOn(), *Embedded::CheckOff(), caption, maxWidth);
}

void CheckBox::SetPreference(BoolPreference& preference) {
    _preference = &preference;
    SetSelected(preference.Value());
}

bool CheckBox::PreferenceChanged() const {
    // Compares the present values, so ticking and unticking again counts as no change; without a
    // preference the base class alone decides.
    return (_preference && _preference->Value() != Selected()) || DialogItem::PreferenceChanged();
}

void CheckBox::PreferenceUpdate() {
    if (_preference)
        _preference->SetValue(Selected());
    DialogItem::PreferenceUpdate();
}

}
