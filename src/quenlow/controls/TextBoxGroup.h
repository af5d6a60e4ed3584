#pragma once

#include "core/Ref.h"

#include <vector>

namespace Quenlow {

class TextBox;

/// Text boxes that are filled in one after the other, wherever they stand.
class TextBoxGroup : public Object {
public:
    void Init() {}

    void AddTextBoxes(const std::vector<Ref<TextBox>>& boxes);
    /// From the box that is being typed in to the next one, or back; past the end it starts over.
    void TabToNextTextBox(bool isShifted);
    void RemoveFocusFromAll();

private:
    std::vector<Weak<TextBox>> _textBoxes;
};

}
