/*
 * Picks the radio buttons and check boxes out of an owner's children by their type, and finds the
 * selected radio button among them.
 */
#include "controls/IDialogItemOwner.h"

#include "controls/CheckBox.h"
#include "controls/RadioButton.h"

namespace Quenlow {

namespace {

// Keeps the order of the children and leaves out items that aren't a `T`.
template <class T>
std::vector<Ref<T>> Only(const std::vector<Ref<DialogItem>>& items) {
    std::vector<Ref<T>> found;
    for (const Ref<DialogItem>& item : items)
        if (const Ref<T> match = item.As<T>())
            found.push_back(match);
    return found;
}

}

std::vector<Ref<RadioButton>> IDialogItemOwner::GetRadios() const {
    return Only<RadioButton>(Children());
}

std::vector<Ref<CheckBox>> IDialogItemOwner::GetCheckBoxes() const {
    return Only<CheckBox>(Children());
}

// If several were on, the first would win.
Ref<RadioButton> IDialogItemOwner::RadioPos() const {
    for (const Ref<RadioButton>& radio : GetRadios())
        if (radio->Selected())
            return radio;
    return nullptr;
}

}
