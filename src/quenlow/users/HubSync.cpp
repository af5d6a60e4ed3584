#include "users/HubSync.h"

#include "engine/Scene.h"
#include "hub/HubRun.h"
#include "users/UserIcon.h"

namespace Quenlow {

namespace {

struct CurrentHub {
    Ref<HubSync> hub;
};

Engine::Routine Nothing() {
    co_return;
}

}

Ref<HubSync> HubSync::Current() {
    return Engine::Scene::State<CurrentHub>().hub;
}

void HubSync::SetCurrent(HubSync* hub) {
    Engine::Scene::State<CurrentHub>().hub = hub;
}

Engine::Routine HubSync::MeetStudent(Ref<UserIcon>, Ref<HubRun>) {
    return Nothing();
}

Engine::Routine HubSync::AskPassword(const QString&, std::shared_ptr<bool>) {
    return Nothing();
}

}
