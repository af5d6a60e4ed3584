#pragma once

#include "framework/NativeElement.h"
#include "host/IPeriodical.h"

namespace Quenlow {

/// Keeps an element at a fixed distance from another one that moves, without making it a part of that one. Lives until
/// it is killed or one of the two is gone.
class MoveWith : public Object, public IPeriodical {
public:
    void Init(NativeElement& follower, NativeElement& leader, Point offset, int offsetZ);

    /// From the leader. A new distance shows once the leader moves, or with `Update`.
    Point Offset;
    int OffsetZ = 0;
    void Update();

    void Kill();
    void PeriodicAction() override;

private:
    struct Movers {
        std::vector<Ref<MoveWith>> running;
    };

    void Follow(const NativeElement& leader);

    Weak<NativeElement> _follower, _leader;
    Point _lastPlace;
    int _lastZ = 0;
};

}
