/*
 * Runs a field for typing, where `_text` and `_cursorIndex` hold the state and the screen is
 * derived from them. Typing, pasting and the on-screen keyboard go through Insert, and deleting
 * goes through Remove; both end in ReplaceText, which shows the result and queues the update
 * command. Layout waits: changes set `_updateLayout`, and OnLateFrame places text and cursor once
 * for all of them. OnFrame brings the on-screen keyboard up while the box has the focus and sends
 * it away otherwise. Handlers may purge the box, so OnEnter and OnFocusedKeyDown hold a reference
 * to it while they run.
 */
#include "controls/TextBox.h"

#include "controls/Button.h"
#include "controls/Cursor.h"
#include "controls/GroupBox.h"
#include "controls/Keyboard.h"
#include "controls/TypedText.h"
#include "files/Error.h"
#include "framework/IconCell.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "host/KeyEvent.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "resources/Embedded.h"
#include "resources/HighlightResource.h"
#include "resources/SoundResource.h"
#include "resources/SpriteResource.h"
#include "resources/TextResource.h"

namespace Quenlow {

namespace {

/// The longest beginning of a text that `fits` accepts.
template <class Fits>
QString LongestThat(const QString& text, Fits fits) {
    if (fits(text))
        return text;
    // Halves the gap between a length that fits and one that doesn't, which needs `fits` to accept
    // every beginning of a text it accepts. With 400 letters and a limit of 320 it tries 200, 300,
    // 350, 325 and so on, until `good` is 320 and `bad` 321. The empty text is taken to fit
    // without asking.
    int good = 0, bad = int(text.size());
    while (bad - good > 1) {
        const int middle = (good + bad) / 2;
        (fits(text.first(middle)) ? good : bad) = middle;
    }
    // A cut between the two halves of a surrogate pair would leave half a character, so the first
    // half goes too.
    return text.first(good > 0 && text[good - 1].isHighSurrogate() ? good - 1 : good);
}

/// What may be pasted: saved files can't hold control characters.
QString WithoutControls(QString text, bool keepLines) {
    // Line ends become a single character first, so that several lines keep one break for each.
    // With one line the break goes as well: "a\r\nb" becomes "ab".
    text.replace(QLatin1String("\r\n"), QLatin1String("\n"));
    text.removeIf([keepLines](QChar c) { return (c < u' ' && !(keepLines && c == u'\n')) || c == QChar(127); });
    return text;
}

bool IsEndOfSentence(QChar c) {
    return c == u'.' || c == u'!' || c == u'?';
}

}

TextBox::~TextBox() = default;

// Making and placing

void TextBox::Init(View& view, FontDef* font, double width, int numLines, Quenlow::TextBoxType type) {
    NativeControl::Init(view, *Embedded::RoundedRect4()->CreateNative(), font);
    _numLines = std::max(1, numLines);
    _type = type;
    // Comes after both fields are set, as the two tests read them, and before `_autoCaps`, which
    // depends on the final type.
    if (IsMultiLine() && IsPassword()) {
        Error::WriteLine("Attempting to use a multiline TextBox with TextBoxType.Password, defaulting to "
                         "TextBoxType.AlphaNumeric");
        _type = Quenlow::TextBoxType::AlphaNumeric;
    }
    const bool plain = _type == Quenlow::TextBoxType::Numeric || _type == Quenlow::TextBoxType::Email || IsPassword();
    _autoCaps = plain ? Quenlow::KeyboardAutoCaps::None : Quenlow::KeyboardAutoCaps::FirstAfterSpace;
    // Several lines have no limit in characters; FitsLines limits them by the room there is.
    _maxLength = IsMultiLine() ? -1 : DefaultMaxLength;
    SetHighlightInfo(Embedded::HighlightRect());
    SetOutline(true);
    SetOutlineColor(Colors::Gray());
    SetSize({width, GetHeight(*Font(), _numLines)});
    _bulletFont = Make<FontDef>(*Font(), FontDefStyles::Bold);
    _typed = Make<TypedText>(*this, IsMultiLine());
}

void TextBox::Init(GroupBox& owner, TextResource* caption, double width, Quenlow::TextBoxType type) {
    Init(*owner.Owner(), owner.Font(), width, type);
    const double spacing = GetCaptionSpacing(Font());
    _caption.SetLabel(owner.AutoPlaceWithCaption(*this, caption, spacing, SideCaption::GroupBoxSpacing), spacing);
}

double TextBox::GetHeight(const FontDef& font, int numLines) {
    // One space's width is left above and below: lines that measure 24 with a space of 6 make a
    // box 36 high.
    return font.MeasureHeight(std::max(1, numLines), numLines > 1) + 2 * font.SpaceWidth();
}

double TextBox::GetCaptionSpacing(const FontDef* font) {
    return SideCaption::DefaultSpacing(font);
}

void TextBox::PlaceWithCaption(Quenlow::Text* label) {
    _caption.SetLabel(label, GetCaptionSpacing(Font()));
    _caption.PlaceControl(*this);
}

void TextBox::OnBoundsChanged() {
    NativeControl::OnBoundsChanged();
    UpdateLayout();
    _caption.Follow(*this);
}

Ref<Button> TextBox::ClearButton() const {
    // The cell's icon is the one record of the button, so HasClearButton and TextWidth follow as
    // soon as it is set or purged.
    return IconCell().Icon().As<Button>();
}

void TextBox::SetHasClearButton(bool has) {
    if (has == HasClearButton())
        return;
    // This only sets a flag, so it may come before the change; the late frame then measures with
    // or without the button.
    UpdateLayout();
    if (!has) {
        IconCell().PurgeIcon();
        return;
    }
    const Ref<Button> clear = Make<Button>(*Owner(), Embedded::IconClear());
    clear->SetBackColor(Colors::LightGray());
    clear->SceneObject()->SetKeepsSelection(true);
    IconCell().SetPadding(Padding(Font()->SpaceWidth()));
    IconCell().SetJustify(BoundsJustify::MiddleRight);
    IconCell().SetIcon(clear, false);
}

bool TextBox::HandleCommand(const CommandInfo& command) {
    const Ref<Button> clear = ClearButton();
    if (!clear || command != clear->Command())
        return false;
    OnClear();
    return true;
}

Color TextBox::Color() const {
    return _typed->Color();
}

void TextBox::SetColor(Quenlow::Color color) {
    _typed->SetColor(color);
}

void TextBox::SetActive(bool active) {
    NativeControl::SetActive(active);
    SetOpacity(active ? 1 : _disabledOpacity);
    _caption.SetActive(active);
    if (_keyboard && !Active() && !HasFocused())
        _keyboard->Hide();
}

void TextBox::Purge() {
    const Ref<TextBox> self = this;
    NativeControl::Purge();
    // The member is cleared first, so that OnKeyboardHidden ignores this keyboard should it report
    // back while it is purged.
    if (const Ref<Quenlow::Keyboard> keyboard = std::exchange(_keyboard, nullptr))
        keyboard->Purge();
    _caption.Purge();
}

// The text

QString TextBox::GetPasswordString(int length) {
    return QString(std::max(0, length), BulletChar);
}

QString TextBox::Display() const {
    return _typed->Display();
}

void TextBox::SetText(const QString& text) {
    ReplaceText(LongestThat(text,
                            [this](const QString& part) {
                                return (_maxLength < 0 || part.size() <= _maxLength) && FitsLines(part);
                            }),
                {});
}

void TextBox::SetMaxLength(int length) {
    _maxLength = length;
    // A lower limit cuts the present text at once. Even when nothing is cut, the cursor goes to
    // the end and the update command is queued.
    SetText(QString(_text));
}

void TextBox::SetShowPassword(bool show) {
    // Other types don't store the flag at all, since the exchange is then skipped.
    if (IsPassword() && std::exchange(_showPassword, show) != show)
        SetText(QString(_text));
}

bool TextBox::FitsLines(const QString& text) const {
    return !IsMultiLine() || Font()->GetLineCount(text, TextWidth(), TextJustify::Left) <= _numLines;
}

// Every change of `_text` ends here. Text and cursor must be set before UpdateCaps, which judges
// by both, and the timer is cleared because it belongs to the letter typed before.
void TextBox::ReplaceText(const QString& text, std::optional<int> cursor) {
    _text = text;
    _cursorIndex = cursor;
    _bulletTimer.reset();
    Show(IsMasked() ? GetPasswordString(Length()) : _text);
    UpdateCaps();
    // Not when its last letter becomes a bullet: that would wipe out what a dialog has answered meanwhile.
    if (const Ref<View> view = Owner())
        view->QueueCommand(_updateCommand);
}

void TextBox::UpdateCaps() {
    if (_keyboard)
        _keyboard->SetAllKeysCaps(AutoCaps());
}

void TextBox::Show(const QString& display) {
    // While masked, the bold font serves the whole line, including the one letter that is still
    // readable.
    _typed->Show(display, IsMasked() ? *_bulletFont : *Font());
    UpdateLayout();
}

void TextBox::SetCursorIndex(int index) {
    // No value means the end, wherever that moves to. In a text of 5, an index of 3 is kept, while
    // -1, 5 and 9 all mean the end.
    _cursorIndex = index >= 0 && index < Length() ? std::optional(index) : std::nullopt;
    UpdateLayout();
    UpdateCaps();
}

bool TextBox::Insert(const QString& piece) {
    const int at = CursorIndex();
    QString text = _text;
    text.insert(at, piece);
    // A piece goes in whole or not at all; OnPaste therefore shortens its text beforehand.
    if (piece.isEmpty() || (_maxLength > 0 && text.size() > _maxLength) || !FitsLines(text))
        return false;
    const int end = at + int(piece.size());
    // Of a whole word only the last character stays readable. "cat" put into "abxy" at 2 ends at 5
    // with its "t" at 4, which shows four bullets, "t" and two bullets.
    const int lastCharacter = TypedText::StepBack(text, end);
    ReplaceText(text, end);
    if (IsMasked()) {
        // A letter that was just typed can be checked for a moment.
        Show(GetPasswordString(lastCharacter) + text.mid(lastCharacter, end - lastCharacter) +
             GetPasswordString(Length() - end));
        // Must follow ReplaceText, which clears the timer. OnFrame turns the letter into a bullet
        // once the time has passed.
        _bulletTimer = Window::Now() + BulletDelay;
    }
    return true;
}

bool TextBox::Remove(int from, int to) {
    // With no character to take, the key counts as unused and no update command is queued.
    if (from == to)
        return false;
    QString text = _text;
    ReplaceText(text.remove(from, to - from), from);
    return true;
}

bool TextBox::OnBackspace() {
    return Remove(TypedText::StepBack(_text, CursorIndex()), CursorIndex());
}

bool TextBox::OnDelete() {
    return Remove(CursorIndex(), TypedText::StepForward(_text, CursorIndex()));
}

bool TextBox::MoveCursor(int to) {
    if (to == CursorIndex())
        return false;
    SetCursorIndex(to);
    return true;
}

bool TextBox::OnLeft() {
    return MoveCursor(TypedText::StepBack(_text, CursorIndex()));
}

bool TextBox::OnRight() {
    return MoveCursor(TypedText::StepForward(_text, CursorIndex()));
}

bool TextBox::OnCopy() {
    if (_text.isEmpty() || IsPassword())
        return false;
    Window::SetSystemCopyBuffer(_text);
    return true;
}

bool TextBox::OnCut() {
    // A password or an empty text isn't copied, and so isn't erased either. There is no selection:
    // copying and cutting take the whole text.
    if (!OnCopy())
        return false;
    SetText({});
    return true;
}

bool TextBox::OnPaste() {
    const QString copied = Window::SystemCopyBuffer();
    const auto fits = [this](const QString& part) {
        QString text = _text;
        text.insert(CursorIndex(), part);
        return (_maxLength <= 0 || text.size() <= _maxLength) && FitsLines(text);
    };
    // `fits` makes the same tests as Insert, so what is left goes in unless it is empty. The key
    // counts as used whenever there was something to paste, even if none of it had room.
    Insert(LongestThat(WithoutControls(copied, IsMultiLine()), fits));
    return !copied.isEmpty();
}

void TextBox::OnClear() {
    if (!_text.isEmpty())
        SetText({});
    Focus();
}

bool TextBox::OnEnter() {
    const Ref<TextBox> self = this;
    // Noted before the call, since the handler may purge the box.
    const bool asked = !KeyboardAcceptHandler.Empty();
    // Often this closes the dialog that the box is in.
    KeyboardAcceptHandler(*this);
    // Either no keyboard was up or the handler has put it away. Enter then counts as used just
    // when there was a handler to ask.
    if (!_keyboard)
        return asked;
    // Whoever has pressed it too early goes on typing.
    if (!IsKeyboardTextValid())
        return true;
    _keyboard->Hide();
    RemoveFocus(true);
    return true;
}

bool TextBox::IsKeyboardTextValid() {
    // Without a handler every text is valid.
    bool valid = true;
    KeyboardInputValidHandler(*this, _text, valid);
    return valid;
}

void TextBox::SetKeyboardAcceptWord(TextResource* word) {
    _acceptWord = word;
}

bool TextBox::AutoCaps() const {
    int before = CursorIndex();
    switch (_autoCaps) {
    case KeyboardAutoCaps::CapsOnly:
        return true;
    case KeyboardAutoCaps::FirstLetter:
        return _text.isEmpty();
    case KeyboardAutoCaps::FirstAfterSpace:
        return before == 0 || _text[before - 1] == u' ';
    case KeyboardAutoCaps::FirstAfterPunctuation:
        if (before == 0)
            return true;
        // Walks back over the spaces before the cursor and looks at what precedes them. After "Hi.
        // " it finds the full stop and answers true; directly after "Hi." there is no space yet,
        // so the answer is false.
        while (before > 1 && _text[before - 1] == u' ')
            if (IsEndOfSentence(_text[--before - 1]))
                return true;
        return false;
    default:
        return false;
    }
}

// Keys

bool TextBox::OnFocusedKeyDown(KeyDownEvent& key) {
    const Ref<TextBox> self = this;
    if (_keyboard)
        _keyboard->CancelHide();
    const bool used = OnKey(key);
    // Asked again because the key may have put the keyboard away or purged the box.
    if (_keyboard)
        _keyboard->Refresh();
    return used;
}

bool TextBox::OnKey(const KeyDownEvent& event) {
    if (!event.Text().isEmpty())
        return Type(event.Text());
    const KeyInfo key = event.KeyInfo();
    switch (key.Code) {
    case Engine::KeyBackspace:
        return OnBackspace();
    case Engine::KeyDelete:
        return OnDelete();
    case Engine::KeyLeft:
        return OnLeft();
    case Engine::KeyRight:
        return OnRight();
    case Engine::KeyReturn:
    case Engine::KeyPadEnter:
        return OnEnter();
    case Engine::KeyEscape:
        // Where Enter answers a dialog, Escape leaves it. Elsewhere both only put the keyboard away.
        if (!_keyboard || !KeyboardAcceptHandler.Empty())
            return false;
        RemoveFocus(true);
        return true;
    }
    if (key.Modifier == KeyModifiers::Control || key.Modifier == KeyModifiers::Command) {
        if (key.Code == 'c')
            return OnCopy();
        if (key.Code == 'x')
            return OnCut();
        if (key.Code == 'v')
            return OnPaste();
    }
    // The shortcuts above compare the whole modifier, so Control with Shift and C matches none of
    // them. This tests the single bits and keeps such letters out of the text.
    const bool isShortcut = key.Modifier & (KeyModifiers::Control | KeyModifiers::Command);
    return key.IsAscii() && !isShortcut && Type(key.Ascii());
}

bool TextBox::Type(const QString& character) {
    // Only the computer's keyboard is filtered by type; the on-screen one writes through
    // OnKeyboard straight into Insert.
    if (!TakesKey(character))
        return false;
    if (_autoCaps == KeyboardAutoCaps::LowerOnly)
        return Insert(character.toLower());
    return Insert(_autoCaps == KeyboardAutoCaps::CapsOnly ? character.toUpper() : character);
}

bool TextBox::TakesKey(const QString& character) const {
    // The first code point decides for the whole string. An empty string gives 0, which isn't
    // printable and is refused.
    const char32_t code = character.toUcs4().value(0);
    if (!QChar::isPrint(code))
        return false;
    switch (_type) {
    case Quenlow::TextBoxType::Alpha:
        return QChar::isLetter(code) || code == ' ';
    case Quenlow::TextBoxType::Numeric:
        return (code >= '0' && code <= '9') || code == '.';
    case Quenlow::TextBoxType::Email:
        // The ASCII test comes first: it keeps out letters such as é, and codes too large for a
        // QChar never reach the conversion.
        return code < 128 &&
               (QChar::isLetterOrNumber(code) || QLatin1String("@.!#$%&*+-/=?^_`{|}~").contains(QChar(code)));
    default:
        return true;
    }
}

// Focus and the on-screen keyboard

void TextBox::OnGetFocus() {
    _typed->Cursor()->SetActive(true);
    // `_parentText` is what the parent held when this box last adapted to it. It starts empty, so
    // the first focus after the parent has got a text clears this box too.
    if (const Ref<TextBox> parent = ParentTextBox(); parent && parent->Text() != _parentText) {
        SetText({});
        _parentText = parent->Text();
    }
    NativeControl::OnGetFocus();
}

void TextBox::OnDeselected() {
    if (_keyboard)
        _keyboard->Hide();
    OnDeselectHandler(*this);
}

void TextBox::OnKeyboardHidden(Quenlow::Keyboard& keyboard) {
    if (_keyboard.Get() != &keyboard)
        return;
    // Cleared before the focus goes, so that OnDeselected has no keyboard left to hide. The next
    // focus makes a new one in OnFrame.
    _keyboard = nullptr;
    RemoveFocus();
}

bool TextBox::ActiveCursor() const {
    return _activeCursor || _typed->Cursor()->Active();
}

void TextBox::SetActiveCursor(bool active) {
    _activeCursor = active;
    _typed->Cursor()->SetActive(active);
}

void TextBox::OnFrame() {
    const Ref<TextBox> self = this;
    if (HasFocused()) {
        if (_keyboard)
            _keyboard->CancelHide();
        else if (UsesKeyboard())
            _keyboard = Make<Quenlow::Keyboard>(*this);
    } else {
        _typed->Cursor()->SetActive(_activeCursor);
        if (_keyboard)
            _keyboard->Hide();
    }
    NativeControl::OnFrame();
    // Needs no test for masking: a change of text or of ShowPassword passes through ReplaceText,
    // which clears the timer.
    if (_bulletTimer && Window::Now() > *_bulletTimer) {
        _bulletTimer.reset();
        Show(GetPasswordString(Length()));
    }
}

void TextBox::OnMouseDown(Point mouse, int clicks) {
    if (FocusControl() != this)
        Focus();
    NativeControl::OnMouseDown(mouse, clicks);
}

void TextBox::OnMouseUp(Point mouse) {
    if (!mouse.IsEmpty())
        SetCursorPosition(mouse);
    NativeControl::OnMouseUp(mouse);
}

Ref<ScanGroup> TextBox::ScanParent() const {
    return _scanParent.Lock();
}

void TextBox::SetScanParent(ScanGroup* parent) {
    _scanParent = parent;
}

void TextBox::SetScanSpeakSounds(const std::vector<Ref<SoundResource>>& sounds) {
    _scanSpeakSounds = sounds;
}

// Where cursor and text are

void TextBox::OnLateFrame() {
    NativeControl::OnLateFrame();
    // Many changes within a frame cost one layout. The flag is cleared beforehand, so a request
    // made during the layout holds for the next frame.
    if (!std::exchange(_updateLayout, false))
        return;
    _typed->SetBounds({Font()->SpaceWidth(), 0, TextWidth(), Height()});
    _typed->LayOut(CursorIndex());
    if (_keyboard)
        _keyboard->Refresh();
}

double TextBox::TextWidth() const {
    const double space = Font()->SpaceWidth();
    // The clear button takes a square as high as the box. With a width of 300, a height of 40 and
    // a space of 6, the text has 288 without it and 254 with it.
    return Width() - space - (HasClearButton() ? Height() : space);
}

void TextBox::SetCursorPosition(Point mouse) {
    // The real text is handed over because the cursor counts in it, while the screen may show
    // bullets.
    SetCursorIndex(_typed->IndexAt(mouse, _text));
}

}
