#pragma once

namespace Quenlow {

class KeyUpEvent;

/// Is told of every key that is let go.
class IKeyUpHandler {
public:
    virtual ~IKeyUpHandler() = default;
    virtual void HandleKeyUp(KeyUpEvent& key) = 0;
};

}
