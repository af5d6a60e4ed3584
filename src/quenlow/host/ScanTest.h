#pragma once

#include "controls/ModalDialog.h"

namespace Quenlow {

/// Nine buttons that show how switch scanning goes through groups: one by one, or a box at a time.
class ScanTest : public ModalDialog {
public:
    void Init(Quenlow::Window& window);
};

}
