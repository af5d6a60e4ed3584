#pragma once

#include "hub/HubRun.h"

namespace Quenlow {

class Window;

/// Brings the students' minutes of use to the hub, and takes those months off the device that are there as a whole.
class UsageUpload {
public:
    static Engine::Routine SendAll(Ref<Window> window, Ref<HubRun> run);
};

}
