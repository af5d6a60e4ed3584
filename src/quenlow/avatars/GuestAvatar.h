#pragma once

#include "controls/ModalDialog.h"

namespace Quenlow {

class AvatarPane;
class LoginSwitches;

/// Before a guest plays, he picks what he looks like.
class GuestAvatar : public ModalDialog {
public:
    /// The command is queued after OK.
    void Init(Quenlow::Window& window, const CommandInfo& finish);

    bool HandleCommand(const CommandInfo& info) override;

protected:
    /// Leads back to the log-in.
    void OnCloseButton() override;

private:
    void OnPicked();

    CommandInfo _finish;
    Ref<AvatarPane> _looks;
    Ref<Button> _ok;
    Ref<LoginSwitches> _switches;
};

}
