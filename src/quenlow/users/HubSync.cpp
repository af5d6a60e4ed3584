#include "users/HubSync.h"

#include "host/Window.h"

namespace Quenlow {

namespace {

struct CurrentHub {
    Ref<HubSync> hub;
};

}

Ref<HubSync> HubSync::Current() {
    return Window::State<CurrentHub>().hub;
}

void HubSync::SetCurrent(HubSync* hub) {
    Window::State<CurrentHub>().hub = hub;
}

}
