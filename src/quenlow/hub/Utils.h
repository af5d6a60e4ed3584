#pragma once

#include "hub/HubScript.h"

namespace Quenlow {

/// What else the hub tells.
class Utils {
public:
    /// The network address from which the hub sees this device, or an error, in one call.
    static Ref<Engine::RunningRoutine> GetIp(HubScript::Result result);
    static Engine::Routine GetIpEnumerator(HubScript::Result result);
};

}
