/*
 * Holds the rule that a sprite has one movement at a time. `Init` takes the sprite over,
 * `BeginAnimation` runs one leg and routes its end to `OnCompleted`, and there or in `Stop` the
 * sprite is released. Only an end by itself queues the finish command.
 */
#include "motion/MoveHandler.h"

#include "framework/NativeSprite.h"
#include "framework/View.h"
#include "motion/Animation.h"

#include <chrono>
#include <cmath>

namespace Quenlow {

void MoveHandler::Init(NativeSprite& sprite, const CommandInfo& finish) {
    _sprite = &sprite;
    _finish = finish;
    if (const Ref<MoveHandler> before = sprite.MoveHandler()) {
        _original = before;
        // Only the last one is kept, however often a sprite changes its mind.
        before->_original = nullptr;
        before->Stop();
    }
    sprite.SetMoveHandler(this);
}

void MoveHandler::Stop() {
    // The sprite may hold the last reference to this movement, so it is kept alive until the
    // animation is stopped too.
    const Ref<MoveHandler> self = this;
    // A newer movement keeps the sprite.
    if (const Ref<NativeSprite> sprite = Sprite(); sprite && sprite->MoveHandler() == self)
        sprite->SetMoveHandler(nullptr);
    if (const Ref<Animation> animation = std::exchange(_animation, nullptr))
        animation->Stop();
}

void MoveHandler::BeginAnimation(Animation& animation) {
    if (_animation)
        _animation->Stop();
    _animation = &animation;
    animation.Completed.Add(this, [this] { OnCompleted(); });
    animation.Begin();
}

void MoveHandler::OnCompleted() {
    const Ref<NativeSprite> sprite = Sprite();
    // A movement that was replaced or stopped must neither release the sprite from its successor
    // nor queue its command.
    if (!sprite || sprite->MoveHandler().Get() != this)
        return;
    sprite->SetMoveHandler(nullptr);
    const Ref<View> view = sprite->Owner();
    if (view && _finish)
        view->QueueCommand(_finish);
}

Ref<NativeSprite> MoveHandler::MovingSprite() const {
    const Ref<NativeSprite> sprite = Sprite();
    return sprite && sprite->Owner() ? sprite : nullptr;
}

TimeSpan MoveHandler::TravelTime(double distance, double speed) {
    // 100 units at speed 20 are 5 steps of 1/24 second, so 208 ms. A speed of 0 gives infinity or
    // no number, which becomes 0.
    const double milliseconds = distance / speed * 1000 / StepsPerSecond;
    return std::isfinite(milliseconds) && milliseconds > 0 ? std::chrono::milliseconds(std::llround(milliseconds))
                                                           : TimeSpan();
}

double MoveHandler::StepsFor(double distance, double velocity) {
    constexpr double Still = 0.001;
    // Infinity loses every comparison with a finite count, so the other axis decides.
    return std::abs(velocity) < Still ? std::numeric_limits<double>::infinity() : distance / velocity;
}

}
