/*
 * Wires a picture button to its spoken name, command, key and the page's scan group, and lets a
 * typed key fire it even while its last press still shows.
 */
#include "suite/KopButton.h"

#include "framework/View.h"
#include "host/ScanGroup.h"
#include "resources/ButtonResource.h"
#include "resources/SoundResource.h"

namespace Kopari {

using namespace Quenlow;

void KopButton::Init(View& page, ButtonResource* picture, SoundResource* name, const CommandInfo& command,
                     KeyInfo key) {
    Button::Init(page, picture);
    SetScanSpeakSound(name);
    SetCommand(command);
    SetKeyCommand(key);
    page.Scanning()->Add(this);
}

void KopButton::Type() {
    // Its last press still shows, after a frame that took long.
    if (State() == PushState::Down && (ClickAfterCommand() || PushButton()))
        return OnCommand();
    // Debouncing is ignored for this one click only; later presses go through it again.
    SetIgnoreDebounce(true);
    Click(false);
    SetIgnoreDebounce(false);
}

}
