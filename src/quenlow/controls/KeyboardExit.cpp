/*
 * Gives switch scanning a stop behind the rows of keys: a transparent sprite over the whole
 * keyboard that is offered only while the accept key is inactive and, when chosen, takes the focus
 * from the text box.
 */
#include "controls/KeyboardExit.h"

#include "controls/Keyboard.h"
#include "controls/KeyboardKey.h"
#include "controls/TextBox.h"
#include "framework/Sprite.h"
#include "host/ScanGroup.h"
#include "resources/Embedded.h"

namespace Quenlow {

void KeyboardExit::Init(Keyboard& keyboard, KeyboardKey& accept) {
    NativeSprite::Init(keyboard, keyboard.Size());
    SetBackColor(Colors::Transparent());
    SetIgnoreMouse(true);
    SetZ(Sprite::TopMost);
    _keyboard = &keyboard;
    _accept = &accept;
}

Ref<ScanGroup> KeyboardExit::ScanParent() const {
    return _scanParent.Live();
}

void KeyboardExit::SetScanParent(ScanGroup* parent) {
    _scanParent = parent;
}

void KeyboardExit::ScanSelect() {
    const Ref<Keyboard> keyboard = _keyboard.Live();
    if (const Ref<TextBox> textBox = keyboard ? keyboard->TextBox() : nullptr)
        textBox->RemoveFocus();
}

bool KeyboardExit::WantsToScan() const {
    // Once the key is gone, the exit isn't offered either.
    const Ref<KeyboardKey> accept = _accept.Live();
    return accept && !accept->Active();
}

Ref<NativeSprite> KeyboardExit::CreateHighlight(Quenlow::Color color) {
    constexpr double Inset = 20;
    // The negative value shrinks the frame to 20 inside the edges.
    return Embedded::HighlightRect()->CreateHighlight(*this, color, Rect(Size()).InflateRect(-Inset));
}

}
