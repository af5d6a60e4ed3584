#pragma once

#include "controls/InputBox.h"

#include <vector>

namespace Quenlow {

class ScrollList;
class UserIcon;

/// Asks for the name under which a group of students is saved. Picking one of the saved groups takes its name and
/// replaces it.
class SaveClass : public InputBox {
public:
    void Init(Quenlow::Window& window, const std::vector<Ref<UserIcon>>& users);

    bool HandleCommand(const CommandInfo& info) override;

protected:
    bool ValidateInput(const QString& input, Ref<TextResource>& message) override;
    bool OnOk(const QString& input) override;

private:
    void AddList(const QStringList& groups);

    std::vector<Ref<UserIcon>> _users;
    /// Null when no group has been saved yet.
    Ref<ScrollList> _groups;
};

}
