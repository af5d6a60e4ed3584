#pragma once

#include "host/CommandInfo.h"

namespace Quenlow {

/// Is offered every command until somebody handles it.
class ICommandHandler {
public:
    virtual ~ICommandHandler() = default;
    /// True when the command was handled; nobody else is asked then.
    virtual bool HandleCommand(const CommandInfo& command) = 0;
};

}
