/*
 * Copies the leader's place and Z, plus an offset, to the follower whenever the leader is found
 * changed. `Init` places the follower at once, and the list in the window state keeps the object
 * alive until `Kill`.
 */
#include "motion/MoveWith.h"

#include "host/EventManager.h"
#include "host/Window.h"

namespace Quenlow {

void MoveWith::Init(NativeElement& follower, NativeElement& leader, Point offset, int offsetZ) {
    _follower = &follower;
    _leader = &leader;
    Offset = offset;
    OffsetZ = offsetZ;
    Follow(leader);
    if (const Ref<Window> window = follower.Window())
        window->EventManager()->AddLink(this);
    Window::State<Movers>().running.push_back(this);
}

void MoveWith::Kill() {
    // Taking this out of the list may drop its last reference while `Kill` still runs.
    const Ref<MoveWith> self = this;
    if (const Ref<Window> window = Window::MainWindow())
        window->EventManager()->RemoveLink(this);
    std::erase(Window::State<Movers>().running, self);
}

void MoveWith::PeriodicAction() {
    const Ref<NativeElement> leader = _leader.Live();
    if (!leader || !_follower.Live())
        return Kill();
    // Only the leader is compared, so a follower moved by others stays there until the leader
    // moves.
    if (leader->Location() != _lastPlace || leader->Z() != _lastZ)
        Follow(*leader);
}

void MoveWith::Update() {
    if (const Ref<NativeElement> leader = _leader.Live(); leader && _follower.Live())
        Follow(*leader);
}

void MoveWith::Follow(const NativeElement& leader) {
    _lastPlace = leader.Location();
    _lastZ = leader.Z();
    const Point place = _lastPlace + Offset;
    _follower->Place(place.X, place.Y, _lastZ + OffsetZ);
}

}
