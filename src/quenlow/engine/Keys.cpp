/*
 * Translates between key codes, the characters they type and the names people read. Two strings
 * list the characters without and with Shift in the same order, so an index found in one is used
 * in the other; a change to one needs the matching change in the other.
 */
#include "engine/Keys.h"

#include <map>

namespace Quenlow::Engine {

/// In the order of `TypingKeys`.
static const QString& TypedWithShift() {
    static const QString typed = QStringLiteral(" ABCDEFGHIJKLMNOPQRSTUVWXYZ~!@#$%^&*()_+{}|:\"<>?");
    return typed;
}

const QString& TypingKeys() {
    static const QString keys = QStringLiteral(" abcdefghijklmnopqrstuvwxyz`1234567890-=[]\\;',./");
    return keys;
}

QChar TypedBy(int key, bool withShift) {
    // The key for "1" is at index 28, where the shifted string has "!". Codes such as those of the
    // arrows aren't found and give a null character.
    const qsizetype at = key == KeyNone ? -1 : TypingKeys().indexOf(QChar(key));
    return at < 0 ? QChar() : (withShift ? TypedWithShift() : TypingKeys())[at];
}

int KeyTyping(QChar character, bool withShift) {
    const qsizetype at = (withShift ? TypedWithShift() : TypingKeys()).indexOf(character);
    // The code always comes from the unshifted string: "!" with Shift gives the key "1", while "A"
    // without Shift gives KeyNone.
    return at < 0 ? KeyNone : int(TypingKeys()[at].unicode());
}

QString KeyName(int key) {
    static const std::map<int, QString> names{
        {KeyNone, "None"},
        {KeyBackspace, "Backspace"},
        {KeyTab, "Tab"},
        {KeyReturn, "Return"},
        {KeyEscape, "Escape"},
        {KeySpace, "Space"},
        {KeyDelete, "Delete"},
        {KeyPadPeriod, "KeypadPeriod"},
        {KeyPadDivide, "KeypadDivide"},
        {KeyPadMultiply, "KeypadMultiply"},
        {KeyPadMinus, "KeypadMinus"},
        {KeyPadPlus, "KeypadPlus"},
        {KeyPadEnter, "KeypadEnter"},
        {KeyUp, "UpArrow"},
        {KeyDown, "DownArrow"},
        {KeyRight, "RightArrow"},
        {KeyLeft, "LeftArrow"},
        {KeyInsert, "Insert"},
        {KeyHome, "Home"},
        {KeyEnd, "End"},
        {KeyPageUp, "PageUp"},
        {KeyPageDown, "PageDown"},
        {KeyRightShift, "RightShift"},
        {KeyLeftShift, "LeftShift"},
        {KeyRightControl, "RightControl"},
        {KeyLeftControl, "LeftControl"},
        {KeyRightAlt, "RightAlt"},
        {KeyLeftAlt, "LeftAlt"},
        {KeyRightCommand, "RightCommand"},
        {KeyLeftCommand, "LeftCommand"},
    };
    // Names go first, as Tab or Delete have codes below 256 and would otherwise come out as bare
    // control characters.
    if (const auto name = names.find(key); name != names.end())
        return name->second;
    if (key >= KeyPad0 && key <= KeyPad9)
        return QStringLiteral("Keypad%1").arg(key - KeyPad0);
    if (key >= KeyF1 && key <= KeyF12)
        return QStringLiteral("F%1").arg(key - KeyF1 + 1);
    // Code 97 gives "A"; a code without a name from 256 up, such as 300, gives its number.
    return key < 256 ? QString(QChar(key)).toUpper() : QString::number(key);
}

}
