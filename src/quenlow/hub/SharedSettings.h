#pragma once

#include "hub/HubRun.h"

namespace Quenlow {

class AvatarPreferences;
class Preferences;
class SystemPreferences;

/// Settings that follow a student, or an account's rules, from device to device. Each side knows when it was changed
/// last, and the later one wins. A hub that doesn't answer leaves both as they are.
class SharedSettings {
public:
    // Both directions. Nothing happens for who isn't on the hub.
    static Engine::Routine Exchange(Ref<Preferences> student, Ref<HubRun> run);
    static Engine::Routine Exchange(Ref<SystemPreferences> device, Ref<HubRun> run);
    static Engine::Routine Exchange(Ref<AvatarPreferences> look, Ref<HubRun> run);

    // After a change on this device; values and student are those of this moment.
    static Engine::Routine Send(Preferences& student, bool common, bool program, Ref<HubRun> run);
    static Engine::Routine Send(SystemPreferences& device, Ref<HubRun> run);
};

}
