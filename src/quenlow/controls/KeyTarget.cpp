/*
 * Puts a transparent control that ignores the mouse over an item that can be scanned, found again
 * among the item's children or made on demand, and passes a key press on to the item's ScanSelect.
 */
#include "controls/KeyTarget.h"

#include "geometry/Colors.h"
#include "host/IScannable.h"
#include "host/KeyEvent.h"

namespace Quenlow {

void KeyTarget::Init(NativeSprite& item) {
    NativeControl::Init(*item.Owner(), *CreateImage());
    _item = dynamic_cast<IScannable*>(&item);
    SetBackColor(Colors::Transparent());
    SetIgnoreMouse(true);
    SetSize(item.Size());
    MoveWith(&item, 0, 0, 0);
}

Ref<KeyTarget> KeyTarget::Of(NativeSprite& item) {
    for (const Ref<NativeElement>& child : item.ChildElements())
        if (const Ref<KeyTarget> target = child.As<KeyTarget>())
            return target;
    return Make<KeyTarget>(item);
}

bool KeyTarget::Active() const {
    const Ref<IScannable> item = _item.Live();
    return item && item->WantsToScan();
}

bool KeyTarget::OnFocusedKeyDown(KeyDownEvent& key) {
    const Ref<IScannable> item = _item.Live();
    if (!item || !key.IsPress())
        return false;
    // Kept before ScanSelect, which may take the item away; from then on Place() answers with
    // these bounds.
    _chosenAt = ActualBounds();
    item->ScanSelect();
    return true;
}

}
