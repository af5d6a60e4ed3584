#pragma once

#include "controls/NativeControl.h"
#include "controls/SideCaption.h"
#include "controls/TextBoxType.h"
#include "geometry/Padding.h"
#include "host/ICommandHandler.h"
#include "host/IScannable.h"
#include "host/KeyInfo.h"

namespace Quenlow {

class Button;
class FontDef;
class GroupBox;
class Keyboard;
class Text;
class TextResource;
class TypedText;

/// A field to type in. While it has the focus, a keyboard slides up from the bottom of the screen; keys, fingers and
/// switches all write through it. Passwords show bullets, with the letter just typed readable for a second.
class TextBox : public NativeControl, public IScannable, public ICommandHandler {
public:
    /// Of a box with one line; several lines hold what fits in.
    static constexpr int DefaultMaxLength = 320;
    static constexpr QChar BulletChar = u'\u2022';
    static constexpr TimeSpan BulletDelay = std::chrono::seconds(1);

    /// Without a font it takes that of the view.
    void Init(View& view, FontDef* font, double width, int numLines, Quenlow::TextBoxType type);
    void Init(View& view, FontDef* font, double width, Quenlow::TextBoxType type) { Init(view, font, width, 1, type); }
    void Init(View& view, double width, Quenlow::TextBoxType type) { Init(view, nullptr, width, 1, type); }
    void Init(View& view, double width, int numLines, Quenlow::TextBoxType type) {
        Init(view, nullptr, width, numLines, type);
    }
    /// In a group box, with a label at its left.
    void Init(GroupBox& owner, TextResource* caption, double width, Quenlow::TextBoxType type);

    static double GetHeight(const FontDef& font, int numLines);
    static QString GetPasswordString(int length);
    /// The gap between a label and its box.
    static double GetCaptionSpacing(const FontDef* font);

    QString Text() const { return _text; }
    /// Too long a text is cut. The cursor goes to its end.
    void SetText(const QString& text);
    /// What is on the screen: the text, or its bullets.
    QString Display() const;
    int Length() const { return int(_text.size()); }
    /// Below 0: no limit.
    int MaxLength() const { return _maxLength; }
    void SetMaxLength(int length);
    int NumLines() const { return _numLines; }
    bool IsMultiLine() const { return _numLines > 1; }
    Quenlow::TextBoxType TextBoxType() const { return _type; }
    bool IsPassword() const { return _type == Quenlow::TextBoxType::Password; }
    bool ShowPassword() const { return _showPassword; }
    void SetShowPassword(bool show);
    /// The number of characters before the cursor.
    int CursorIndex() const { return _cursorIndex.value_or(Length()); }
    void SetCursorIndex(int index);
    /// Shows the cursor also while the box doesn't have the focus.
    bool ActiveCursor() const;
    void SetActiveCursor(bool active);

    /// Queued on the view whenever the text changes.
    const CommandInfo& UpdateCommand() const { return _updateCommand; }
    void SetUpdateCommand(const CommandInfo& command) { _updateCommand = command; }
    /// Raised by Enter and by the accept key of the on-screen keyboard.
    Event<TextBox&> KeyboardAcceptHandler;
    /// Asked whether a text would be accepted; a handler answers by writing `valid`.
    Event<TextBox&, const QString& /*input*/, bool& /*valid*/> KeyboardInputValidHandler;
    /// Raised when the engine's selection leaves the box.
    Event<TextBox&> OnDeselectHandler;
    bool IsKeyboardTextValid();

    /// The word on the accept key; null means "Done".
    const Ref<TextResource>& KeyboardAcceptWord() const { return _acceptWord; }
    void SetKeyboardAcceptWord(TextResource* word);
    Quenlow::KeyboardAutoCaps KeyboardAutoCaps() const { return _autoCaps; }
    void SetKeyboardAutoCaps(Quenlow::KeyboardAutoCaps caps) { _autoCaps = caps; }
    /// Whether the next letter is a capital by itself.
    bool AutoCaps() const;
    /// Whole words that the on-screen keyboard offers on a page of their own.
    const QStringList& KeyboardWordBankWords() const { return _wordBank; }
    void SetKeyboardWordBankWords(const QStringList& words) { _wordBank = words; }
    /// Keeps the on-screen keyboard from showing a copy of the box when it covers the box.
    bool KeyboardDontMirror = false;
    /// The on-screen keyboard while it is there.
    const Ref<Quenlow::Keyboard>& Keyboard() const { return _keyboard; }

    /// A box whose text this one depends on: when it has changed, this one is empty the next time it gets the focus.
    Ref<TextBox> ParentTextBox() const { return _parentTextBox.Live(); }
    void SetParentTextBox(TextBox* parent) { _parentTextBox = parent; }
    double DisabledOpacity() const { return _disabledOpacity; }
    void SetDisabledOpacity(double opacity) { _disabledOpacity = opacity; }

    /// The label that moves with the box.
    Ref<Quenlow::Text> CaptionLabel() const { return _caption.Label(); }
    /// Puts the box at the right of a label, which belongs to it from then on.
    void PlaceWithCaption(Quenlow::Text* label);
    /// A button within the box that empties it.
    Ref<Button> ClearButton() const;
    bool HasClearButton() const { return bool(ClearButton()); }
    void SetHasClearButton(bool has);

    // Editing, at the cursor. Each tells whether it did anything.
    /// A key of the on-screen keyboard: one character, or a whole word.
    bool OnKeyboard(const QString& typed) { return Insert(typed); }
    bool OnBackspace();
    bool OnDelete();
    bool OnLeft();
    bool OnRight();
    bool OnEnter();
    /// Passwords are never copied.
    bool OnCopy();
    bool OnCut();
    bool OnPaste();
    void OnClear();
    /// The on-screen keyboard has gone down.
    void OnKeyboardHidden(Quenlow::Keyboard& keyboard);

    /// Puts the cursor at the nearest gap between two letters; the pointer is in window coordinates.
    void SetCursorPosition(Point mouse);
    /// Has cursor and text placed anew at the end of the frame.
    void UpdateLayout() { _updateLayout = true; }

    /// The colour of the letters.
    Quenlow::Color Color() const override;
    void SetColor(Quenlow::Color color) override;
    void SetActive(bool active) override;
    bool HandleCommand(const CommandInfo& command) override;
    bool OnFocusedKeyDown(KeyDownEvent& key) override;

    // Switch scanning reaches a text box whose page has added it to a scan group. Choosing it gives it the focus.
    Rect ActualBounds() const override { return NativeControl::ActualBounds(); }
    Ref<ScanGroup> ScanParent() const override;
    void SetScanParent(ScanGroup* parent) override;
    std::vector<Ref<SoundResource>> ScanSpeakSounds() const override { return _scanSpeakSounds; }
    void SetScanSpeakSounds(const std::vector<Ref<SoundResource>>& sounds);
    void ScanSelect() override { Focus(); }
    bool WantsToScan() const override { return Active() && Visible(); }
    Ref<NativeSprite> CreateHighlight(Quenlow::Color color) override { return NativeControl::CreateHighlight(color); }
    void OnScanStateChanged(bool) override {}

    void OnMouseDown(Point mouse, int clicks) override;
    void OnMouseUp(Point mouse) override;
    void OnDeselected() override;
    void OnBoundsChanged() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void Purge() override;

protected:
    ~TextBox() override;

    /// Whether the on-screen keyboard comes up for it.
    virtual bool UsesKeyboard() const { return true; }

    void OnGetFocus() override;
    /// Its cursor does.
    bool ShowsFocus() const override { return true; }

private:
    bool IsMasked() const { return IsPassword() && !_showPassword; }
    bool FitsLines(const QString& text) const;
    void ReplaceText(const QString& text, std::optional<int> cursor);
    void Show(const QString& display);
    /// Shift holds for one letter: each change of text or cursor decides anew.
    void UpdateCaps();
    /// At the cursor, unless there is no room for it.
    bool Insert(const QString& piece);
    bool Remove(int from, int to);
    bool MoveCursor(int to);

    bool OnKey(const KeyDownEvent& event);
    /// Inserts a character of the computer's keyboard if the box takes such ones.
    bool Type(const QString& character);
    bool TakesKey(const QString& character) const;

    /// The room between the edges, and beside the clear button.
    double TextWidth() const;

    Ref<TypedText> _typed;
    SideCaption _caption;
    /// Bullets of ordinary letters are too small to count.
    Ref<FontDef> _bulletFont;
    Ref<Quenlow::Keyboard> _keyboard;
    Ref<TextResource> _acceptWord;
    QStringList _wordBank;
    Weak<TextBox> _parentTextBox;
    QString _parentText;
    Weak<ScanGroup> _scanParent;
    std::vector<Ref<SoundResource>> _scanSpeakSounds;
    CommandInfo _updateCommand = CommandInfo::Create();

    QString _text;
    /// Without a value the cursor is at the end.
    std::optional<int> _cursorIndex;
    /// When the last letter of a password becomes a bullet.
    std::optional<TimeSpan> _bulletTimer;
    Quenlow::TextBoxType _type = Quenlow::TextBoxType::AlphaNumeric;
    Quenlow::KeyboardAutoCaps _autoCaps = Quenlow::KeyboardAutoCaps::None;
    int _numLines = 1;
    int _maxLength = DefaultMaxLength;
    double _disabledOpacity = 0.5;
    bool _showPassword = false;
    bool _activeCursor = false;
    bool _updateLayout = true;
};

}
