/*
 * Deselects the item that was on when another takes its place; choosing the same one again leaves
 * it on.
 */
#include "controls/ToggleGroup.h"

#include "controls/DialogItem.h"

namespace Quenlow {

void ToggleGroup::SwitchTo(DialogItem& item) {
    const Ref<DialogItem> before = _on.Live();
    _on = &item;
    if (before && before.Get() != &item)
        before->SetSelected(false);
}

}
