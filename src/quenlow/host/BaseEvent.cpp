#include "host/BaseEvent.h"

#include "host/Window.h"

namespace Quenlow {

void BaseEvent::Init() {
    _when = Window::Now();
}

bool BaseEvent::IsReadyToHandle() const {
    return _delay == TimeSpan::zero() || Window::Now() - _when >= _delay;
}

}
