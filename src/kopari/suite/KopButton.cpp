#include "suite/KopButton.h"

#include "framework/View.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "resources/ButtonResource.h"
#include "resources/SoundResource.h"

#include <cmath>

namespace Kopari {

using namespace Quenlow;

namespace {

/// Also for a button whose page is gone already.
Point Pointer() {
    return Quenlow::Window::MainWindow()->MousePosition();
}

}

/// The last press that counted, and the taps that followed it. A press is known by the time when it began.
struct KopButton::Tapping {
    TimeSpan counted = TimeSpan::min(), last = TimeSpan::min();
    Weak<KopButton> button;
    Point place;
    /// When the buttons became what they are.
    TimeSpan changed = TimeSpan::min();

    bool GoesOnWith(TimeSpan press) const { return press <= last + Debounce; }
    bool IsMeantAsOne(TimeSpan press) const {
        // Whoever goes on for longer wants something to happen.
        constexpr TimeSpan Longest = std::chrono::milliseconds(2500);
        return GoesOnWith(press) && press <= counted + Longest;
    }
    bool IsAt(Point other) const {
        constexpr double SamePlace = 40;
        return std::hypot(other.X - place.X, other.Y - place.Y) < SamePlace;
    }
};

void KopButton::Init(View& page, ButtonResource* picture, SoundResource* name, const CommandInfo& command,
                     KeyInfo key) {
    Button::Init(page, picture);
    SetScanSpeakSound(name);
    SetCommand(command);
    SetKeyCommand(key);
    page.Scanning()->Add(this);
}

bool KopButton::IsTappingOn() {
    Tapping& taps = Quenlow::Window::State<Tapping>();
    if (HeldSince() && *HeldSince() <= taps.changed)
        return true;
    const bool isSame = taps.button.Get() == this || (_isTouched && taps.IsAt(Pointer()));
    if (!isSame || !taps.IsMeantAsOne(PressTime()))
        return false;
    taps.last = PressTime();
    return true;
}

void KopButton::NoteTap(Point mouse) {
    Tapping& taps = Quenlow::Window::State<Tapping>();
    const TimeSpan now = Quenlow::Window::Now();
    if (taps.IsAt(mouse) && taps.GoesOnWith(now))
        taps.last = now;
}

void KopButton::NoteChange() {
    Tapping& taps = Quenlow::Window::State<Tapping>();
    const TimeSpan now = Quenlow::Window::Now();
    taps.changed = now;
    if (taps.GoesOnWith(now))
        taps.counted = now;
}

void KopButton::Click(bool longPress) {
    if (!longPress && !IgnoreDebounce() && IsTappingOn())
        return;
    _pressed = PressTime();
    Button::Click(longPress);
}

void KopButton::Type() {
    SetIgnoreDebounce(true);
    Click(false);
    SetIgnoreDebounce(false);
}

void KopButton::OnMouseDown(Point mouse, int clicks) {
    _isTouched = true;
    Button::OnMouseDown(mouse, clicks);
    _isTouched = false;
}

void KopButton::OnMouseUp(Point mouse) {
    _isTouched = true;
    Button::OnMouseUp(mouse);
    _isTouched = false;
}

void KopButton::OnCommand() {
    Tapping& taps = Quenlow::Window::State<Tapping>();
    taps = {Quenlow::Window::Now(), _pressed, this, Pointer(), taps.changed};
    Button::OnCommand();
}

}
