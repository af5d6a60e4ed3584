#pragma once

#include "controls/ModalDialog.h"

#include <vector>

namespace Quenlow {

class ScrollList;
class UserIcon;

/// Takes the group that a teacher has picked.
class ILoadClassHandler {
public:
    virtual ~ILoadClassHandler() = default;
    /// The group comes in place of the one before.
    virtual void LoadClass(const std::vector<Ref<UserIcon>>& users) = 0;
};

/// The list of the saved groups, where a teacher loads one or deletes it.
class LoadClass : public ModalDialog {
public:
    void Init(Quenlow::Window& window, ILoadClassHandler& handler);

    bool HandleCommand(const CommandInfo& info) override;

private:
    void AddList();
    void AddButtons();
    void LoadSelected();
    void AskToDelete(const QString& group);
    void DeleteSelected();
    void RefreshButtons();

    Weak<ILoadClassHandler> _handler;
    Ref<ScrollList> _groups;
    Ref<Button> _ok, _cancel, _delete;
    CommandInfo _deleteConfirmed = CommandInfo::Create();
};

}
