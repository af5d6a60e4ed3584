#pragma once

#include "core/Event.h"
#include "core/TimeSpan.h"
#include "framework/NativeElement.h"
#include "motion/MoveAcceleration.h"

#include <functional>
#include <optional>
#include <vector>

namespace Quenlow {

/// A change of an element over time. It runs as long as the element is in use, whether somebody holds it or not.
class Animation : public Object {
public:
    void Init(NativeElement& owner, TimeSpan duration);

    /// Null once the element is purged.
    Ref<NativeElement> Owner() const { return _owner.Live(); }
    /// The length of one way, there or back.
    TimeSpan Duration() const { return _duration; }
    void SetDuration(TimeSpan duration) { _duration = duration; }
    /// How long `Begin()` waits.
    TimeSpan BeginTime() const { return _beginTime; }
    void SetBeginTime(TimeSpan delay) { _beginTime = delay; }
    /// The number of runs that are left.
    int RepeatCount() const { return _repeatCount; }
    void SetRepeatCount(int count) { _repeatCount = count; }
    /// Each run leads there and back again.
    bool AutoReverse() const { return _autoReverse; }
    void SetAutoReverse(bool reverse) { _autoReverse = reverse; }
    /// The share of the way that speeds up, and the share that slows down. Together they are at most 1.
    double AccelerationRatio() const { return _accelerationRatio; }
    void SetAccelerationRatio(double ratio);
    double DecelerationRatio() const { return _decelerationRatio; }
    void SetDecelerationRatio(double ratio);
    void SetAcceleration(MoveAcceleration acceleration);

    /// Shows the start at once and goes on after the delay.
    void Begin() { Begin(_beginTime); }
    void Begin(TimeSpan delay);
    /// Leaves the element as it is now; `Completed` isn't raised.
    virtual void Stop();
    /// Shows the end at once and raises `Completed`.
    void OnComplete();
    /// Called by the element in every frame.
    void Update();

    /// How far it is, from 0 to 1.
    double CurrentStep() const { return _currentStep; }
    bool Finished() const { return _finished; }
    /// Raised when the animation has ended by itself.
    Event<> Completed;

protected:
    /// Shows the element as it is at that part of the way, from 0 to 1.
    virtual void Step(double step) = 0;

private:
    /// False when the last run is over.
    bool BeginNextWay(TimeSpan now);
    double Eased(double step) const;
    void Show(double step);

    Weak<NativeElement> _owner;
    TimeSpan _duration{}, _beginTime{}, _startTime{};
    int _repeatCount = 1;
    bool _autoReverse = false;
    bool _isWayBack = false;
    bool _finished = false;
    double _accelerationRatio = 0, _decelerationRatio = 0;
    double _currentStep = 0;
};

inline double Between(double from, double to, double step) {
    return from + (to - from) * step;
}
inline Point Between(Point from, Point to, double step) {
    return Point::Lerp(from, to, step);
}
inline Rect Between(const Rect& from, const Rect& to, double step) {
    return {Between(from.X, to.X, step), Between(from.Y, to.Y, step), Between(from.Width, to.Width, step),
            Between(from.Height, to.Height, step)};
}

/// Leads a number, a place or a rectangle from one value to another.
template <class T>
class ValueAnimation : public Animation {
public:
    void Init(NativeElement& owner, TimeSpan duration, const T& to, const T& from) {
        Animation::Init(owner, duration);
        Reset(to, from);
    }

    const T& From() const { return _from; }
    const T& To() const { return _to; }
    /// Leads elsewhere from now on, by default from what is shown now. The time goes on as before.
    void Reset(const T& to, const std::optional<T>& from = {}) {
        _from = from ? *from : Between(_from, _to, CurrentStep());
        _to = to;
    }
    virtual T Lerp(double step) const { return Between(_from, _to, step); }

private:
    T _from{}, _to{};
};

using DoubleAnimation = ValueAnimation<double>;
using RectAnimation = ValueAnimation<Rect>;

/// Starts where the element is unless told otherwise.
class PointAnimation : public ValueAnimation<Point> {
public:
    void Init(NativeElement& owner, TimeSpan duration, Point to, std::optional<Point> from = {});
};

/// Moves the element.
class PositionAnimation : public PointAnimation {
protected:
    void Step(double step) override;
};

enum class ScaleType { ScaleX, ScaleY, ScaleXy };

class ScaleAnimation final : public DoubleAnimation {
public:
    void Init(NativeElement& element, TimeSpan duration, double to, std::optional<double> from = {});
    void Init(NativeElement& element, ScaleType type, TimeSpan duration, double to, std::optional<double> from = {});

protected:
    void Step(double step) override;

private:
    ScaleType _type = ScaleType::ScaleXy;
};

class SpriteOpacityAnimation final : public DoubleAnimation {
public:
    void Init(NativeElement& element, TimeSpan duration, double to, std::optional<double> from = {});

protected:
    void Step(double step) override;
};

/// Turns the element, by degrees. A view that turns doesn't cut off what reaches beyond it.
class RotationAnimation final : public DoubleAnimation {
public:
    void Init(NativeElement& element, TimeSpan duration, double to, std::optional<double> from = {});

    void Stop() override;

protected:
    void Step(double step) override;

private:
    void StopClipping(NativeElement& element);

    /// The views to be clipped again in the end.
    std::vector<Weak<View>> _clips;
};

/// Hands each value to a function. That is only called while the owner is in use, and may therefore capture its `this`.
class StepAnimation final : public DoubleAnimation {
public:
    using StepFunction = std::function<void(double)>;

    void Init(NativeElement& owner, TimeSpan duration, StepFunction function, double to, double from);

protected:
    void Step(double step) override;

private:
    StepFunction _function;
};

}
