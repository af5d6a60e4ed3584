#pragma once

namespace Quenlow {

class BaseEvent;

/// Is offered events that no other kind of handler is for.
class IEventHandler {
public:
    virtual ~IEventHandler() = default;
    /// True when the event was handled; nobody else is asked then.
    virtual bool HandleEvent(BaseEvent& event) = 0;
};

}
