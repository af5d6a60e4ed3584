#pragma once

#include "hub/HubRequest.h"

namespace Quenlow {

/// One exchange with the hub, over many requests: whether all that was to be said was said.
class HubRun : public Object {
public:
    void Init() {}

    /// Notes how a request ended, and logs what went wrong behind `what`. True when the hub did as it was asked.
    bool Check(const HubReply& reply, const QString& what);

    /// Something wasn't sent, or an answer is missing: nobody may be deleted for not being in the answers.
    bool Failed() const { return _failed; }
    void SetFailed() { _failed = true; }
    /// There is no network any more, or nobody wants to wait any longer: nothing new is begun.
    bool Lost() const { return _lost; }
    void SetLost() { _failed = _lost = true; }

private:
    bool _failed = false, _lost = false;
};

}
