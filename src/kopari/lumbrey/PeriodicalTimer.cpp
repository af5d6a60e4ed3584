#include "lumbrey/PeriodicalTimer.h"

#include "framework/View.h"
#include "host/EventManager.h"
#include "host/Window.h"

namespace Lumbrey {

using namespace Quenlow;

void PeriodicalTimer::Init(View& owner, TimeSpan period) {
    _owner = &owner;
    _period = period;
    owner.Window()->EventManager()->AddLink(this);
}

void PeriodicalTimer::Start() {
    _last = Window::Now();
    _running = true;
}

void PeriodicalTimer::PeriodicAction() {
    const Ref<View> owner = _owner.Live();
    if (!owner || !_running || Window::Now() - _last < _period)
        return;
    _last = Window::Now();
    owner->QueueCommand(_timerCommand);
}

}
