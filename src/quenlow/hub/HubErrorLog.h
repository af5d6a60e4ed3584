#pragma once

#include "engine/Routine.h"

#include <QString>

namespace Quenlow {

/// The maker's list of what went wrong on all devices: each error of a version once, with how often it was met.
class HubErrorLog {
public:
    static Engine::Routine LogErrorToHub(QString hubId, QString version, QString error);
};

}
