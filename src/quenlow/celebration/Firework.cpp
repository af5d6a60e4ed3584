/*
 * Carries one firework from its launch to its last glimmer. Each stage starts when the animation
 * before it completes: the launch leads to Burst, Run plays the opening ring, OnBurstEnd adds a
 * fall if the shape asks for one, and OnEnd reports to the display. The sparks are attached to the
 * firework, so moving it during the fall moves the whole ring. The display is held weakly, and if
 * it is gone at the burst the chain ends there.
 */
#include "celebration/Firework.h"

#include "celebration/FireworkDisplay.h"
#include "core/Random.h"
#include "engine/Scene.h"
#include "framework/View.h"
#include "geometry/Colors.h"
#include "motion/MoveTo.h"
#include "resources/Embedded.h"

#include <cmath>
#include <numbers>

namespace Quenlow {

using std::numbers::pi;

namespace {

/// How far a spark shines, in its own sizes.
constexpr double Glow = 4;

}

void FireworkElement::Init(NativeSprite& firework, SpriteResource& picture, double radian, Quenlow::Size size,
                           Quenlow::Color color, double tailSeconds) {
    NativeSprite::Init(*firework.Owner(), *picture.CreateNative());
    Native()->SetAdditive(true);
    SetSize({Glow * size.Width, Glow * size.Height});
    // The angle stays fixed from here on, so BurstStep can scale these two numbers instead of
    // working them out per frame.
    _cosX = std::cos(radian);
    _sinY = std::sin(radian);
    if (tailSeconds > 0) {
        _tailLength = FromSeconds(tailSeconds);
        _tail = Make<NativeSprite>(*firework.Owner(), *Embedded::GetEmbeddedSprite("firetail.png")->CreateNative());
        _tail->Native()->SetAdditive(true);
        // Starts without width; OnFrame stretches it as the spark moves.
        _tail->SetSize({0, Glow * size.Height / 3});
        _tail->SetRotatePivot(BoundsJustify::MiddleCenter);
        _tail->MoveWith(&firework, 0, 0, 0);
    }
    MoveWith(&firework, 0, 0, 1);
    // Has to follow the making of the tail, so that the tail takes the colour too.
    SetColor(color);
}

void FireworkElement::SetColor(Quenlow::Color color) {
    NativeSprite::SetColor(color);
    SetBackColor(color);
    if (_tail)
        _tail->SetBackColor(color);
}

void FireworkElement::OnFrame() {
    NativeSprite::OnFrame();
    if (!_tail)
        return;
    const TimeSpan now = Engine::Scene::Time();
    const Point place = Location() + Point(Width() / 2, Height() / 2);
    // Old places go before the current one is added, so front() exists even if all have expired.
    // The tail then has length 0.
    std::erase_if(_traces, [&](const Trace& trace) { return now - trace.time > _tailLength; });
    _traces.push_back({now, place});
    const Point way = place - _traces.front().place;
    const double length = std::hypot(way.X, way.Y);
    _tail->SetWidth(length);
    // The tail turns about its centre, so its centre belongs halfway along the way. With the spark
    // at (100, 50) and a way of (30, 40), the length is 50 and the left edge 100 - 80 / 2 = 60,
    // which puts the centre at (85, 30).
    _tail->Place(place.X - (way.X + length) / 2, place.Y - way.Y / 2 - _tail->Height() / 2);
    _tail->SetRotate(std::atan2(way.Y, way.X) * 180 / pi);
}

void FireworkElement::Purge() {
    // Once the member is empty, OnFrame leaves the tail alone and a second Purge finds nothing to
    // do.
    if (const Ref<NativeSprite> tail = std::exchange(_tail, nullptr))
        tail->Purge();
    NativeSprite::Purge();
}

void Firework::Init(FireworkDisplay& display, Point destination, const FireworkShape& shape) {
    const Ref<View> view = display.View();
    Sprite::Init(*view, *display.Spark());
    SetIgnoreMouse(true);
    _display = &display;
    _shape = shape;
    _sparkSize = Quenlow::Size(shape.radius * 0.05);
    // Stays 0 without a tail, which FireworkElement::Init takes to mean none. Otherwise all sparks
    // of the burst share this length.
    if (shape.hasTail)
        _tailSeconds = Random::NextDouble() + 0.25;
    _fallStart = destination;

    // Starts halfway between the middle of the view and the target: in a view 800 wide, a target
    // at 600 gives (400 + 600) / 2 = 500. The launch works out its duration from the rocket, so
    // this comes before it.
    Place((view->Width() * 0.5 + _fallStart.X) / 2, view->Height(), display.FireworkZ());
    SetBackColor(shape.color);
    SetScalePivot(BoundsJustify::MiddleCenter);
    // Shrinks the picture to the width of a spark. Burst goes back to 1, as the sparks set their
    // own size.
    SetScale(_sparkSize.Width / Width());
    SetOpacity(0.7);
    const Ref<FireworkLaunchAnimation> launch = Make<FireworkLaunchAnimation>(*this, 10, _fallStart);
    launch->Completed.Add(this, [this] { Burst(); });
    launch->Begin();
}

void Firework::Burst() {
    const Ref<FireworkDisplay> display = _display.Lock();
    if (!display)
        return;
    display->PlaySound();
    // The rocket disappears but remains as the anchor of its sparks.
    SetBackColor(Colors::Transparent());
    SetScale(1);
    // Spreads the sparks evenly: 16 of them stand 22.5 degrees apart.
    for (int i = 0; i < _shape.sparks; ++i)
        _elements.push_back(Make<FireworkElement>(*this, *display->Spark(), 2 * pi / _shape.sparks * i, _sparkSize,
                                                  _shape.color, _tailSeconds));
    Run(&Firework::BurstStep, &Firework::OnBurstEnd);
}

// Each part gets the full duration of the shape, so a firework that falls takes twice as long
// after its burst as one that doesn't.
void Firework::Run(void (Firework::*part)(double), void (Firework::*next)()) {
    const Ref<StepAnimation> run = Make<StepAnimation>(
        *this, _shape.duration, [this, part](double step) { (this->*part)(step); }, 1.0, 0.0);
    run->Completed.Add(this, [this, next] { (this->*next)(); });
    run->Begin();
}

void Firework::BurstStep(double step) {
    // The ring opens fast, slows down, and droops by half its radius.
    const double open = std::sin(step * pi / 2) * _shape.radius;
    // Sparks that fall dim from 255 to 128, where FallStep takes over at 127. The others stay at
    // 229 for the first half and then go out: at step 0.75 the alpha is 114.
    const int alpha = _shape.fallsAfter ? 255 - int(step * 127.5)
                      : step < 0.5      ? 229
                                        : int((1 - 2 * (step - 0.5)) * 0.9 * 255);
    for (const Ref<FireworkElement>& spark : _elements) {
        spark->Place(open * spark->CosX(), _shape.radius * step * 0.5 + open * spark->SinY());
        spark->SetColor(_shape.color.Alpha(alpha));
    }
}

void Firework::OnBurstEnd() {
    if (_shape.fallsAfter)
        Run(&Firework::FallStep, &Firework::OnEnd);
    else
        OnEnd();
}

// Moves the firework instead of the single sparks: it sinks by 300 and sways by up to 3 to each
// side. Halfway it is 150 down with an alpha of 64, and at the end the alpha is 0.
void Firework::FallStep(double step) {
    SetLocation(_fallStart + Point(std::sin(step * 15) * 3, step * 300));
    for (const Ref<FireworkElement>& spark : _elements)
        spark->SetColor(_shape.color.Alpha(127 - int(step * 127)));
}

void Firework::OnEnd() {
    // The display drops its reference and purges this firework, so nothing may follow the call.
    if (const Ref<FireworkDisplay> display = _display.Lock())
        display->OnFireworkCompleted(*this);
}

void Firework::Purge() {
    for (const Ref<FireworkElement>& spark : std::exchange(_elements, {}))
        spark->Purge();
    Sprite::Purge();
}

void FireworkLaunchAnimation::Init(Firework& rocket, double speed, Point destination) {
    PointAnimation::Init(rocket, MoveTo::DurationFromSpeed(rocket, destination, speed), destination);
}

void FireworkLaunchAnimation::Step(double step) {
    // Halfway through, the rocket has made 1 - cos(45°), about 29%, of its way aside.
    if (const Ref<NativeElement> rocket = Owner())
        rocket->Place(From().X + (To().X - From().X) * (1 - std::cos(pi / 2 * step)), Lerp(step).Y);
}

}
