#pragma once

#include "geometry/Point.h"
#include "motion/MoveHandler.h"

namespace Quenlow {

class Sound;

/// Lets a sprite fall to a place, where it bounces lower and lower. At a place at its own height it slides sideways.
class DropTo : public MoveHandler {
public:
    void Init(NativeSprite& sprite, double x, double y, const CommandInfo& finish = {});
    /// With a sound at each bounce.
    void Init(NativeSprite& sprite, double x, double y, Sound* bounceSound, const CommandInfo& finish = {});
    /// `bounceFactor` is the part of its height that is left to each bounce.
    void Init(NativeSprite& sprite, double x, double y, double gravity, double bounceFactor,
              Sound* bounceSound = nullptr, const CommandInfo& finish = {});

protected:
    void OnCompleted() override;

private:
    TimeSpan FallTime() const;

    Point _top, _ground;
    bool _isSideways = false;
    double _gravity = 1, _bounceFactor = 0.8;
    Ref<Sound> _bounceSound;
};

}
