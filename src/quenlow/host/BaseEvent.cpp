/*
 * Stamps events with the scene's time and holds them back until their delay has passed.
 */
#include "host/BaseEvent.h"

#include "engine/Scene.h"

namespace Quenlow {

void BaseEvent::Init() {
    _when = Engine::Scene::Time();
}

bool BaseEvent::IsReadyToHandle() const {
    return _delay == TimeSpan::zero() || Engine::Scene::Time() - _when >= _delay;
}

}
