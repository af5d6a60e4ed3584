/*
 * Turns the key presses of a frame into queued events, and translates between keys, the characters
 * they type and their names in XML. CheckForKeyEvents works out the modifiers of each press,
 * queues a down event and remembers the key until it is let go, so that it can repeat. Two static
 * tables, filled as the program runs, hold the codes that are listened to and the characters that
 * the US layout doesn't cover. Register writes to both, so it has to run before the first press
 * that should arrive.
 */
#include "host/KeyInfo.h"

#include "engine/Scene.h"
#include "files/Error.h"
#include "files/XmlUtils.h"
#include "host/EventManager.h"
#include "host/KeyEvent.h"

#include <QTextBoundaryFinder>

#include <algorithm>
#include <iostream>
#include <map>

namespace Quenlow {

namespace {

constexpr TimeSpan FirstRepeatDelay = std::chrono::milliseconds(500);
constexpr TimeSpan RepeatDelay = std::chrono::milliseconds(50);

/// The keys of the keypad type their sign with and without Shift.
QChar TypedByKeypad(int code) {
    // The order follows the key codes from KeyPad0 on, so the offset is the index: KeyPad0 + 10
    // gives the period. The string has to cover the whole range up to KeyPadPlus, or the index
    // runs past its end.
    static const QString keypad = QStringLiteral("0123456789./*-+");
    return code >= Engine::KeyPad0 && code <= Engine::KeyPadPlus ? keypad[code - Engine::KeyPad0] : QChar();
}

/// What a key types with exactly these modifiers on a US keyboard.
QChar TypedOnUsKeyboard(KeyInfo key) {
    const bool withShift = key.Modifier == KeyModifiers::Shift;
    if (key.Modifier != KeyModifiers::None && !withShift)
        return {};
    if (key.Code >= Engine::KeyPad0)
        return withShift ? QChar() : TypedByKeypad(key.Code);
    return Engine::TypedBy(key.Code, withShift);
}

/// What the keys type that the program has made known.
std::map<KeyInfo, QChar>& FurtherCharacters() {
    static std::map<KeyInfo, QChar> characters;
    return characters;
}

// The US layout has the first say; characters made known later only fill the gaps that it leaves.
QChar TypedExactlyBy(KeyInfo key) {
    const QChar typed = TypedOnUsKeyboard(key);
    const auto further = FurtherCharacters().find(key);
    return typed.isNull() && further != FurtherCharacters().end() ? further->second : typed;
}

/// The keys that are listened to.
std::vector<int>& EventKeys() {
    // Built at the first call. Register appends to it later, and CheckForKeyEvents queues no key
    // of its own for a code that is missing here.
    static std::vector<int> keys = [] {
        using namespace Engine;
        std::vector<int> keys{KeyBackspace, KeyTab,  KeyReturn, KeyEscape,  KeySpace, KeyPageUp,    KeyPageDown,
                              KeyEnd,       KeyHome, KeyLeft,   Key::KeyUp, KeyRight, Key::KeyDown, KeyDelete};
        const auto add = [&keys](int first, int last) {
            for (int key = first; key <= last; ++key)
                keys.push_back(key);
        };
        add(KeyF1, KeyF12);
        add('0', '9');
        add(KeyPad0, KeyPadEnter);
        // Digits and the blank are in the list already.
        for (const QChar key : TypingKeys())
            if (!key.isDigit() && key != ' ')
                keys.push_back(key.unicode());
        return keys;
    }();
    return keys;
}

KeyModifiers ModifiersOf(const Engine::Input::KeyPress& press, const EventManager& events) {
    using namespace Engine;
    // A Shift that was locked may have been forgotten: it changes what a hand types and where Tab leads, but no switch
    // and no shortcut.
    const bool heedsLatched = press.key == KeyTab || events.IsTyping(KeyInfo(press.key));
    // Either side counts while it is held, but a latched modifier is looked up under its left key
    // alone.
    const auto held = [&](int left, int right, KeyModifiers modifier) {
        const bool isHeld = press.held.contains(left) || press.held.contains(right);
        return isHeld || (heedsLatched && press.latched.contains(left)) ? modifier : KeyModifiers::None;
    };
    return held(KeyLeftAlt, KeyRightAlt, KeyModifiers::Alt) | held(KeyLeftShift, KeyRightShift, KeyModifiers::Shift) |
           held(KeyLeftControl, KeyRightControl, KeyModifiers::Control) |
           held(KeyLeftCommand, KeyRightCommand, KeyModifiers::Command);
}

/// Keys that are down, with the modifiers of their press, and when each repeats itself next.
struct HeldKeys {
    // The modifiers are part of the map's key, so a letter pressed with Shift still repeats and is
    // let go as a shifted one after Shift itself was released.
    std::map<KeyInfo, TimeSpan> repeatAt;
};

// Cuts at grapheme boundaries, so a letter followed by a combining accent stays one event. At the
// end toNextBoundary returns -1, which stops the loop; empty text queues nothing.
void QueueComposedText(EventManager& events, const QString& text) {
    QTextBoundaryFinder characters(QTextBoundaryFinder::Grapheme, text);
    for (qsizetype start = 0, end; (end = characters.toNextBoundary()) > start; start = end)
        events.QueueEvent(Make<KeyDownEvent>(text.mid(start, end - start)));
}

// The whole name has to match, order and case included: "shift+control" gives None, which FromXml
// reports.
KeyModifiers ModifierNamed(const QString& name) {
    using enum KeyModifiers;
    static const std::map<QString, KeyModifiers> modifiers{
        {"control", Control},
        {"shift", Shift},
        {"alt", Alt},
        {"control+shift", ControlShift},
        {"control+alt", ControlAlt},
        {"shift+alt", ShiftAlt},
        {"control+shift+alt", ControlShiftAlt},
    };
    const auto found = modifiers.find(name);
    return found == modifiers.end() ? None : found->second;
}

KeyInfo KeyNamed(const QString& name) {
    static const std::map<QString, KeyInfo> keys = [] {
        std::map<QString, KeyInfo> keys{
            {"backspace", KeyInfo::Backspace()}, {"tab", KeyInfo::Tab()},       {"enter", KeyInfo::Enter()},
            {"escape", KeyInfo::Escape()},       {"space", KeyInfo::Space()},   {"pageup", KeyInfo::PageUp()},
            {"pagedown", KeyInfo::PageDown()},   {"end", KeyInfo::End()},       {"home", KeyInfo::Home()},
            {"left", KeyInfo::Left()},           {"up", KeyInfo::Up()},         {"right", KeyInfo::Right()},
            {"down", KeyInfo::Down()},           {"delete", KeyInfo::Delete()},
        };
        for (int number = 1; number <= 12; ++number)
            keys[QStringLiteral("f%1").arg(number)] = KeyInfo::F(number);
        return keys;
    }();
    const auto found = keys.find(name);
    return found == keys.end() ? KeyInfo() : found->second;
}

}

// Tries the key without Shift first, so Shift is only part of the result where it is needed: a
// slash gives the plain key, a question mark the same key with Shift.
KeyInfo KeyInfo::Typing(QChar character) {
    if (const int key = Engine::KeyTyping(character, false))
        return KeyInfo(key);
    const int key = Engine::KeyTyping(character, true);
    return key ? KeyInfo(key, KeyModifiers::Shift) : KeyInfo();
}

KeyInfo KeyInfo::FromXml(const pugi::xml_node& element) {
    if (!element)
        return KeyInfo();
    const QString name = XmlUtils::GetAttribute(element, "key");
    const KeyInfo key = KeyNamed(name);
    if (key == KeyInfo())
        Error::WriteLine(QStringLiteral("Key xml not matched: %1, %2").arg(XmlUtils::Name(element), name));
    const QString held = XmlUtils::GetAttribute(element, "keyModifier");
    const KeyModifiers modifier = ModifierNamed(held);
    if (!held.isEmpty() && modifier == KeyModifiers::None)
        Error::WriteLine(QStringLiteral("Modifier xml not matched: %1, %2").arg(XmlUtils::Name(element), held));
    return KeyInfo(key, modifier);
}

// A small letter also brings its capital, filed under Shift. Without a character AddAsciiKey turns
// the null one away, and the key merely arrives as an event. Registering a code again doesn't list
// it twice.
KeyInfo KeyInfo::Register(int code, QChar character) {
    const KeyInfo key(code);
    AddAsciiKey(key, character);
    if (character >= 'a' && character <= 'z')
        AddAsciiKey(KeyInfo(code, KeyModifiers::Shift), character.toUpper());
    if (code != 0 && std::ranges::find(EventKeys(), code) == EventKeys().end())
        EventKeys().push_back(code);
    return key;
}

// Takes printable ASCII only, from the blank to the tilde. The first character of a combination
// stays; a further one is reported and dropped.
void KeyInfo::AddAsciiKey(KeyInfo key, QChar character) {
    if (character < ' ' || character > '~')
        return;
    if (TypedExactlyBy(key).isNull())
        FurtherCharacters()[key] = character;
    else
        std::cout << "KeyInfo: duplicate ascii key combination! "
                  << qPrintable(key.ToString() + QStringLiteral(", ") + character) << std::endl;
}

// When the exact modifiers type nothing, the bare key decides. Shift with keypad 5 therefore still
// gives 5, and Control+Shift with the A key gives a small a, since the second look drops Shift
// too.
QChar KeyInfo::Ascii() const {
    const QChar typed = TypedExactlyBy(*this);
    return typed.isNull() ? TypedExactlyBy(KeyInfo(Code)) : typed;
}

QString KeyInfo::ShortcutKey() const {
    return IsAscii() ? QString(Ascii()).toUpper() : Engine::KeyName(Code);
}

// Code 0 gives an empty text whatever its modifiers. Control and Shift with the A key give
// "Ctrl+Shift+A"; Command leaves no trace in the text.
QString KeyInfo::ShortcutText() const {
    if (Code == 0)
        return {};
    QString text;
    if (Modifier & KeyModifiers::Control)
        text += "Ctrl+";
    // "Atl" is how this text is spelled: don't mend it.
    if (Modifier & KeyModifiers::Alt)
        text += "Atl+";
    if (Modifier & KeyModifiers::Shift)
        text += "Shift+";
    return text + ShortcutKey();
}

QString KeyInfo::ToString() const {
    QString text = QStringLiteral("%1[%2]").arg(Engine::KeyName(Code)).arg(Code);
    if (Modifier != KeyModifiers::None)
        text += '+';
    for (const auto& [modifier, name] : {std::pair(KeyModifiers::Control, "Control"),
                                         {KeyModifiers::Shift, "Shift"},
                                         {KeyModifiers::Alt, "Alt"},
                                         {KeyModifiers::Command, "Command"}})
        if (Modifier & modifier)
            text += QLatin1String(name);
    return text;
}

const std::array<KeyInfo, 10>& KeyInfo::Numbers() {
    static constexpr std::array<KeyInfo, 10> keys{D0(), D1(), D2(), D3(), D4(), D5(), D6(), D7(), D8(), D9()};
    return keys;
}

const std::array<KeyInfo, 10>& KeyInfo::NumPad() {
    static const std::array<KeyInfo, 10> keys = [] {
        std::array<KeyInfo, 10> keys;
        for (int digit = 0; digit < 10; ++digit)
            keys[digit] = KeyInfo(Engine::KeyPad0 + digit);
        return keys;
    }();
    return keys;
}

void KeyInfo::CheckForKeyEvents(EventManager& events) {
    const Engine::Input& input = Engine::Scene::Current()->Input();
    const TimeSpan now = Engine::Scene::Time();
    auto& repeatAt = Engine::Scene::State<HeldKeys>().repeatAt;

    for (const Engine::Input::KeyPress& press : input.KeysDown()) {
        // Comes before the check of the key, because composed text may arrive with a key that
        // isn't listened to.
        QueueComposedText(events, press.text);
        if (std::ranges::find(EventKeys(), press.key) == EventKeys().end())
            continue;
        const KeyInfo key(press.key, ModifiersOf(press, events));
        // What presses something does so once; nobody lets go and comes back as quickly as a contact that bounces.
        const bool presses = key.Equals(Engine::KeySpace) || key.Equals(Engine::KeyReturn) || events.IsSwitch(key);
        events.QueueEvent(Make<KeyDownEvent>(key, presses && press.bounces));
        repeatAt[key] = now + FirstRepeatDelay;
    }

    // Runs after the new presses were entered, so a key that went down and up within one frame
    // gets its down event first, then its up event, and is forgotten.
    for (auto held = repeatAt.begin(); held != repeatAt.end();) {
        auto& [key, next] = *held;
        if (input.KeyWentUp(key.Code))
            events.QueueEvent(Make<KeyUpEvent>(key));
        if (!input.KeyHeld(key.Code)) {
            held = repeatAt.erase(held);
            continue;
        }
        // The next repeat is counted from now and not from when it was due, so a slow frame isn't
        // made up for: after 200 ms one repeat is queued, not four.
        if (now > next) {
            events.QueueEvent(Make<KeyDownEvent>(key, true));
            next = now + RepeatDelay;
        }
        ++held;
    }
}

}
