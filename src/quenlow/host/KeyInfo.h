#pragma once

#include "engine/Keys.h"

#include <QString>

#include <array>

namespace pugi {
class xml_node;
}

namespace Quenlow {

class EventManager;

/// The keys that change the meaning of others, as a set.
enum class KeyModifiers {
    None = 0,
    Control = 1,
    Shift = 2,
    ControlShift = 3,
    Alt = 4,
    ControlAlt = 5,
    ShiftAlt = 6,
    ControlShiftAlt = 7,
    Command = 8,
    ControlCommand = 9,
    ShiftCommand = 10,
};

constexpr KeyModifiers operator|(KeyModifiers a, KeyModifiers b) {
    return KeyModifiers(int(a) | int(b));
}
constexpr bool operator&(KeyModifiers modifiers, KeyModifiers modifier) {
    return int(modifiers) & int(modifier);
}

/// A key together with the modifiers held down with it. `KeyInfo()` is no key at all.
struct KeyInfo {
    /// A number of `Engine::Key`, or the character that the key types without Shift.
    int Code = 0;
    KeyModifiers Modifier = KeyModifiers::None;

    constexpr KeyInfo() = default;
    constexpr explicit KeyInfo(int code, KeyModifiers modifier = KeyModifiers::None) : Code(code), Modifier(modifier) {}
    /// The key with a further modifier.
    constexpr KeyInfo(KeyInfo key, KeyModifiers modifier) : Code(key.Code), Modifier(key.Modifier | modifier) {}

    /// The key that types the character on a US keyboard; none for characters that it doesn't have.
    static KeyInfo Typing(QChar character);
    /// The key that an element's attributes `key` and `keyModifier` name, such as "f5" with "control+shift".
    static KeyInfo FromXml(const pugi::xml_node& element);

    /// Makes a further key known, such as Insert: from now on it arrives as an event, and types the character.
    static KeyInfo Register(int code, QChar character = {});
    /// Tells what a key types with its modifiers, where that isn't known yet.
    static void AddAsciiKey(KeyInfo key, QChar character);

    /// Both the key and its modifiers are the same.
    friend constexpr bool operator==(KeyInfo, KeyInfo) = default;
    friend constexpr auto operator<=>(KeyInfo, KeyInfo) = default;
    /// The same key, whatever the modifiers.
    constexpr bool Equals(int code) const { return Code == code; }

    /// The character that the key types; null for keys that type none. Control and Alt don't change it.
    QChar Ascii() const;
    bool IsAscii() const { return !Ascii().isNull(); }
    bool IsLetter() const { return Ascii().isLetter(); }
    bool IsDigit() const { return Ascii().isDigit(); }
    bool IsLetterOrDigit() const { return Ascii().isLetterOrNumber(); }
    /// 0 to 9 for a digit, otherwise -1.
    int NumericValue() const { return Ascii().digitValue(); }

    /// The key alone, as people call it.
    QString ShortcutKey() const;
    /// The key with its modifiers, as a button shows it.
    QString ShortcutText() const;
    QString ToString() const;

    /// Turns what happened on the keyboard in this frame into events. A held key repeats itself.
    static void CheckForKeyEvents(EventManager& events);

    /// The digits 0 to 9 of the top row and of the keypad.
    static const std::array<KeyInfo, 10>& Numbers();
    static const std::array<KeyInfo, 10>& NumPad();

    // clang-format off
    static constexpr KeyInfo Empty() { return KeyInfo(); }
    static constexpr KeyInfo Backspace() { return KeyInfo(Engine::KeyBackspace); }
    static constexpr KeyInfo Tab() { return KeyInfo(Engine::KeyTab); }
    static constexpr KeyInfo Enter() { return KeyInfo(Engine::KeyReturn); }
    static constexpr KeyInfo Escape() { return KeyInfo(Engine::KeyEscape); }
    static constexpr KeyInfo Space() { return KeyInfo(' '); }
    static constexpr KeyInfo PageUp() { return KeyInfo(Engine::KeyPageUp); }
    static constexpr KeyInfo PageDown() { return KeyInfo(Engine::KeyPageDown); }
    static constexpr KeyInfo End() { return KeyInfo(Engine::KeyEnd); }
    static constexpr KeyInfo Home() { return KeyInfo(Engine::KeyHome); }
    static constexpr KeyInfo Left() { return KeyInfo(Engine::KeyLeft); }
    static constexpr KeyInfo Up() { return KeyInfo(Engine::KeyUp); }
    static constexpr KeyInfo Right() { return KeyInfo(Engine::KeyRight); }
    static constexpr KeyInfo Down() { return KeyInfo(Engine::KeyDown); }
    static constexpr KeyInfo Delete() { return KeyInfo(Engine::KeyDelete); }

    static constexpr KeyInfo F(int number) { return KeyInfo(Engine::KeyF1 + number - 1); }
    static constexpr KeyInfo F1() { return F(1); }
    static constexpr KeyInfo F2() { return F(2); }
    static constexpr KeyInfo F3() { return F(3); }
    static constexpr KeyInfo F4() { return F(4); }
    static constexpr KeyInfo F5() { return F(5); }
    static constexpr KeyInfo F6() { return F(6); }
    static constexpr KeyInfo F7() { return F(7); }
    static constexpr KeyInfo F8() { return F(8); }
    static constexpr KeyInfo F9() { return F(9); }
    static constexpr KeyInfo F10() { return F(10); }
    static constexpr KeyInfo F11() { return F(11); }
    static constexpr KeyInfo F12() { return F(12); }

    static constexpr KeyInfo D0() { return KeyInfo('0'); }
    static constexpr KeyInfo D1() { return KeyInfo('1'); }
    static constexpr KeyInfo D2() { return KeyInfo('2'); }
    static constexpr KeyInfo D3() { return KeyInfo('3'); }
    static constexpr KeyInfo D4() { return KeyInfo('4'); }
    static constexpr KeyInfo D5() { return KeyInfo('5'); }
    static constexpr KeyInfo D6() { return KeyInfo('6'); }
    static constexpr KeyInfo D7() { return KeyInfo('7'); }
    static constexpr KeyInfo D8() { return KeyInfo('8'); }
    static constexpr KeyInfo D9() { return KeyInfo('9'); }

    static constexpr KeyInfo Decimal() { return KeyInfo(Engine::KeyPadPeriod); }
    static constexpr KeyInfo Add() { return KeyInfo(Engine::KeyPadPlus); }
    static constexpr KeyInfo Subtract() { return KeyInfo(Engine::KeyPadMinus); }
    static constexpr KeyInfo Multiply() { return KeyInfo(Engine::KeyPadMultiply); }
    static constexpr KeyInfo Divide() { return KeyInfo(Engine::KeyPadDivide); }
    static constexpr KeyInfo KeypadEnter() { return KeyInfo(Engine::KeyPadEnter); }

    static constexpr KeyInfo A() { return KeyInfo('a'); }
    static constexpr KeyInfo C() { return KeyInfo('c'); }
    static constexpr KeyInfo V() { return KeyInfo('v'); }
    static constexpr KeyInfo X() { return KeyInfo('x'); }
    static constexpr KeyInfo Z() { return KeyInfo('z'); }
    static constexpr KeyInfo Hyphen() { return KeyInfo('-'); }
    static constexpr KeyInfo Comma() { return KeyInfo(','); }
    static constexpr KeyInfo Period() { return KeyInfo('.'); }
    // clang-format on
};

}
