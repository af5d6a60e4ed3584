#pragma once

#include "controls/NativeControl.h"

namespace Quenlow {

class IScannable;

/// Lies over something that is no control, but can be chosen with a switch, such as a coin on the table: so Tab finds
/// it and Enter chooses it.
class KeyTarget : public NativeControl {
public:
    void Init(NativeSprite& item);
    /// The one that lies over the item; it is made when it is needed.
    static Ref<KeyTarget> Of(NativeSprite& item);

    bool Active() const override;
    bool OnFocusedKeyDown(KeyDownEvent& key) override;
    /// Where Tab comes by. Once Enter has chosen the item, it may leave, like a coin that is paid; its place stays.
    Rect Place() const { return _chosenAt.value_or(Parent()->ActualBounds()); }

    Ref<IScannable> Item() const { return _item.Live(); }

protected:
    Ref<IScannable> SpokenItem() override { return Item(); }

private:
    Weak<IScannable> _item;
    std::optional<Rect> _chosenAt;
};

}
