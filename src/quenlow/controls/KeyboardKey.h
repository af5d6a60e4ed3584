#pragma once

#include "controls/Button.h"

namespace Quenlow {

class Keyboard;

/// What a key of the on-screen keyboard does.
enum class KeyAction { Type, TypeWord, Backspace, Left, Right, Shift, ShowSymbols, ShowWords, ShowEmoji, Accept };

/// What the on-screen keyboard shows at the moment.
enum class KeyboardPage { Letters, Symbols, Words, Emoji };

/// One key of the on-screen keyboard.
class KeyboardKey : public Button {
public:
    /// Special keys stand out and keep their text whatever page is shown.
    void Init(Quenlow::Keyboard& keyboard, KeyAction action, const QString& text, const Rect& bounds,
              Quenlow::Color color, bool special);

    KeyAction Action() const { return _action; }
    bool Special() const { return _special; }
    /// What the key shows and types at the moment.
    QString Text() const;
    void SetCaps(bool caps);
    void SetPage(KeyboardPage page);
    /// What it types on the page of symbols; empty for a key without one.
    QString Symbol;
    QString Emoji;

    void Click(bool longPress) override;
    /// Its frame must not lie below the keys around it.
    void OnScanStateChanged(bool highlighted) override;

private:
    void UpdateCaption();
    void ShowIcon(const QString& picture);

    Weak<Quenlow::Keyboard> _keyboard;
    KeyAction _action = KeyAction::Type;
    QString _text;
    KeyboardPage _page = KeyboardPage::Letters;
    bool _special = false;
    bool _caps = false;
};

}
