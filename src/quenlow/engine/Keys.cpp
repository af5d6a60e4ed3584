#include "engine/Keys.h"

#include <map>

namespace Quenlow::Engine {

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
    if (const auto name = names.find(key); name != names.end())
        return name->second;
    if (key >= KeyPad0 && key <= KeyPad9)
        return QStringLiteral("Keypad%1").arg(key - KeyPad0);
    if (key >= KeyF1 && key <= KeyF12)
        return QStringLiteral("F%1").arg(key - KeyF1 + 1);
    return key < 256 ? QString(QChar(key)).toUpper() : QString::number(key);
}

}
