/*
 * Moves an element up until its lower edge is at 0, adds a sideways sine to each step, and purges
 * it at the end.
 */
#include "motion/FloatUp.h"

#include <cmath>

namespace Quenlow {

void FloatUp::Init(NativeElement& element, TimeSpan duration, double sway) {
    PositionAnimation::Init(element, duration, {element.X(), -element.Height()});
    _sway = sway;
    Completed.Add(this, [this] {
        if (const Ref<NativeElement> risen = Owner())
            risen->Purge();
    });
}

Point FloatUp::Lerp(double step) const {
    /// The rise, in units, that turns the sway by one radian.
    constexpr double SwayLength = 50;
    const Point straight = PositionAnimation::Lerp(step);
    // The sine is 0 at the start, so the sway sets in without a jump.
    return {straight.X - std::sin((From().Y - straight.Y) / SwayLength) * _sway, straight.Y};
}

}
