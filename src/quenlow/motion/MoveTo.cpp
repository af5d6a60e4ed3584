/*
 * Runs a single animation to a destination. The `Init` overloads fill in no delay and no
 * acceleration, turn a speed into a duration, and meet in the last one, which takes the sprite
 * over and calls `SetMoveTo`. That can be called again on the way to lead the sprite elsewhere.
 */
#include "motion/MoveTo.h"

#include "framework/NativeSprite.h"
#include "motion/Animation.h"

#include <algorithm>

namespace Quenlow {

void MoveTo::Init(NativeSprite& sprite, double x, double y, double speed, const CommandInfo& finish) {
    Init(sprite, x, y, speed, MoveAcceleration::None, finish);
}

void MoveTo::Init(NativeSprite& sprite, double x, double y, double speed, MoveAcceleration acceleration,
                  const CommandInfo& finish) {
    Init(sprite, x, y, speed, TimeSpan(), acceleration, finish);
}

void MoveTo::Init(NativeSprite& sprite, double x, double y, double speed, TimeSpan delay, MoveAcceleration acceleration,
                  const CommandInfo& finish) {
    Init(sprite, x, y, DurationFromSpeed(sprite, {x, y}, speed), delay, acceleration, finish);
}

void MoveTo::Init(NativeSprite& sprite, double x, double y, TimeSpan duration, const CommandInfo& finish) {
    Init(sprite, x, y, duration, MoveAcceleration::None, finish);
}

void MoveTo::Init(NativeSprite& sprite, double x, double y, TimeSpan duration, MoveAcceleration acceleration,
                  const CommandInfo& finish) {
    Init(sprite, x, y, duration, TimeSpan(), acceleration, finish);
}

void MoveTo::Init(NativeSprite& sprite, double x, double y, TimeSpan duration, TimeSpan delay,
                  MoveAcceleration acceleration, const CommandInfo& finish) {
    MoveHandler::Init(sprite, finish);
    SetMoveTo(x, y, duration, delay, acceleration);
}

void MoveTo::SetMoveTo(double x, double y, TimeSpan duration, MoveAcceleration acceleration) {
    SetMoveTo(x, y, duration, TimeSpan(), acceleration);
}

void MoveTo::SetMoveTo(double x, double y, TimeSpan duration, TimeSpan delay, MoveAcceleration acceleration) {
    // `Stop` makes the sprite let go of this movement, which could be the last reference to it.
    const Ref<MoveTo> self = this;
    Stop();
    _destination = {x, y};
    const Ref<NativeSprite> sprite = Sprite();
    if (!sprite)
        return;
    // After the `Stop` above, a handler still on the sprite is a different movement. It is
    // stopped, and its finish command isn't queued.
    if (const Ref<MoveHandler> newer = sprite->MoveHandler())
        newer->Stop();
    const Ref<PositionAnimation> way = Make<PositionAnimation>(*sprite, duration, _destination);
    way->SetBeginTime(delay);
    way->SetAcceleration(acceleration);
    BeginAnimation(*way);
    // `Stop` has released the sprite; unless it is taken again, `OnCompleted` would return early
    // and never queue the finish command.
    sprite->SetMoveHandler(this);
}

TimeSpan MoveTo::DurationFromSpeed(const NativeSprite& sprite, Point destination, double speed) {
    const double distance = (destination - sprite.Location()).Magnitude();
    // A way shorter than one step counts as a whole one: 5 units at speed 20 take as long as 20
    // units, 42 ms. Without a positive speed the sprite also gets that single step.
    return speed > 0 ? TravelTime(std::max(distance, speed), speed) : TravelTime(1, 1);
}

}
