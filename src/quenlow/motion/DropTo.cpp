/*
 * Plays a fall as one accelerating animation and every bounce as one decelerating animation that
 * runs up and back down. `Init` starts the fall; each leg that ends leads to `OnCompleted`, which
 * lowers `_top` and either starts the next bounce or lets the base class release the sprite and
 * queue the finish command.
 */
#include "motion/DropTo.h"

#include "framework/NativeSprite.h"
#include "motion/Animation.h"
#include "resources/Sound.h"

namespace Quenlow {

namespace {

/// Bounces that would rise for a shorter time can't be seen.
constexpr TimeSpan ShortestBounce = std::chrono::milliseconds(100);
/// Units in 1/24 second at a gravity of 1.
constexpr double FallSpeed = 20;

}

void DropTo::Init(NativeSprite& sprite, double x, double y, const CommandInfo& finish) {
    Init(sprite, x, y, nullptr, finish);
}

void DropTo::Init(NativeSprite& sprite, double x, double y, Sound* bounceSound, const CommandInfo& finish) {
    Init(sprite, x, y, _gravity, _bounceFactor, bounceSound, finish);
}

void DropTo::Init(NativeSprite& sprite, double x, double y, double gravity, double bounceFactor, Sound* bounceSound,
                  const CommandInfo& finish) {
    MoveHandler::Init(sprite, finish);
    _top = sprite.Location();
    _ground = {x, y};
    _isSideways = int(_top.Y) == int(y);
    _gravity = gravity;
    _bounceFactor = bounceFactor;
    _bounceSound = bounceSound;

    const Ref<PositionAnimation> fall = Make<PositionAnimation>(sprite, FallTime(), _ground);
    fall->SetAcceleration(MoveAcceleration::Accelerate);
    BeginAnimation(*fall);
}

TimeSpan DropTo::FallTime() const {
    return TravelTime((_ground - _top).Magnitude(), _gravity * FallSpeed);
}

// A sprite that has left its view ends the chain here, without the finish command.
void DropTo::OnCompleted() {
    const Ref<NativeSprite> sprite = MovingSprite();
    if (!sprite)
        return;
    sprite->SetLocation(_ground);
    if (_isSideways)
        _top.X = Between(_ground.X, _top.X, _bounceFactor);
    else
        _top.Y = Between(_ground.Y, _top.Y, _bounceFactor);
    // With gravity 1, a fall of 200 units takes 200 / 20 / 24 s, about 417 ms. At a factor of 0.8
    // the bounces are 160, 128 and so on; the seventh would be about 42 units, or 87 ms, and is
    // dropped.
    if (FallTime() < ShortestBounce)
        return MoveHandler::OnCompleted();

    if (_bounceSound)
        _bounceSound->Play();
    const Ref<PositionAnimation> bounce = Make<PositionAnimation>(*sprite, FallTime(), _top);
    bounce->SetAutoReverse(true);
    bounce->SetAcceleration(MoveAcceleration::Decelerate);
    BeginAnimation(*bounce);
}

}
