#pragma once

#include "core/Ref.h"
#include "geometry/Color.h"
#include "host/CommandInfo.h"

#include <vector>

namespace Quenlow {

class CheckBox;
class DialogItem;
class FontDef;
class RadioButton;
class TextResource;
class ToggleGroup;
class View;

/// Something that check boxes and radio buttons belong to: a group box, or the item whose details they are.
class IDialogItemOwner {
public:
    virtual ~IDialogItemOwner() = default;

    virtual Ref<CheckBox> AddCheckBox(TextResource* text) = 0;
    /// The first radio button is on from the start.
    virtual Ref<RadioButton> AddRadioButton(TextResource* text) = 0;
    virtual std::vector<Ref<DialogItem>> Children() const = 0;
    int GroupSize() const { return int(Children().size()); }

    /// Queued on the view when one of the items was changed, before the item's own command.
    virtual const CommandInfo& ChildSelectedCommand() const = 0;
    virtual void SetChildSelectedCommand(const CommandInfo& command) = 0;

    /// What makes the radio buttons exclude each other.
    virtual Ref<ToggleGroup> Group() const = 0;
    /// The radio button that is on; null when there is none.
    Ref<RadioButton> RadioPos() const;
    std::vector<Ref<RadioButton>> GetRadios() const;
    std::vector<Ref<CheckBox>> GetCheckBoxes() const;

    /// How far the items are indented.
    virtual double TabWidth() const = 0;
    // What new items take over.
    virtual Ref<FontDef> Font() const = 0;
    virtual Ref<View> Owner() const = 0;
    virtual Quenlow::Color Color() const = 0;
};

}
