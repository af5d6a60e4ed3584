#pragma once

#include "controls/ModalDialog.h"

namespace Velloro {

class Trip;

/// The plan of the mall. Its stores are buttons that lead there; closed ones are faint.
class MallMap : public Quenlow::ModalDialog {
public:
    void Init(Quenlow::Window& owner, const Trip& trip);

    bool HandleCommand(const Quenlow::CommandInfo& command) override;

private:
    const Quenlow::CommandInfo _choose = Quenlow::CommandInfo::Create();
};

}
