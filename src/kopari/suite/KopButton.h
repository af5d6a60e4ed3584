#pragma once

#include "controls/Button.h"

namespace Kopari {

/// A button that students press in the activities. However often a trembling hand taps in a row, it counts once, also
/// when the first tap has brought another page or another button to that place. Taps that begin half a second apart are
/// calm: each of them counts.
class KopButton : public Quenlow::Button {
public:
    using Button::Init;
    /// Scanning visits it after everything that is on the page already. The key presses it, too.
    void Init(Quenlow::View& page, Quenlow::ButtonResource* picture, Quenlow::SoundResource* name,
              const Quenlow::CommandInfo& command, Quenlow::KeyInfo key);

    /// The window tells of every tap, wherever it goes.
    static void NoteTap(Quenlow::Point mouse);
    /// The buttons mean something else from now on: taps that go on, and a finger that lies there already, still mean
    /// what was there before.
    static void NoteChange();

    void Click(bool longPress) override;
    /// Whoever types is faster than a finger on the screen: each press of a key counts.
    void Type();

    void OnMouseDown(Quenlow::Point mouse, int clicks) override;
    void OnMouseUp(Quenlow::Point mouse) override;

protected:
    /// Whether the same taps go on that have counted already, or the press began before the last change.
    bool IsTappingOn();
    void OnCommand() override;

private:
    struct Tapping;

    /// A finger or the mouse is pressing it just now, not a key or a switch.
    bool _isTouched = false;
    /// When the last press began that wasn't one of many.
    Quenlow::TimeSpan _pressed{};
};

}
