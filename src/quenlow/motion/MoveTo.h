#pragma once

#include "geometry/Point.h"
#include "motion/MoveAcceleration.h"
#include "motion/MoveHandler.h"

namespace Quenlow {

/// Moves a sprite straight to a place: a coin into its holder, a card back home.
class MoveTo : public MoveHandler {
public:
    void Init(NativeSprite& sprite, double x, double y, double speed, const CommandInfo& finish = {});
    void Init(NativeSprite& sprite, double x, double y, double speed, MoveAcceleration acceleration,
              const CommandInfo& finish = {});
    void Init(NativeSprite& sprite, double x, double y, double speed, TimeSpan delay, MoveAcceleration acceleration,
              const CommandInfo& finish = {});
    void Init(NativeSprite& sprite, double x, double y, TimeSpan duration, const CommandInfo& finish = {});
    void Init(NativeSprite& sprite, double x, double y, TimeSpan duration, MoveAcceleration acceleration,
              const CommandInfo& finish = {});
    void Init(NativeSprite& sprite, double x, double y, TimeSpan duration, TimeSpan delay,
              MoveAcceleration acceleration, const CommandInfo& finish = {});

    Point Destination() const { return _destination; }
    /// Leads the sprite elsewhere, from where it is now.
    void SetMoveTo(double x, double y, TimeSpan duration, MoveAcceleration acceleration);
    void SetMoveTo(double x, double y, TimeSpan duration, TimeSpan delay, MoveAcceleration acceleration);

    /// However short the way, it takes at least 1/24 second.
    static TimeSpan DurationFromSpeed(const NativeSprite& sprite, Point destination, double speed);

private:
    Point _destination;
};

}
