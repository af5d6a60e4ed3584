#pragma once

#include "host/BaseEvent.h"
#include "host/CommandInfo.h"

#include <stdexcept>

namespace Quenlow {

/// A command on its way. It keeps the object that the command is about.
class CommandEvent : public BaseEvent {
public:
    void Init(const CommandInfo& command) {
        BaseEvent::Init();
        if (!command)
            throw std::invalid_argument("command");
        _command = command;
        _about = command.As<Object>();
    }

    const CommandInfo& Command() const { return _command; }

private:
    CommandInfo _command;
    Ref<Object> _about;
};

}
