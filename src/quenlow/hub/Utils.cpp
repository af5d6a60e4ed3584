#include "hub/Utils.h"

#include "engine/Scene.h"
#include "users/Deployment.h"

namespace Quenlow {

Ref<Engine::RunningRoutine> Utils::GetIp(HubScript::Result result) {
    return Engine::Scene::RunRoutine(GetIpEnumerator(std::move(result)));
}

Engine::Routine Utils::GetIpEnumerator(HubScript::Result result) {
    const Engine::HttpForm form{{{"Security", KOPARI_HUB_SECURITY}}, {}, {}};
    return HubScript::Text("/utils/getip.php", form, std::move(result), HubScript::ErrorText::PageOnly);
}

}
