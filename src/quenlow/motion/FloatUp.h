#pragma once

#include "motion/Animation.h"

namespace Quenlow {

/// Lets an element rise like a balloon, swaying, until it has left the screen. Then it is purged.
class FloatUp final : public PositionAnimation {
public:
    /// `sway` is how far it gets to each side.
    void Init(NativeElement& element, TimeSpan duration, double sway);

    Point Lerp(double step) const override;

private:
    double _sway = 0;
};

}
