/*
 * Plans where the keys of an on-screen keyboard stand, what they say and what they do, without
 * making any controls. The constructor chooses the rows by the type of the box and the visible
 * width, works out the gaps and adds the rows from top to bottom. Symbols and emoji are then
 * assigned to typing keys as second meanings. The word bank comes last, since it lies over the
 * letters and needs to know where backspace and accept stand. Each entry of _rows becomes one
 * group for switch scanning.
 */
#include "controls/KeyboardLayout.h"

#include "controls/TextBox.h"
#include "framework/LookAndFeel.h"
#include "resources/TextResource.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace Quenlow {

namespace {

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
// The accept key ends the third row and reaches down into the fourth, which has three keys and so
// leaves room for it.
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
    // A narrow keyboard has no shift key where the box keeps to one case, except for Full; a wide
    // one keeps the key if its layout has one.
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

// What is no name of a special key types itself, so a new name in the rows needs its case here.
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

KeyboardLayout::KeyboardLayout(const TextBox& textBox, Size size, double visibleWidth, double copyHeight, bool hasEmoji)
    : _type(textBox.TextBoxType()), _size(size),
      _narrow(visibleWidth < LeastWideWindow && _type != TextBoxType::Numeric) {
    // The condition is _narrow; the key width is just declared beside it. A visible width of 768
    // gives floor(69.8) = 69 for a key, and the other widths are multiples of that.
    if (const double key = std::floor(visibleWidth / 11); _narrow)
        _widths = {key, 1.55 * key, 3.5 * key, 4.5 * key};
    _acceptWord = textBox.KeyboardAcceptWord() ? textBox.KeyboardAcceptWord()->Text() : QStringLiteral("Done");

    const bool numeric = _type == TextBoxType::Numeric;
    const std::array<QStringList, 4> rows = RowsFor(textBox, _narrow);
    const bool hasDigits = !rows[0].isEmpty(), hasCopy = copyHeight > 0;
    const int rowCount = 3 + hasDigits + !numeric;
    // The wide "Delete" counts twice.
    const double columns = _narrow ? 10 : double((hasDigits ? rows[0] : rows[1]).size()) + (numeric ? 0 : 1);
    // What the keys leave free is divided among the gaps, including those at the edges. Ten normal
    // keys of 69 in a width of 768 leave 78, and each of 12 gaps gets 6.5.
    _gap = (size.Width - _widths.normal * columns) / (columns + (_narrow ? 2 : 1));
    // A copy of the box takes a gap of its own. Without one, five rows in a height of 375 have
    // (375 - 330) / 6 = 7.5 between them.
    _rowGap = (size.Height - KeyHeight * rowCount - copyHeight) / (rowCount + (hasCopy ? 2 : 1));

    const double top = _rowGap + (hasCopy ? copyHeight + _rowGap : 0);
    // Each row of letters stands half a key further to the right, as on any keyboard, while there is room.
    const double half = numeric ? 0 : std::floor(_widths.normal / 2);
    const double x = _gap + (hasDigits && !numeric && !_narrow ? _widths.normal / 2 : 0);
    const double starts[] = {_gap, x, x + half, numeric || _narrow ? x : x + _gap + _widths.normal};
    double y = top;
    for (size_t row = hasDigits ? 0 : 1; row < rows.size(); ++row, y += KeyHeight + _rowGap)
        AddRow(rows[row], starts[row], y);
    if (!numeric)
        AddBottomRow(textBox, x, y, hasEmoji);
    AssignSymbols();
    AssignEmoji();
    if (!textBox.KeyboardWordBankWords().isEmpty())
        AddWords(textBox.KeyboardWordBankWords(), top, y);
}

void KeyboardLayout::AddRow(const QStringList& names, double x, double y) {
    std::vector<Key>& row = _rows.emplace_back();
    for (const QString& name : names) {
        const KeyAction action = ActionOf(name);
        const bool accepts = action == KeyAction::Accept, types = action == KeyAction::Type;
        const bool isWide =
            _type != TextBoxType::Numeric && (action == KeyAction::Backspace || action == KeyAction::Shift);
        // On a numeric keyboard 325 high without a copy the row gap is (325 - 264) / 5 = 12.2, so
        // a key of 144 spans two rows of 66 and about the gap between them.
        const Rect bounds(x, y, isWide ? _widths.wide : _widths.normal, accepts ? TallKeyHeight : KeyHeight);
        const Color color = accepts ? LookAndFeel::Colors::ThemeGreen()
                            : types ? LookAndFeel::Colors::ThemeYellow()
                                    : LookAndFeel::Colors::ThemeBlue();
        row.push_back({action, accepts ? _acceptWord : name, bounds, color, !types, {}, {}});
        x += bounds.Width + _gap;
    }
}

void KeyboardLayout::AddBottomRow(const TextBox& textBox, double start, double y, bool hasEmoji) {
    std::vector<Key>& row = _rows.emplace_back();
    const auto add = [&](KeyAction action, const QString& text, double at, double width) {
        const Color color =
            action == KeyAction::Accept ? LookAndFeel::Colors::ThemeGreen() : LookAndFeel::Colors::ThemeBlue();
        // All keys down here count as special, also the ones that type: page and case leave them
        // alone.
        row.push_back({action, text, Rect(at, y, width, KeyHeight), color, true, {}, {}});
        return at + width + _gap;
    };
    const bool hasWords = !textBox.KeyboardWordBankWords().isEmpty(), hasSymbols = HasSymbols(_type);
    // Where the page keys will end; they are added further down, but the space bar must already
    // keep clear of them.
    double left = _gap + (hasWords + hasSymbols + hasEmoji) * (_widths.normal + _gap);
    double x = start + (_narrow ? 2.25 * _widths.normal : 2 * _gap + 3 * _widths.normal);
    if (_type == TextBoxType::Email) {
        for (const QChar mark : QStringLiteral("@.,"))
            x = add(KeyAction::Type, mark, x, _widths.normal);
    } else {
        if (_narrow && left + _widths.normal <= x)
            left = add(KeyAction::Type, QStringLiteral("."), left, _widths.normal);
        x = std::max(x, left);
        add(KeyAction::Type, QStringLiteral(" "), x,
            std::min(_widths.space, _size.Width - _widths.accept - 2 * _gap - x));
    }

    left = _gap;
    const auto addPage = [&](bool has, KeyAction action, const QString& text) {
        if (has)
            left = add(action, text, left, _widths.normal);
    };
    addPage(hasWords, KeyAction::ShowWords, QStringLiteral("Bank"));
    addPage(hasSymbols, KeyAction::ShowSymbols, QStringLiteral("!#&%"));
    addPage(hasEmoji, KeyAction::ShowEmoji, QString::fromUcs4(U"\U0001F600", 1));
    // No page key has been added, so their place is free for the arrows. The inner call adds the
    // left arrow first and returns where the right one goes.
    if (left == _gap && !_narrow)
        add(KeyAction::Right, Right, add(KeyAction::Left, Left, start, _widths.normal), _widths.normal);
    add(KeyAction::Accept, _acceptWord, _size.Width - _widths.accept - _gap, _widths.accept);
}

void KeyboardLayout::AddWords(QStringList words, double top, double bottom) {
    static const QStringList marks = {".", ",", "?", "!"};
    words.removeIf([](const QString& word) { return marks.contains(word); });
    // "Delete" and the accept key are there, too.
    const auto boundsOf = [this](KeyAction action) {
        for (const std::vector<Key>& row : _rows)
            for (const Key& key : row)
                if (key.action == action)
                    return key.bounds;
        return Rect::Empty();
    };
    const Rect erase = boundsOf(KeyAction::Backspace), accept = boundsOf(KeyAction::Accept);
    const double rowHeight = KeyHeight + _rowGap, indent = _widths.normal / 2;
    const int rows = int(std::lround((bottom - top) / rowHeight));
    // Rounds up, so that all words find a place: 17 words in 4 rows need (17 + 3) / 4 = 5 columns.
    const int columns = std::max(3, (int(words.size()) + rows - 1) / rows);
    double width = WordKeyWidth;
    // The width must suit the tightest row: each starts half a key further in, and the one with
    // backspace ends before that key. A room of 900 for 4 columns with a gap of 8 allows 900 / 4 -
    // 8 = 217.
    for (int row = 0; row < rows; ++row) {
        const bool endsWithErase = std::abs(erase.Y - top - row * rowHeight) < 1;
        const double room = (endsWithErase ? erase.X : _size.Width) - _gap - row * indent;
        width = std::min(width, room / columns - _gap);
    }

    std::vector<Key>& keys = _rows.emplace_back();
    const auto add = [&keys](const QString& word, const Rect& bounds, Color color) {
        keys.push_back({KeyAction::TypeWord, word, bounds, color, false, {}, {}});
    };
    for (int place = 0; place < words.size(); ++place) {
        const int row = place / columns, column = place % columns;
        add(words[place], Rect(_gap + row * indent + column * (width + _gap), top + row * rowHeight, width, KeyHeight),
            Colors::LightGreen());
    }
    // On the page of words the key that opened it keeps the left corner, so the marks begin two
    // keys in and share the room up to the accept key.
    double x = _gap + 2 * _widths.normal;
    const double markWidth = std::min(MarkKeyWidth, (accept.X - x) / double(marks.size()) - _gap);
    for (const QString& mark : marks)
        add(mark, Rect(std::exchange(x, x + markWidth + _gap), bottom, markWidth, KeyHeight),
            LookAndFeel::Colors::ThemeYellow());
}

void KeyboardLayout::AssignSymbols() {
    if (!HasSymbols(_type))
        return;
    // The two strings go together character by character: W gets "[" and 3 gets "&". They must
    // stay equally long, since symbols[at] reads at the position found in keys.
    QString keys = QStringLiteral("WERTYUIOSDFGHJKLXCVBNM34567890");
    QString symbols = QStringLiteral("[]{}\\|/':;~#$%^\"*-=+!?&<>()`_@");
    if (_narrow) {
        keys += QStringLiteral("ZA");
        // X gives up its "*" for a comma; Z gets the full stop and A the "*".
        symbols.replace(keys.indexOf('X'), 1, ',').append(QStringLiteral(".*"));
    } else if (_type == TextBoxType::Password) {
        // Its letters have no full stop and no comma beside them.
        keys += QStringLiteral("ZA");
        symbols += QStringLiteral(".,");
    }
    for (std::vector<Key>& row : _rows)
        for (Key& key : row)
            if (const qsizetype at = keys.indexOf(key.text); key.action == KeyAction::Type && at >= 0)
                key.symbol = symbols[at];
}

void KeyboardLayout::AssignEmoji() {
    // Raised before each use, so the first key gets 0x1F601; the key that opens the page shows
    // 0x1F600 itself.
    char32_t next = FirstEmoji;
    for (std::vector<Key>& row : _rows)
        for (Key& key : row)
            if (key.action == KeyAction::Type && !key.special)
                key.emoji = QString::fromUcs4(&(++next), 1);
}

}
