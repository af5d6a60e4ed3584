/*
 * Keeps a line of a group in step with the others and with a setting. Switching on goes through
 * the group, and PreferenceUpdate writes the setting from whichever bound button is on.
 */
#include "controls/RadioButton.h"

#include "controls/ToggleGroup.h"
#include "framework/FontDef.h"
#include "framework/View.h"
#include "resources/Embedded.h"
#include "users/Preference.h"

namespace Quenlow {

RadioButton::~RadioButton() = default;

void RadioButton::Init(View& view, FontDef* font, TextResource* caption, Quenlow::Color color, double maxWidth) {
    DialogItem::Init(view, *Embedded::RadioOn(), *Embedded::RadioOff(), caption, maxWidth, font, color);
    _radioGroup = Group();
}

void RadioButton::Init(IDialogItemOwner& owner, TextResource* caption, double maxWidth) {
    DialogItem::Init(owner, *Embedded::RadioOn(), *Embedded::RadioOff(), caption, maxWidth);
    _radioGroup = owner.Group();
}

void RadioButton::SetRadioGroup(ToggleGroup* group) {
    _radioGroup = group;
    // A button that is on already must tell its new group, or the group wouldn't know which one to
    // switch off next.
    if (group && Selected())
        group->SwitchTo(*this);
}

void RadioButton::SetSelected(bool selected) {
    // The other one goes off first.
    if (selected && !Selected() && _radioGroup)
        _radioGroup->SwitchTo(*this);
    DialogItem::SetSelected(selected);
}

void RadioButton::PreferenceSet(Preference& preference, const QString& valueWhenSelected) {
    _preference = &preference;
    _valueWhenSelected = valueWhenSelected;
    // Goes through SetSelected, so the group takes part if it is set by now. Another value doesn't
    // switch the button off.
    if (preference.GetBaseValue() == valueWhenSelected)
        SetSelected(true);
}

bool RadioButton::PreferenceChanged() const {
    // Changed means that the button and the setting disagree. After a switch from one bound button
    // to another, both report it.
    return (_preference && (_preference->GetBaseValue() == _valueWhenSelected) != Selected()) ||
           DialogItem::PreferenceChanged();
}

void RadioButton::PreferenceUpdate() {
    // A button that is off has no value to write and leaves that to the one that is on.
    if (_preference && Selected()) {
        _preference->SetBaseValue(_valueWhenSelected);
        _preference->Refresh();
    }
    DialogItem::PreferenceUpdate();
}

}
