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

/// The last press that counted, and the taps that followed it.
struct KopButton::Tapping {
    TimeSpan counted = TimeSpan::min(), last = TimeSpan::min();
    Weak<KopButton> button;
    Point place;

    bool GoesOn() const {
        // Whoever goes on for longer wants something to happen.
        constexpr TimeSpan Longest = std::chrono::milliseconds(2500);
        const TimeSpan now = Quenlow::Window::Now();
        return now <= last + Debounce && now <= counted + Longest;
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
    const bool isSame = taps.button.Get() == this || (_isTouched && taps.IsAt(Pointer()));
    if (!isSame || !taps.GoesOn())
        return false;
    taps.last = Quenlow::Window::Now();
    return true;
}

void KopButton::NoteTap(Point mouse) {
    Tapping& taps = Quenlow::Window::State<Tapping>();
    if (taps.IsAt(mouse) && taps.GoesOn())
        taps.last = Quenlow::Window::Now();
}

void KopButton::NoteChange() {
    Tapping& taps = Quenlow::Window::State<Tapping>();
    if (taps.GoesOn())
        taps.counted = Quenlow::Window::Now();
}

void KopButton::Click(bool longPress) {
    if (longPress || IgnoreDebounce() || !IsTappingOn())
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
    const TimeSpan now = Quenlow::Window::Now();
    Quenlow::Window::State<Tapping>() = {now, now, this, Pointer()};
    Button::OnCommand();
}

}
