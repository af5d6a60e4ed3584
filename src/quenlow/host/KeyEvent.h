#pragma once

#include "host/BaseEvent.h"
#include "host/KeyInfo.h"

namespace Quenlow {

/// Something happened to a key.
class KeyEvent : public BaseEvent {
public:
    void Init(Quenlow::KeyInfo key) {
        BaseEvent::Init();
        _key = key;
    }

    Quenlow::KeyInfo KeyInfo() const { return _key; }

private:
    Quenlow::KeyInfo _key;
};

/// A key was pressed, or is held and repeats itself.
class KeyDownEvent : public KeyEvent {
public:
    void Init(Quenlow::KeyInfo key, bool isRepeat) {
        KeyEvent::Init(key);
        _isRepeat = isRepeat;
    }
    /// A character that was composed from several keys, such as an accented letter, or comes from a key that a US
    /// keyboard doesn't have. Its key is the one that types it there, or `KeyInfo::Empty()` when there is none.
    void Init(const QString& text) {
        KeyEvent::Init(text.size() == 1 ? Quenlow::KeyInfo::Typing(text.front()) : Quenlow::KeyInfo());
        _text = text;
    }

    bool IsRepeat() const { return _isRepeat; }
    /// Blank and Enter press what has the focus, once each time.
    bool IsPress() const { return !_isRepeat && (KeyInfo() == Quenlow::KeyInfo::Space() || IsEnter()); }
    /// On either side of the keyboard.
    bool IsEnter() const {
        return KeyInfo() == Quenlow::KeyInfo::Enter() || KeyInfo() == Quenlow::KeyInfo::KeypadEnter();
    }
    /// The composed character; empty for an ordinary key, whose character is `KeyInfo().Ascii()`.
    const QString& Text() const { return _text; }

private:
    QString _text;
    bool _isRepeat = false;
};

/// A key was let go; it has the modifiers with which it was pressed.
class KeyUpEvent : public KeyEvent {};

}
