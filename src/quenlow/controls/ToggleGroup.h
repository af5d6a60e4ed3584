#pragma once

#include "core/Ref.h"

namespace Quenlow {

class DialogItem;

/// Keeps at most one of several items on, like the station keys of an old radio.
class ToggleGroup : public Object {
public:
    void Init() {}

    /// Switches off the one that was on before.
    void SwitchTo(DialogItem& item);

private:
    Weak<DialogItem> _on;
};

}
