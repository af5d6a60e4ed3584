/*
 * Moves the focus through a ring of text boxes, which are held weakly in the order in which they
 * were added.
 */
#include "controls/TextBoxGroup.h"

#include "controls/TextBox.h"
#include "geometry/NumberUtils.h"

#include <algorithm>

namespace Quenlow {

void TextBoxGroup::AddTextBoxes(const std::vector<Ref<TextBox>>& boxes) {
    _textBoxes.insert(_textBoxes.end(), boxes.begin(), boxes.end());
}

void TextBoxGroup::TabToNextTextBox(bool isShifted) {
    // Boxes that are gone or destroyed drop out first, so that `box->` below never meets a null
    // one.
    std::erase_if(_textBoxes, [](const Weak<TextBox>& box) { return !box.Live(); });
    if (_textBoxes.empty())
        return;
    const auto current =
        std::find_if(_textBoxes.begin(), _textBoxes.end(), [](const Weak<TextBox>& box) { return box->HasFocused(); });
    int next = 0;
    if (current != _textBoxes.end()) {
        (*current)->RemoveFocus();
        const int index = int(current - _textBoxes.begin());
        // With three boxes, stepping back from the first asks for -1, which has to become 2; the
        // built-in % would leave it at -1.
        next = NumberUtils::ActualModulo(index + (isShifted ? -1 : 1), int(_textBoxes.size()));
    }
    _textBoxes[size_t(next)]->Focus();
}

void TextBoxGroup::RemoveFocusFromAll() {
    for (const Weak<TextBox>& box : _textBoxes)
        if (const Ref<TextBox> live = box.Live())
            live->RemoveFocus();
}

}
