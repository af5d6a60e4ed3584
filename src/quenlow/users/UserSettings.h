#pragma once

#include "controls/ModalDialog.h"

namespace Quenlow {

class TabControl;

/// All settings of the current student, or the guest's: the program's own pages, and one that every program has. They
/// are saved by OK, when all pages agree. On a family's device they are all that opens behind the password, so the way
/// out of the account on the hub is here, too.
class UserSettings : public ModalDialog {
public:
    void Init(Quenlow::Window& window);

    bool HandleCommand(const CommandInfo& info) override;
    void OnLayoutView(const Rect& visibleBounds) override;

private:
    void AddTabs();
    void PlaceButtons(const Rect& bounds);
    void Save();
    void LeaveHub();

    Ref<Button> _ok, _cancel;
    /// Null unless the student is a family's.
    Ref<Button> _logout;
    const CommandInfo _logoutConfirmed = CommandInfo::Create();
    Ref<TabControl> _tabs;
};

}
