/*
 * Takes the place of a hub where none is wanted: uploads do nothing, and its routines end at once.
 */
#pragma once

#include "users/HubSync.h"

namespace Quenlow {

/// A hub that keeps nothing.
class NoHub : public HubSync {
public:
    void Init() {}
    void UploadSettings(Preferences&, bool, bool) override {}
    void UploadSettings(SystemPreferences&) override {}
    Engine::Routine EnterStudent(Ref<UserIcon>) override { return Nothing(); }
    static Engine::Routine Nothing() { co_return; }
};

}
