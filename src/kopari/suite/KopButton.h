#pragma once

#include "controls/Button.h"

namespace Kopari {

/// A button that students press in the activities.
class KopButton : public Quenlow::Button {
public:
    using Button::Init;
    /// Scanning visits it after everything that is on the page already. The key presses it, too.
    void Init(Quenlow::View& page, Quenlow::ButtonResource* picture, Quenlow::SoundResource* name,
              const Quenlow::CommandInfo& command, Quenlow::KeyInfo key);

    /// Whoever types is faster than a finger on the screen: each press of a key counts.
    void Type();
};

}
