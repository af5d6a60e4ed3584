#pragma once

namespace Quenlow {

/// Does something in every frame, after the frame's events.
class IPeriodical {
public:
    virtual ~IPeriodical() = default;
    virtual void PeriodicAction() = 0;
};

}
