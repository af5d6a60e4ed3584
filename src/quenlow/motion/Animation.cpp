#include "motion/Animation.h"

#include "engine/Scene.h"
#include "framework/View.h"

#include <algorithm>

namespace Quenlow {

void Animation::Init(NativeElement& owner, TimeSpan duration) {
    _owner = &owner;
    _duration = duration;
}

void Animation::SetAccelerationRatio(double ratio) {
    _accelerationRatio = std::clamp(ratio, 0.0, 1.0);
    _decelerationRatio = std::min(_decelerationRatio, 1 - _accelerationRatio);
}

void Animation::SetDecelerationRatio(double ratio) {
    _decelerationRatio = std::clamp(ratio, 0.0, 1.0);
    _accelerationRatio = std::min(_accelerationRatio, 1 - _decelerationRatio);
}

void Animation::SetAcceleration(MoveAcceleration acceleration) {
    const bool both = acceleration == MoveAcceleration::Both;
    _accelerationRatio = both ? 0.5 : acceleration == MoveAcceleration::Accelerate;
    _decelerationRatio = both ? 0.5 : acceleration == MoveAcceleration::Decelerate;
}

void Animation::Begin(TimeSpan delay) {
    _startTime = Engine::Scene::Time() + delay;
    _finished = false;
    _isWayBack = false;
    if (const Ref<NativeElement> owner = Owner())
        owner->AddAnimation(*this);
    Show(0);
}

void Animation::Stop() {
    _finished = true;
    if (const Ref<NativeElement> owner = Owner())
        owner->RemoveAnimation(*this);
}

void Animation::OnComplete() {
    Show(_autoReverse ? 0 : 1);
    _finished = true;
    Completed();
}

void Animation::Update() {
    const TimeSpan now = Engine::Scene::Time();
    if (_finished || now < _startTime)
        return;
    if (now >= _startTime + _duration && !BeginNextWay(now))
        return OnComplete();
    const double step = _duration > TimeSpan() ? ToSeconds(now - _startTime) / ToSeconds(_duration) : 0;
    Show(Eased(_isWayBack ? 1 - step : step));
}

bool Animation::BeginNextWay(TimeSpan now) {
    if (_autoReverse && !_isWayBack) {
        _isWayBack = true;
    } else {
        if (_repeatCount < 2)
            return false;
        --_repeatCount;
        _isWayBack = false;
    }
    // A frame that comes very late doesn't make the animation skip anything.
    const TimeSpan end = _startTime + _duration;
    _startTime = now - end < _duration ? end : now;
    return true;
}

double Animation::Eased(double step) const {
    if (step < _accelerationRatio)
        return step * step / _accelerationRatio;
    const double left = 1 - step;
    return left < _decelerationRatio ? 1 - left * left / _decelerationRatio : step;
}

void Animation::Show(double step) {
    _currentStep = step;
    Step(step);
}

void PointAnimation::Init(NativeElement& owner, TimeSpan duration, Point to, std::optional<Point> from) {
    ValueAnimation::Init(owner, duration, to, from.value_or(owner.Location()));
}

void PositionAnimation::Step(double step) {
    if (const Ref<NativeElement> owner = Owner())
        owner->SetLocation(Lerp(step));
}

void ScaleAnimation::Init(NativeElement& element, TimeSpan duration, double to, std::optional<double> from) {
    Init(element, ScaleType::ScaleXy, duration, to, from);
}

void ScaleAnimation::Init(NativeElement& element, ScaleType type, TimeSpan duration, double to,
                          std::optional<double> from) {
    _type = type;
    const double scale = type == ScaleType::ScaleY ? element.ScaleY() : element.ScaleX();
    ValueAnimation::Init(element, duration, to, from.value_or(scale));
}

void ScaleAnimation::Step(double step) {
    const Ref<NativeElement> owner = Owner();
    if (!owner)
        return;
    const double scale = Lerp(step);
    switch (_type) {
    case ScaleType::ScaleX:
        return owner->SetScaleX(scale);
    case ScaleType::ScaleY:
        return owner->SetScaleY(scale);
    case ScaleType::ScaleXy:
        return owner->SetScale(scale);
    }
}

void SpriteOpacityAnimation::Init(NativeElement& element, TimeSpan duration, double to, std::optional<double> from) {
    ValueAnimation::Init(element, duration, to, from.value_or(element.Opacity()));
}

void SpriteOpacityAnimation::Step(double step) {
    if (const Ref<NativeElement> owner = Owner())
        owner->SetOpacity(Lerp(step));
}

void RotationAnimation::Init(NativeElement& element, TimeSpan duration, double to, std::optional<double> from) {
    ValueAnimation::Init(element, duration, to, from.value_or(element.Rotate()));
    StopClipping(element);
}

void RotationAnimation::StopClipping(NativeElement& element) {
    View* view = dynamic_cast<View*>(&element);
    if (!view)
        return;
    if (view->SceneObject()->Clips()) {
        view->SceneObject()->SetClips(false);
        _clips.push_back(view);
    }
    for (const Ref<NativeElement>& child : view->ChildElements())
        StopClipping(*child);
}

void RotationAnimation::Stop() {
    Animation::Stop();
    for (const Weak<View>& clip : std::exchange(_clips, {}))
        if (const Ref<View> view = clip.Live())
            view->SceneObject()->SetClips(true);
}

void RotationAnimation::Step(double step) {
    if (const Ref<NativeElement> owner = Owner())
        owner->SetRotate(Lerp(step));
}

void StepAnimation::Init(NativeElement& owner, TimeSpan duration, StepFunction function, double to, double from) {
    _function = std::move(function);
    ValueAnimation::Init(owner, duration, to, from);
}

void StepAnimation::Step(double step) {
    if (const Ref<NativeElement> owner = Owner())
        _function(Lerp(step));
}

}
