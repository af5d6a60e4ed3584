#pragma once

#include "hub/HubRun.h"

namespace Quenlow {

class AvatarPreferences;
class Preferences;
class SystemPreferences;

/// Settings that follow a student, or an account's rules, from device to device. They are joined one by one: what was
/// changed on this device since the last exchange counts, and everything else is the hub's. So nobody's change undoes
/// another's. A hub that doesn't answer leaves both sides as they are.
class SharedSettings {
public:
    // Both directions. Nothing happens for who isn't on the hub.
    static Engine::Routine Exchange(Ref<Preferences> student, Ref<HubRun> run);
    static Engine::Routine Exchange(Ref<SystemPreferences> device, Ref<HubRun> run);
    static Engine::Routine Exchange(Ref<AvatarPreferences> look, Ref<HubRun> run);

    // After a change on this device. What is new on the hub waits for the next exchange: the settings are in use.
    static Engine::Routine Send(Ref<Preferences> student, bool common, bool program, Ref<HubRun> run);
    static Engine::Routine Send(Ref<SystemPreferences> device, Ref<HubRun> run);
    static Engine::Routine Send(Ref<AvatarPreferences> look, Ref<HubRun> run);
    /// Gives the look to another student on the hub, whatever that one has chosen.
    static Engine::Routine SendTo(QString studentId, Ref<AvatarPreferences> look, Ref<HubRun> run);
};

}
