#pragma once

#include "controls/MessageBox.h"

namespace Quenlow {

class UserIcon;

/// Asks the teacher before a student is deleted with all that belongs to him. Yes queues the command that does it.
class DeleteUser : public MessageBox {
public:
    void Init(Quenlow::Window& window, const UserIcon& user, const CommandInfo& confirmed);
};

}
