#pragma once

#include "framework/Sprite.h"
#include "motion/Animation.h"

namespace Quenlow {

class FireworkDisplay;

/// What makes one firework differ from the next.
struct FireworkShape {
    int sparks = 16;
    /// Of the ring of sparks.
    double radius = 0;
    Color color;
    /// Of the burst, and of the fall after it.
    TimeSpan duration{};
    /// The sparks sink and go out slowly, instead of fading where they are.
    bool fallsAfter = false;
    bool hasTail = false;
};

/// One spark of a burst, with the glow it leaves behind.
class FireworkElement : public NativeSprite {
public:
    void Init(NativeSprite& firework, SpriteResource& picture, double radian, Quenlow::Size size, Quenlow::Color color,
              double tailSeconds);

    double CosX() const { return _cosX; }
    double SinY() const { return _sinY; }
    void SetColor(Quenlow::Color color) override;
    void OnFrame() override;
    void Purge() override;

private:
    struct Trace {
        TimeSpan time;
        Point place;
    };

    double _cosX = 0, _sinY = 0;
    TimeSpan _tailLength{};
    /// A streak from where the spark was a moment ago to where it is.
    Ref<NativeSprite> _tail;
    std::vector<Trace> _traces;
};

/// A rocket that rises from the lower edge and bursts into a ring of sparks.
class Firework : public Sprite {
public:
    void Init(FireworkDisplay& display, Point destination, const FireworkShape& shape);

    const FireworkShape& Shape() const { return _shape; }
    /// Where the rocket stops and bursts.
    Point FallStart() const { return _fallStart; }
    const std::vector<Ref<FireworkElement>>& Elements() const { return _elements; }

    void Purge() override;

private:
    void Launch();
    void Burst();
    void BurstStep(double step);
    void FallStep(double step);
    /// Runs a part of the show and then goes on with `next`.
    void Run(void (Firework::*part)(double), void (Firework::*next)());
    void OnBurstEnd();
    void OnEnd();

    Weak<FireworkDisplay> _display;
    FireworkShape _shape;
    Quenlow::Size _sparkSize;
    double _tailSeconds = 0;
    Point _fallStart;
    std::vector<Ref<FireworkElement>> _elements;
};

/// The way of a rocket: it rises steadily and drifts aside more and more.
class FireworkLaunchAnimation : public PointAnimation {
public:
    void Init(Firework& rocket, double speed, Point destination);

protected:
    void Step(double step) override;
};

}
