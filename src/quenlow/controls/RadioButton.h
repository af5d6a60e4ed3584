#pragma once

#include "controls/DialogItem.h"

namespace Quenlow {

class Preference;

/// One of several lines of which only one is on.
class RadioButton : public DialogItem {
public:
    /// On its own; radio buttons that are to exclude each other are given one `RadioGroup`.
    void Init(View& view, FontDef* font, TextResource* caption, Quenlow::Color color, double maxWidth = -1);
    /// Placed by its owner, in its owner's group.
    void Init(IDialogItemOwner& owner, TextResource* caption, double maxWidth = -1);

    Ref<ToggleGroup> RadioGroup() const { return _radioGroup; }
    void SetRadioGroup(ToggleGroup* group);
    void SetSelected(bool selected) override;

    /// Binds a setting and the text that it takes when this button is on. The button goes on if it has that already.
    void PreferenceSet(Preference& preference, const QString& valueWhenSelected);
    bool PreferenceChanged() const override;
    void PreferenceUpdate() override;

    /// The one that is on can't be chosen again.
    bool WantsToScan() const override { return DialogItem::WantsToScan() && !Selected(); }

protected:
    ~RadioButton() override;

    void Toggle() override { SetSelected(true); }
    bool Reports(bool selected) const override { return selected; }

private:
    Ref<ToggleGroup> _radioGroup;
    Ref<Preference> _preference;
    QString _valueWhenSelected;
};

}
