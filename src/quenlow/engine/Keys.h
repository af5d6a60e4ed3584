#pragma once

#include <QString>

namespace Quenlow::Engine {

/// Keys that type a character have its unshifted code; these are the others.
enum Key : int {
    KeyNone = 0,
    KeyBackspace = 8,
    KeyTab = 9,
    KeyReturn = 13,
    KeyEscape = 27,
    KeySpace = 32,
    KeyDelete = 127,
    KeyPad0 = 256,
    KeyPad9 = KeyPad0 + 9,
    KeyPadPeriod,
    KeyPadDivide,
    KeyPadMultiply,
    KeyPadMinus,
    KeyPadPlus,
    KeyPadEnter,
    KeyUp = 273,
    KeyDown,
    KeyRight,
    KeyLeft,
    KeyInsert,
    KeyHome,
    KeyEnd,
    KeyPageUp,
    KeyPageDown,
    KeyF1 = 282,
    KeyF12 = KeyF1 + 11,
    KeyRightShift = 303,
    KeyLeftShift,
    KeyRightControl,
    KeyLeftControl,
    KeyRightAlt,
    KeyLeftAlt,
    KeyRightCommand,
    KeyLeftCommand,
};

/// The keys that type characters on a US keyboard.
const QString& TypingKeys();
/// What such a key types, alone or with Shift; null for any other key.
QChar TypedBy(int key, bool withShift);
/// The key that types a character so; `KeyNone` when none does.
int KeyTyping(QChar character, bool withShift);

/// What people call a key: "A", "Space", "F5", "LeftArrow".
QString KeyName(int key);

}
