#pragma once

namespace Quenlow {

class MoveEvent;

/// Is told of every sprite whose announced move has ended.
class IMoveHandler {
public:
    virtual ~IMoveHandler() = default;
    virtual void MoveEnd(MoveEvent& move) = 0;
};

}
