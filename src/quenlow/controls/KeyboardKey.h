#pragma once

#include "controls/Button.h"
#include "controls/KeyboardLayout.h"

namespace Quenlow {

class Keyboard;

/// What the on-screen keyboard shows at the moment.
enum class KeyboardPage { Letters, Symbols, Words, Emoji };

/// One key of the on-screen keyboard.
class KeyboardKey : public Button {
public:
    void Init(Quenlow::Keyboard& keyboard, const KeyboardLayout::Key& key);

    KeyAction Action() const { return _key.action; }
    /// What the key shows and types at the moment.
    QString Text() const;
    void SetCaps(bool caps);
    void SetPage(KeyboardPage page);
    bool HasSymbol() const { return !_key.symbol.isEmpty(); }

    void Click(bool longPress) override;
    /// Its frame must not lie below the keys around it.
    void OnScanStateChanged(bool highlighted) override;

private:
    void UpdateCaption();
    void ShowIcon(const QString& picture);

    Weak<Quenlow::Keyboard> _keyboard;
    KeyboardLayout::Key _key;
    KeyboardPage _page = KeyboardPage::Letters;
    bool _caps = false;
};

}
