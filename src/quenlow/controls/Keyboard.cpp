#include "controls/Keyboard.h"

#include "controls/KeyboardKey.h"
#include "controls/TextBox.h"
#include "framework/LookAndFeel.h"
#include "framework/Sprite.h"
#include "host/Animation.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "resources/Embedded.h"
#include "resources/FontResource.h"
#include "resources/HighlightResource.h"
#include "resources/TextResource.h"

#include <array>

namespace Quenlow {

namespace {

constexpr TimeSpan SlideUpTime = std::chrono::milliseconds(500);
constexpr TimeSpan SlideDownTime = std::chrono::milliseconds(250);
constexpr Color KeyboardColor(187, 86, 95, 109);

constexpr double KeyWidth = 71, KeyHeight = 66;
constexpr double WideKeyWidth = 151, AcceptKeyWidth = 197, SpaceBarWidth = 477;
/// The accept key beside numbers covers two rows.
constexpr double TallKeyHeight = 144;
constexpr double WordKeyWidth = 266.8, MarkKeyWidth = 120;
/// Each row of letters stands half a key further to the right, as on any keyboard.
constexpr double HalfKey = 35;

constexpr int FirstEmoji = 0x1F600;

/// Names of the keys that don't type.
constexpr QLatin1String Delete("Delete"), Shift("Shift"), Accept("Accept"), Left("<-"), Right("->");

/// The keys of the upper four rows; the first one may be missing.
std::array<QStringList, 4> RowsOf(TextBoxType type) {
    const auto row = [](const char* keys) { return QString::fromLatin1(keys).split(' ', Qt::SkipEmptyParts); };
    const QStringList digits = row("1 2 3 4 5 6 7 8 9 0 Delete"), top = row("Q W E R T Y U I O P");
    switch (type) {
    case TextBoxType::Numeric:
        return {row("7 8 9 Delete"), row("4 5 6 ."), row("1 2 3 Accept"), row("<- 0 ->")};
    case TextBoxType::Alpha:
        return {row(""), top + row("Delete"), row("A S D F G H J K L"), row("Z X C V B N M Shift")};
    case TextBoxType::Full:
        return {digits, top, row("A S D F G H J K L ,"), row("Z X C V B N M . Shift")};
    case TextBoxType::Email:
        return {digits, top, row("A S D F G H J K L Shift"), row("Z X C V B N M")};
    default:
        return {digits, top, row("A S D F G H J K L"), row("Z X C V B N M Shift")};
    }
}

KeyAction ActionOf(const QString& name) {
    return name == Delete   ? KeyAction::Backspace
           : name == Shift  ? KeyAction::Shift
           : name == Accept ? KeyAction::Accept
           : name == Left   ? KeyAction::Left
           : name == Right  ? KeyAction::Right
                            : KeyAction::Type;
}

bool HasSymbols(TextBoxType type) {
    return type == TextBoxType::Full || type == TextBoxType::Password;
}

/// Takes a student with one switch off the keyboard while the text isn't acceptable: then there is no other way out.
class KeyboardExit : public NativeSprite, public IScannable {
public:
    void Init(Keyboard& keyboard, KeyboardKey& accept) {
        NativeSprite::Init(keyboard, keyboard.Size());
        SetBackColor(Colors::Transparent());
        SetIgnoreMouse(true);
        SetZ(Sprite::TopMost);
        _keyboard = &keyboard;
        _accept = &accept;
    }

    Rect ActualBounds() const override { return NativeSprite::ActualBounds(); }
    Ref<ScanGroup> ScanParent() const override { return _scanParent.Lock(); }
    void SetScanParent(ScanGroup* parent) override { _scanParent = parent; }
    std::vector<Ref<SoundResource>> ScanSpeakSounds() const override { return {}; }
    void ScanSelect() override {
        const Ref<Keyboard> keyboard = _keyboard.Live();
        if (const Ref<TextBox> textBox = keyboard ? keyboard->TextBox() : nullptr)
            textBox->RemoveFocus();
    }
    bool WantsToScan() const override { return _accept && !_accept->Active(); }
    Ref<NativeSprite> CreateHighlight(Quenlow::Color color) override {
        constexpr double Inset = 20;
        return Embedded::HighlightRect()->CreateHighlight(
            *this, color, Rect(Inset, Inset, Width() - 2 * Inset, Height() - 2 * Inset));
    }
    void OnScanStateChanged(bool) override {}

private:
    Weak<Keyboard> _keyboard;
    Weak<KeyboardKey> _accept;
    Weak<ScanGroup> _scanParent;
};

}

Keyboard::~Keyboard() = default;

// Coming and going

double Keyboard::GetWidth(TextBoxType type) {
    return type == TextBoxType::Numeric ? 375 : 1024;
}

double Keyboard::GetHeight(TextBoxType type) {
    return type == TextBoxType::Alpha || type == TextBoxType::Numeric ? 325 : 375;
}

bool Keyboard::Covers(const Quenlow::TextBox& textBox, double height) {
    return !textBox.KeyboardDontMirror &&
           textBox.AbsoluteY() + textBox.Height() > Quenlow::Window::DefaultSize().Height - height;
}

Rect Keyboard::CalcBounds(const Quenlow::TextBox& textBox) {
    const Quenlow::Size window = Quenlow::Window::DefaultSize();
    const double width = GetWidth(textBox.TextBoxType());
    double height = GetHeight(textBox.TextBoxType());
    if (Covers(textBox, height))
        height += 1.5 * Make<FontDef>(*textBox.Font(), 36)->Height();
    return {(window.Width - width) / 2, window.Height, width, height};
}

void Keyboard::Init(Quenlow::TextBox& textBox) {
    const Rect bounds = CalcBounds(textBox);
    const Ref<Quenlow::Window> window = Quenlow::Window::MainWindow();
    const Ref<Keyboard> before = window->GetKeyboard();
    View::Init(*window, bounds);
    _textBox = &textBox;
    _font = Make<FontDef>(*textBox.Font(), 36);
    _specialFont = FontDef::ItcStone36B();
    _emojiFont = Make<FontDef>(*textBox.Font(), 44);
    SetBackColor(KeyboardColor);
    SetZ(Sprite::TopMost);
    // Typing on it must not take the focus from the box.
    SceneObject()->SetKeepsSelection(true);
    if (Covers(textBox, bounds.Height))
        MakeMirror(textBox);
    MakeKeys(textBox);
    SetAllKeysCaps(textBox.AutoCaps());
    Refresh();
    const double restingY = bounds.Y - bounds.Height;
    if (before) {
        // From box to box the keyboard stays where it is.
        SetLocation({X(), std::max(before->Y(), restingY)});
        before->OnHidden();
    }
    SlideTo(restingY, SlideUpTime);
}

void Keyboard::SlideTo(double y, TimeSpan duration) {
    if (_sliding)
        _sliding->Stop();
    _sliding = Make<PositionAnimation>(*this, duration, Point(X(), y));
    _sliding->Begin();
}

void Keyboard::Hide() {
    if (std::exchange(_isHiding, true))
        return;
    SlideTo(Quenlow::Window::DefaultSize().Height, SlideDownTime);
    _sliding->Completed.Add(this, [this] { OnHidden(); });
}

void Keyboard::CancelHide() {
    if (!std::exchange(_isHiding, false))
        return;
    _sliding->Stop();
    SetLocation({X(), Quenlow::Window::DefaultSize().Height - Height()});
}

void Keyboard::OnHidden() {
    const Ref<Keyboard> self = this;
    if (const Ref<Quenlow::TextBox> textBox = TextBox())
        textBox->OnKeyboardHidden(*this);
    Purge();
}

void Keyboard::OnFrame() {
    const Ref<Quenlow::TextBox> textBox = TextBox();
    if (!textBox || !textBox->KeyboardCheckFocus())
        Hide();
    View::OnFrame();
}

void Keyboard::OnMouseDown(Point mouse, int clicks) {
    CancelHide();
    View::OnMouseDown(mouse, clicks);
}

// The keys

void Keyboard::MakeMirror(const Quenlow::TextBox& textBox) {
    _mirror = Make<Quenlow::TextBox>(*this, textBox.Font(), textBox.Width(), textBox.NumLines(), textBox.TextBoxType());
    _mirror->SetMaxLength(textBox.MaxLength());
    _mirror->SetDisabledOpacity(1);
    _mirror->SetActive(false);
    _mirror->SetActiveCursor(true);
}

void Keyboard::MakeKeys(const Quenlow::TextBox& textBox) {
    const TextBoxType type = textBox.TextBoxType();
    const bool numeric = type == TextBoxType::Numeric;
    const std::array<QStringList, 4> rows = RowsOf(type);
    const bool hasDigits = !rows[0].isEmpty();
    const double columns = double((hasDigits ? rows[0] : rows[1]).size()) + (numeric ? 0 : 1);
    const int rowCount = 3 + hasDigits + !numeric;
    _acceptWord = textBox.KeyboardAcceptWord() ? textBox.KeyboardAcceptWord()->Text() : QStringLiteral("Done");
    _gap = (Width() - KeyWidth * columns) / (columns + 1);
    const double mirrorHeight = _mirror ? _mirror->Height() : 0;
    _rowGap = (Height() - KeyHeight * rowCount - mirrorHeight) / (rowCount + (_mirror ? 2 : 1));

    double y = _rowGap;
    if (_mirror) {
        _mirror->Place((Width() - _mirror->Width()) / 2, y, 1000);
        y += mirrorHeight + _rowGap;
    }
    const double top = y, x = _gap + (hasDigits && !numeric ? KeyWidth / 2 : 0);
    const double starts[] = {_gap, x, numeric ? x : x + HalfKey, numeric ? x : x + _gap + KeyWidth};
    for (size_t row = hasDigits ? 0 : 1; row < rows.size(); ++row, y += KeyHeight + _rowGap)
        AddRow(rows[row], starts[row], y);
    if (!numeric)
        AddBottomRow(textBox, x, y);
    AddWords(textBox.KeyboardWordBankWords(), top, y);
    AssignSymbols(type);
    AssignEmoji();
    Scanning()->Add(Make<KeyboardExit>(*this, *_accept));
}

Ref<KeyboardKey> Keyboard::AddKey(KeyAction action, const QString& text, const Rect& bounds, Color color,
                                  bool special) {
    const Ref<KeyboardKey> key = Make<KeyboardKey>(*this, action, text, bounds, color, special);
    _keys.push_back(key);
    if (action == KeyAction::Accept)
        _accept = key;
    return key;
}

void Keyboard::ScanRow(size_t firstKey) {
    const Ref<ScanGroup> row = Make<ScanGroup>(*this, ScanGroupStyle::Individually);
    for (size_t i = firstKey; i < _keys.size(); ++i)
        row->Add(_keys[i]);
    Scanning()->Add(row);
}

void Keyboard::AddRow(const QStringList& names, double x, double y) {
    const size_t firstKey = _keys.size();
    const bool numeric = TextBox()->TextBoxType() == TextBoxType::Numeric;
    for (const QString& name : names) {
        const KeyAction action = ActionOf(name);
        const bool isWide = !numeric && (action == KeyAction::Backspace || action == KeyAction::Shift);
        const bool accepts = action == KeyAction::Accept;
        const Rect bounds(x, y, isWide ? WideKeyWidth : KeyWidth, accepts ? TallKeyHeight : KeyHeight);
        const Color color = accepts                     ? LookAndFeel::Colors::ThemeGreen()
                            : action == KeyAction::Type ? LookAndFeel::Colors::ThemeYellow()
                                                        : LookAndFeel::Colors::ThemeBlue();
        AddKey(action, accepts ? _acceptWord : name, bounds, color, action != KeyAction::Type);
        x += bounds.Width + _gap;
    }
    ScanRow(firstKey);
}

void Keyboard::AddBottomRow(const Quenlow::TextBox& textBox, double start, double y) {
    const size_t firstKey = _keys.size();
    double x = start + 2 * _gap + 3 * KeyWidth;
    const Color blue = LookAndFeel::Colors::ThemeBlue();
    const auto add = [&](KeyAction action, const QString& text, double at, double width = KeyWidth) {
        AddKey(action, text, Rect(at, y, width, KeyHeight), blue, true);
    };
    if (textBox.TextBoxType() == TextBoxType::Email)
        for (const QChar mark : QStringLiteral("@.,"))
            add(KeyAction::Type, mark, std::exchange(x, x + KeyWidth + _gap));
    else
        add(KeyAction::Type, QStringLiteral(" "), x, SpaceBarWidth);

    double left = _gap;
    const auto addPage = [&](bool has, KeyAction action, const QString& text) {
        if (has)
            add(action, text, std::exchange(left, left + KeyWidth + _gap));
    };
    addPage(!textBox.KeyboardWordBankWords().isEmpty(), KeyAction::ShowWords, QStringLiteral("Bank"));
    addPage(HasSymbols(textBox.TextBoxType()), KeyAction::ShowSymbols, QStringLiteral("!#&%"));
    addPage(_emojiFont->Font() == FontResource::Emoji(), KeyAction::ShowEmoji, QString::fromUcs4(U"\U0001F600", 1));
    if (left == _gap) {
        add(KeyAction::Left, Left, start);
        add(KeyAction::Right, Right, start + KeyWidth + _gap);
    }
    AddKey(KeyAction::Accept, _acceptWord, Rect(Width() - AcceptKeyWidth - _gap, y, AcceptKeyWidth, KeyHeight),
           LookAndFeel::Colors::ThemeGreen(), true);
    ScanRow(firstKey);
}

void Keyboard::AddWords(const QStringList& words, double top, double bottom) {
    static const QStringList marks = {".", ",", "?", "!"};
    const size_t firstKey = _keys.size();
    if (words.isEmpty())
        return;
    int place = 0;
    for (const QString& word : words) {
        const int row = place / 3, column = place % 3;
        const double y = top + row * (KeyHeight + _rowGap);
        if (marks.contains(word) || y >= bottom)
            continue;
        const double x = _gap + row * KeyWidth / 2 + column * (WordKeyWidth + _gap);
        AddKey(KeyAction::TypeWord, word, Rect(x, y, WordKeyWidth, KeyHeight), Colors::LightGreen(), false);
        ++place;
    }
    double x = _gap + 2 * KeyWidth;
    for (const QString& mark : marks)
        AddKey(KeyAction::TypeWord, mark,
               Rect(std::exchange(x, x + MarkKeyWidth + _gap), bottom, MarkKeyWidth, KeyHeight),
               LookAndFeel::Colors::ThemeYellow(), false);
    for (size_t i = firstKey; i < _keys.size(); ++i)
        _keys[i]->SetVisible(false);
    ScanRow(firstKey);
}

void Keyboard::AssignSymbols(TextBoxType type) {
    if (!HasSymbols(type))
        return;
    QString keys = QStringLiteral("WERTYUIOSDFGHJKLXCVBNM34567890");
    QString symbols = QStringLiteral("[]{}\\|/':;~#$%^\"*-=+!?&<>()`_@");
    if (type == TextBoxType::Password) {
        // Its letters have no full stop and no comma beside them.
        keys += QStringLiteral("ZA");
        symbols += QStringLiteral(".,");
    }
    for (const Ref<KeyboardKey>& key : _keys)
        if (const qsizetype at = keys.indexOf(key->Text().toUpper()); key->Action() == KeyAction::Type && at >= 0)
            key->Symbol = symbols[at];
}

void Keyboard::AssignEmoji() {
    char32_t next = FirstEmoji;
    for (const Ref<KeyboardKey>& key : _keys)
        if (key->Action() == KeyAction::Type && !key->Special())
            key->Emoji = QString::fromUcs4(&(++next), 1);
}

void Keyboard::ShowPage(KeyboardPage page) {
    _page = page;
    for (const Ref<KeyboardKey>& key : _keys) {
        const KeyAction action = key->Action();
        const bool types = action == KeyAction::Type, isWord = action == KeyAction::TypeWord;
        const bool isMark = types && !key->Text().front().isLetterOrNumber();
        const bool always = action == KeyAction::Backspace || action == KeyAction::Accept;
        key->SetPage(page);
        switch (page) {
        case KeyboardPage::Letters:
            key->SetVisible(!isWord);
            break;
        case KeyboardPage::Symbols:
            key->SetVisible(types ? isMark || !key->Symbol.isEmpty() : always || action == KeyAction::ShowSymbols);
            break;
        case KeyboardPage::Words:
            key->SetVisible(always || isWord || action == KeyAction::ShowWords);
            break;
        case KeyboardPage::Emoji:
            key->SetVisible(always || types || action == KeyAction::ShowEmoji);
            break;
        }
    }
}

void Keyboard::SetAllKeysCaps(bool caps) {
    _caps = caps;
    for (const Ref<KeyboardKey>& key : _keys)
        if (key->Action() == KeyAction::Type)
            key->SetCaps(caps);
}

void Keyboard::Refresh() {
    const Ref<Quenlow::TextBox> textBox = TextBox();
    if (!textBox)
        return;
    if (_mirror) {
        if (_mirror->Text() != textBox->Display())
            _mirror->SetText(textBox->Display());
        _mirror->SetCursorIndex(textBox->CursorIndex());
    }
    _accept->SetActive(textBox->IsKeyboardTextValid());
}

bool Keyboard::ProcessKeyboardKey(KeyboardKey& key) {
    const Ref<Quenlow::TextBox> textBox = TextBox();
    if (!textBox)
        return false;
    const auto toggle = [this](KeyboardPage page) {
        ShowPage(_page == page ? KeyboardPage::Letters : page);
        return true;
    };
    switch (key.Action()) {
    case KeyAction::Type:
        return textBox->OnKeyboard(key.Text());
    case KeyAction::TypeWord:
        return TypeWord(*textBox, key.Text());
    case KeyAction::Backspace:
        return textBox->OnBackspace();
    case KeyAction::Left:
        return textBox->OnLeft();
    case KeyAction::Right:
        return textBox->OnRight();
    case KeyAction::Accept:
        return textBox->OnEnter();
    case KeyAction::Shift:
        SetAllKeysCaps(!_caps);
        return true;
    case KeyAction::ShowSymbols:
        return toggle(KeyboardPage::Symbols);
    case KeyAction::ShowWords:
        return toggle(KeyboardPage::Words);
    case KeyAction::ShowEmoji:
        return toggle(KeyboardPage::Emoji);
    }
    return false;
}

bool Keyboard::TypeWord(Quenlow::TextBox& textBox, const QString& word) {
    const QString before = textBox.Text();
    if (before.isEmpty())
        return textBox.OnKeyboard(word.first(1).toUpper() + word.mid(1));
    const bool isMark = word.size() == 1 && word.front().isPunct();
    return textBox.OnKeyboard(isMark || before.endsWith(' ') ? word : ' ' + word);
}

}
