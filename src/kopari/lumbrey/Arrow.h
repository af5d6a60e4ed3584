/*
 * A sprite that pulses a set number of times and then hides itself.
 */
#pragma once

#include "framework/Sprite.h"
#include "lumbrey/LuResources.h"
#include "motion/Animation.h"

namespace Lumbrey {

/// Points to where the student begins.
class Arrow : public Quenlow::Sprite {
public:
    static constexpr double ScaleSize = 1.25;

    void Init(Quenlow::View& view) { Sprite::Init(view, *LuResources::Images::Arrow()); }

    /// Grows and shrinks so many times, then disappears.
    void Start(Quenlow::TimeSpan duration, int repetitions) {
        // The fixed point of the pulse lies right of the middle: at (75, 20) for a picture of 100
        // by 40.
        SetScaleCenter({0.75 * Width(), 0.5 * Height()});
        const Ref<Quenlow::ScaleAnimation> pulse = Make<Quenlow::ScaleAnimation>(*this, duration, ScaleSize);
        pulse->SetAutoReverse(true);
        pulse->SetRepeatCount(repetitions);
        // Start doesn't make the sprite visible again, so whoever starts it a second time has to.
        pulse->Completed.Add(this, [this] { SetVisible(false); });
        pulse->Begin();
    }
};

}
