#pragma once

#include "hub/HubRun.h"

namespace Quenlow {

class Results;
class Window;

/// Brings to the hub what students did. Each line of a run is sent once; what the hub has got stands in the run's file,
/// so that a broken upload goes on where it stopped.
class ResultsUpload {
public:
    static Engine::Routine Send(Ref<Results> results, Ref<HubRun> run);
    /// All runs of all students on this device.
    static Engine::Routine SendAll(Ref<Window> window, Ref<HubRun> run);
};

}
