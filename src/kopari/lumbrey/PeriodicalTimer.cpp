/*
 * Queues a command on its view whenever at least a period has passed since the last one. Init
 * links it to the window's event manager, Start sets the time to count from, and Dispose takes the
 * link away once.
 */
#include "lumbrey/PeriodicalTimer.h"

#include "engine/Scene.h"
#include "framework/View.h"
#include "host/EventManager.h"
#include "host/Window.h"

#include <stdexcept>
#include <string>

namespace Lumbrey {

using namespace Quenlow;

void PeriodicalTimer::Init(View& owner, TimeSpan period) {
    _owner = &owner;
    _period = period;
    owner.Window()->EventManager()->AddLink(this);
}

void PeriodicalTimer::Start() {
    _last = Engine::Scene::Time();
    _running = true;
}

void PeriodicalTimer::SetDelay(TimeSpan period) {
    // The cast cuts off fractions, so half a millisecond becomes 0 and is refused as well.
    const auto milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(period).count();
    if (milliseconds <= 0)
        throw std::invalid_argument("PeriodicalTimer error: " + std::to_string(milliseconds) +
                                    " is not an acceptable delay");
    _period = period;
}

void PeriodicalTimer::Dispose() {
    _running = false;
    if (std::exchange(_isDisposed, true))
        return;
    if (const Ref<View> owner = _owner.Live())
        owner->Window()->EventManager()->RemoveLink(this);
}

void PeriodicalTimer::PeriodicAction() {
    const Ref<View> owner = _owner.Live();
    if (!owner || !_running || Engine::Scene::Time() - _last < _period)
        return;
    // Counting begins again from now: a call that comes late queues one command and doesn't catch
    // up.
    _last = Engine::Scene::Time();
    owner->QueueCommand(_timerCommand);
}

}
