#pragma once

#include "controls/DialogItem.h"

namespace Quenlow {

class BoolPreference;

/// A line that is ticked or not, each for itself.
class CheckBox : public DialogItem {
public:
    /// Without font or colour it takes those of the view.
    void Init(View& view, TextResource* caption, FontDef* font = nullptr, std::optional<Quenlow::Color> color = {});
    /// Placed by its owner. A caption that is too long for the width breaks into lines.
    void Init(IDialogItemOwner& owner, TextResource* caption, double maxWidth = -1);

    Ref<BoolPreference> Preference() const { return _preference; }
    /// Shows the setting; `PreferenceUpdate` stores the choice in it.
    void SetPreference(BoolPreference& preference);
    bool PreferenceChanged() const override;
    void PreferenceUpdate() override;

protected:
    ~CheckBox() override;

private:
    Ref<BoolPreference> _preference;
};

}
