#pragma once

#include "controls/ModalDialog.h"

namespace Quenlow {

class TabControl;

/// All settings of the current student, or the guest's: the program's own pages, and one that every program has. They
/// are saved by OK, when all pages agree.
class UserSettings : public ModalDialog {
public:
    void Init(Quenlow::Window& window);

    bool HandleCommand(const CommandInfo& info) override;
    void OnLayoutView(const Rect& visibleBounds) override;

private:
    void AddTabs();
    void PlaceButtons(const Rect& bounds);
    void Save();

    Ref<Button> _ok, _cancel;
    Ref<TabControl> _tabs;
};

}
