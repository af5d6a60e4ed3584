#include "controls/Keyboard.h"

#include "controls/KeyboardExit.h"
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

#include <algorithm>
#include <array>
#include <cmath>

namespace Quenlow {

namespace {

constexpr TimeSpan SlideUpTime = std::chrono::milliseconds(500);
constexpr TimeSpan SlideDownTime = std::chrono::milliseconds(250);
constexpr Color KeyboardColor(187, 86, 95, 109);

constexpr double KeyHeight = 66;
/// The accept key beside numbers covers two rows.
constexpr double TallKeyHeight = 144;
constexpr double WordKeyWidth = 266.8, MarkKeyWidth = 120;
/// Narrower windows have other keys, with less on each row.
constexpr double LeastWideWindow = 1023;

constexpr int FirstEmoji = 0x1F600;

/// Names of the keys that don't type.
constexpr QLatin1String Delete("Delete"), Shift("Shift"), Accept("Accept"), Left("<-"), Right("->");

/// The keys of the upper four rows, from the digits on. Short keyboards have no digits.
using KeyRows = std::array<const char*, 4>;
constexpr const char *Digits = "1 2 3 4 5 6 7 8 9 0", *DigitsAndDelete = "1 2 3 4 5 6 7 8 9 0 Delete";
constexpr const char *Top = "Q W E R T Y U I O P", *Home = "A S D F G H J K L", *Low = "Z X C V B N M Shift";
constexpr const char* NarrowLow = "Shift Z X C V B N M Delete";
constexpr KeyRows NumberPad = {"7 8 9 Delete", "4 5 6 .", "1 2 3 Accept", "<- 0 ->"};
constexpr KeyRows Plain = {DigitsAndDelete, Top, Home, Low}, NarrowPlain = {Digits, Top, Home, NarrowLow};

/// In the order of `TextBoxType`.
constexpr struct {
    KeyRows wide, narrow;
} Layouts[] = {
    {{"", "Q W E R T Y U I O P Delete", Home, Low}, {"", Top, Home, NarrowLow}},
    {NumberPad, NumberPad},
    {Plain, NarrowPlain},
    {{DigitsAndDelete, Top, "A S D F G H J K L Shift", "Z X C V B N M"}, NarrowPlain},
    {{DigitsAndDelete, Top, "A S D F G H J K L ,", "Z X C V B N M . Shift"}, NarrowPlain},
    {Plain, NarrowPlain},
};

std::array<QStringList, 4> RowsFor(const TextBox& textBox, bool narrow) {
    const auto& layout = Layouts[int(textBox.TextBoxType())];
    const KeyboardAutoCaps caps = textBox.KeyboardAutoCaps();
    const bool hasShift = !narrow || textBox.TextBoxType() == TextBoxType::Full ||
                          (caps != KeyboardAutoCaps::CapsOnly && caps != KeyboardAutoCaps::LowerOnly);
    std::array<QStringList, 4> rows;
    for (size_t row = 0; row < rows.size(); ++row) {
        rows[row] = QString((narrow ? layout.narrow : layout.wide)[row]).split(' ', Qt::SkipEmptyParts);
        if (!hasShift)
            rows[row].removeAll(Shift);
    }
    return rows;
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

Rect Keyboard::CalcBounds(const Quenlow::TextBox& textBox, double visibleWidth) {
    const Quenlow::Size window = Quenlow::Window::DefaultSize();
    const double width = std::min(GetWidth(textBox.TextBoxType()), visibleWidth);
    double height = GetHeight(textBox.TextBoxType());
    if (Covers(textBox, height))
        height += 1.5 * Make<FontDef>(*textBox.Font(), 36)->Height();
    return {(window.Width - width) / 2, window.Height, width, height};
}

void Keyboard::Init(Quenlow::TextBox& textBox) {
    Init(textBox, Quenlow::Window::MainWindow()->VisibleBounds().Width);
}

void Keyboard::Init(Quenlow::TextBox& textBox, double visibleWidth) {
    const Rect bounds = CalcBounds(textBox, visibleWidth);
    _narrow = visibleWidth < LeastWideWindow && textBox.TextBoxType() != TextBoxType::Numeric;
    if (const double key = std::floor(visibleWidth / 11); _narrow)
        _widths = {key, 1.55 * key, 3.5 * key, 4.5 * key};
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
    _mirror = Make<Quenlow::TextBox>(*this, textBox.Font(), std::min(textBox.Width(), Width()), textBox.NumLines(),
                                     textBox.TextBoxType());
    _mirror->SetMaxLength(textBox.MaxLength());
    _mirror->SetDisabledOpacity(1);
    _mirror->SetActive(false);
    _mirror->SetActiveCursor(true);
}

void Keyboard::MakeKeys(const Quenlow::TextBox& textBox) {
    const TextBoxType type = textBox.TextBoxType();
    const bool numeric = type == TextBoxType::Numeric;
    const std::array<QStringList, 4> rows = RowsFor(textBox, _narrow);
    const bool hasDigits = !rows[0].isEmpty();
    const int rowCount = 3 + hasDigits + !numeric;
    _acceptWord = textBox.KeyboardAcceptWord() ? textBox.KeyboardAcceptWord()->Text() : QStringLiteral("Done");
    // The wide "Delete" counts twice.
    const double columns = _narrow ? 10 : double((hasDigits ? rows[0] : rows[1]).size()) + (numeric ? 0 : 1);
    _gap = (Width() - _widths.normal * columns) / (columns + (_narrow ? 2 : 1));
    const double mirrorHeight = _mirror ? _mirror->Height() : 0;
    _rowGap = (Height() - KeyHeight * rowCount - mirrorHeight) / (rowCount + (_mirror ? 2 : 1));

    double y = _rowGap;
    if (_mirror) {
        _mirror->Place((Width() - _mirror->Width()) / 2, y, 1000);
        y += mirrorHeight + _rowGap;
    }
    // Each row of letters stands half a key further to the right, as on any keyboard, while there is room.
    const double half = numeric ? 0 : std::floor(_widths.normal / 2);
    const double top = y, x = _gap + (hasDigits && !numeric && !_narrow ? _widths.normal / 2 : 0);
    const double starts[] = {_gap, x, x + half, numeric || _narrow ? x : x + _gap + _widths.normal};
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
        const Rect bounds(x, y, isWide ? _widths.wide : _widths.normal, accepts ? TallKeyHeight : KeyHeight);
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
    const bool hasWords = !textBox.KeyboardWordBankWords().isEmpty(), hasSymbols = HasSymbols(textBox.TextBoxType());
    const bool hasEmoji = _emojiFont->Font() == FontResource::Emoji();
    const Color blue = LookAndFeel::Colors::ThemeBlue();
    const auto add = [&](KeyAction action, const QString& text, double at, double width) {
        AddKey(action, text, Rect(at, y, width, KeyHeight), blue, true);
        return at + width + _gap;
    };
    const double step = _widths.normal + _gap;
    double left = _gap + (hasWords + hasSymbols + hasEmoji) * step;
    double x = start + (_narrow ? 2.25 * _widths.normal : 2 * _gap + 3 * _widths.normal);
    if (textBox.TextBoxType() == TextBoxType::Email) {
        for (const QChar mark : QStringLiteral("@.,"))
            x = add(KeyAction::Type, mark, x, _widths.normal);
    } else {
        if (_narrow && left + _widths.normal <= x)
            left = add(KeyAction::Type, QStringLiteral("."), left, _widths.normal);
        x = std::max(x, left);
        add(KeyAction::Type, QStringLiteral(" "), x, std::min(_widths.space, Width() - _widths.accept - 2 * _gap - x));
    }

    left = _gap;
    const auto addPage = [&](bool has, KeyAction action, const QString& text) {
        if (has)
            left = add(action, text, left, _widths.normal);
    };
    addPage(hasWords, KeyAction::ShowWords, QStringLiteral("Bank"));
    addPage(hasSymbols, KeyAction::ShowSymbols, QStringLiteral("!#&%"));
    addPage(hasEmoji, KeyAction::ShowEmoji, QString::fromUcs4(U"\U0001F600", 1));
    if (left == _gap && !_narrow)
        add(KeyAction::Right, Right, add(KeyAction::Left, Left, start, _widths.normal), _widths.normal);
    AddKey(KeyAction::Accept, _acceptWord, Rect(Width() - _widths.accept - _gap, y, _widths.accept, KeyHeight),
           LookAndFeel::Colors::ThemeGreen(), true);
    ScanRow(firstKey);
}

void Keyboard::AddWords(QStringList words, double top, double bottom) {
    static const QStringList marks = {".", ",", "?", "!"};
    const size_t firstKey = _keys.size();
    if (words.isEmpty())
        return;
    words.removeIf([](const QString& word) { return marks.contains(word); });
    const double rowHeight = KeyHeight + _rowGap, indent = _widths.normal / 2;
    const int rows = int(std::lround((bottom - top) / rowHeight));
    const int columns = std::max(3, (int(words.size()) + rows - 1) / rows);
    const auto erase = std::ranges::find(_keys, KeyAction::Backspace, &KeyboardKey::Action);
    double width = WordKeyWidth;
    for (int row = 0; row < rows; ++row) {
        const bool endsWithErase = std::abs((*erase)->Y() - top - row * rowHeight) < 1;
        const double room = (endsWithErase ? (*erase)->X() : Width()) - _gap - row * indent;
        width = std::min(width, room / columns - _gap);
    }
    for (int place = 0; place < words.size(); ++place) {
        const int row = place / columns, column = place % columns;
        AddKey(KeyAction::TypeWord, words[place],
               Rect(_gap + row * indent + column * (width + _gap), top + row * rowHeight, width, KeyHeight),
               Colors::LightGreen(), false);
    }
    double x = _gap + 2 * _widths.normal;
    const double markWidth = std::min(MarkKeyWidth, (_accept->X() - x) / double(marks.size()) - _gap);
    for (const QString& mark : marks)
        AddKey(KeyAction::TypeWord, mark, Rect(std::exchange(x, x + markWidth + _gap), bottom, markWidth, KeyHeight),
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
    if (_narrow) {
        keys += QStringLiteral("ZA");
        symbols.replace(keys.indexOf('X'), 1, ',').append(QStringLiteral(".*"));
    } else if (type == TextBoxType::Password) {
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
