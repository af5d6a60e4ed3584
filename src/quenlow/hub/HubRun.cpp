/*
 * Sums up many requests in two flags that, once set, stay set for the whole run.
 */
#include "hub/HubRun.h"

#include "files/Error.h"

namespace Quenlow {

bool HubRun::Check(const HubReply& reply, const QString& what) {
    if (!reply.Failed())
        return true;
    _failed = true;
    // HubScript::Failure begins its text this way when the request failed with anything but an
    // HTTP error.
    _lost |= reply.error.startsWith("Network Error");
    Error::WriteLine(what + reply.error);
    return false;
}

}
