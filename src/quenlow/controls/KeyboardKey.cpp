/*
 * Turns one planned key into a button that shows a picture or a caption and hands a click to the
 * keyboard. Caption and typed text both come from Text(), which depends on the page and the case
 * that the keyboard has set. Special keys follow neither, so their text stays as planned. A change
 * of page or case goes through UpdateCaption, so that a key shows what it types.
 */
#include "controls/KeyboardKey.h"

#include "controls/Keyboard.h"
#include "resources/Embedded.h"
#include "resources/TextResource.h"

namespace Quenlow {

namespace {

constexpr int KeyZ = 100;
constexpr Color OrdinaryCaption(70, 60, 20);
constexpr Color SpecialCaption(250, 250, 250);
/// The part of a key's width that its text may take.
constexpr double CaptionShare = 0.85;
/// The lower edge of a key shows its thickness; pictures stay off it.
constexpr double KeyThickness = 5;

QString IconOf(KeyAction action) {
    switch (action) {
    case KeyAction::Backspace:
        return QStringLiteral("keyBackspace.png");
    case KeyAction::Shift:
        return QStringLiteral("keyShift.png");
    case KeyAction::Left:
        return QStringLiteral("iconLeft.png");
    case KeyAction::Right:
        return QStringLiteral("iconRight.png");
    default:
        return {};
    }
}

}

void KeyboardKey::Init(Quenlow::Keyboard& keyboard, const KeyboardLayout::Key& key) {
    Button::Init(keyboard, key.bounds.Size(), Embedded::KeyLetter());
    _keyboard = &keyboard;
    _key = key;
    SetIgnoreDebounce(true);
    // A key has nothing to say, so a long press types as well.
    SetClickAtPress(true);
    // Who has a keyboard doesn't need this one.
    SetWantsFocus(false);
    SetCaptionOutline(key.special);
    SetDarkensWhenDown(true);
    SetBackColor(key.color);
    SetHighlightInfo(Embedded::HighlightRect());
    Place(key.bounds.X, key.bounds.Y, KeyZ);
    // An empty name from IconOf means that the key has a caption, which UpdateCaption can make
    // only after _keyboard and _key are set.
    if (const QString icon = IconOf(key.action); !icon.isEmpty())
        ShowIcon(icon);
    else
        UpdateCaption();
    SetName(key.text);
}

void KeyboardKey::ShowIcon(const QString& picture) {
    SetIcon(Embedded::GetEmbeddedSprite(picture), Rect(0, 0, Width(), Height() - KeyThickness), 1);
}

QString KeyboardKey::Text() const {
    if (_key.special)
        return _key.text;
    if (_page == KeyboardPage::Symbols && !_key.symbol.isEmpty())
        return _key.symbol;
    if (_page == KeyboardPage::Emoji && !_key.emoji.isEmpty())
        return _key.emoji;
    // A key without a symbol or emoji for the page falls back to its letter, and the case touches
    // only that letter.
    return _caps ? _key.text.toUpper() : _key.text.toLower();
}

void KeyboardKey::SetCaps(bool caps) {
    if (!_key.special && std::exchange(_caps, caps) != caps)
        UpdateCaption();
}

void KeyboardKey::SetPage(KeyboardPage page) {
    if (_key.special || std::exchange(_page, page) == page)
        return;
    const bool showsEmoji = page == KeyboardPage::Emoji && !_key.emoji.isEmpty();
    SetColorWhenUp(showsEmoji ? Colors::LightGreen() : _key.color);
    UpdateCaption();
}

void KeyboardKey::UpdateCaption() {
    const Ref<Quenlow::Keyboard> keyboard = _keyboard.Live();
    if (!keyboard)
        return;
    // Special keys never take over the page, so the key to the emoji is known by its action.
    const bool emoji = _page == KeyboardPage::Emoji || _key.action == KeyAction::ShowEmoji;
    const Ref<FontDef> font = emoji ? keyboard->EmojiFont() : _key.special ? keyboard->SpecialFont() : keyboard->Font();
    const Ref<ButtonCaption> caption =
        Make<ButtonCaption>(Make<TextResource>(LanguageId::DoNotLocalize, Text()), font,
                            _key.special ? SpecialCaption : OrdinaryCaption, CaptionShadow::False);
    caption->MaxWidth = CaptionShare * Width();
    caption->ScaleToFit = true;
    caption->Size = {Width(), Height() - KeyThickness};
    SetButtonCaption(caption);
}

void KeyboardKey::OnScanStateChanged(bool highlighted) {
    SetZ(highlighted ? KeyZ + 1 : KeyZ);
}

void KeyboardKey::Click(bool longPress) {
    // Typing may end the keyboard and this key with it, for instance through the accept key, so
    // the key holds on to itself.
    const Ref<KeyboardKey> self = this;
    Button::Click(longPress);
    const Ref<Quenlow::Keyboard> keyboard = _keyboard.Live();
    // Asked after Button::Click, so a key that was switched off by then types nothing.
    if (Active() && !longPress && keyboard)
        keyboard->ProcessKeyboardKey(*this);
}

}
