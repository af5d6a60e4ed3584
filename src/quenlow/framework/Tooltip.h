#pragma once

#include "framework/NativeElement.h"

namespace Quenlow {

class NativeSprite;
class Sprite;
class Text;

/// A balloon with help text that grows out of a sprite while the pointer rests on it. It lies above everything else.
class Tooltip : public NativeElement {
public:
    /// How long the pointer rests before the balloon appears, and how long that takes.
    static constexpr TimeSpan ScaleUpDelay = std::chrono::milliseconds(400);
    static constexpr TimeSpan ScaleUpDuration = std::chrono::milliseconds(100);

    void Init(NativeSprite& target);

    /// None: the balloon belongs to the window.
    Ref<View> Owner() const override;

private:
    /// Of above, below, right and left takes the first side where the balloon has room and hides the fewest other
    /// controls; without any room it stays above. Returns where the balloon goes, and turns the arrow towards the
    /// target.
    Rect PlaceBeside(const NativeSprite& target, const Rect& screen, Sprite& arrow);
};

}
