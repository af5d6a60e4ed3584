#pragma once

#include "core/Ref.h"
#include "core/TimeSpan.h"
#include "host/CommandInfo.h"

namespace Quenlow {

class Animation;
class NativeSprite;

/// A movement that has hold of a sprite. A new one takes the sprite over from the one before; that one's end is never
/// told. Speeds are units in 1/24 second.
class MoveHandler : public Object {
public:
    /// What speeds are counted in.
    static constexpr double StepsPerSecond = 24;

    /// `finish` is queued on the sprite's view when the movement has ended by itself.
    void Init(NativeSprite& sprite, const CommandInfo& finish = {});

    Ref<NativeSprite> Sprite() const { return _sprite.Live(); }
    /// The movement that this one has replaced, stopped since; null for the first.
    const Ref<MoveHandler>& OriginalHandler() const { return _original; }
    /// Leaves the sprite where it is now.
    void Stop();

protected:
    /// Starts one leg of the way and ends the one before.
    void BeginAnimation(Animation& animation);
    /// A leg has ended: the movement is over, unless a derived one goes on.
    virtual void OnCompleted();
    /// The sprite, if it is still in a view and so can move on.
    Ref<NativeSprite> MovingSprite() const;

    /// How long a way takes, to the millisecond; 0 for a speed that leads nowhere.
    static TimeSpan TravelTime(double distance, double speed);
    /// How often the velocity on one axis must be gone to cover the distance; infinitely often when it is none.
    static double StepsFor(double distance, double velocity);

private:
    Weak<NativeSprite> _sprite;
    Ref<MoveHandler> _original;
    CommandInfo _finish;
    Ref<Animation> _animation;
};

}
