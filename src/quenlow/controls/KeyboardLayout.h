#pragma once

#include "controls/TextBoxType.h"
#include "geometry/Color.h"
#include "geometry/Rect.h"

#include <QStringList>

#include <vector>

namespace Quenlow {

class TextBox;

/// What a key of the on-screen keyboard does.
enum class KeyAction { Type, TypeWord, Backspace, Left, Right, Shift, ShowSymbols, ShowWords, ShowEmoji, Accept };

/// Which keys the on-screen keyboard has for a text box, and where they stand.
class KeyboardLayout {
public:
    struct Key {
        KeyAction action = KeyAction::Type;
        QString text;
        Rect bounds;
        Quenlow::Color color;
        /// Stands out, and keeps its text whatever page is shown.
        bool special = false;
        /// What it types on the pages of symbols and emoji; empty for a key without one.
        QString symbol, emoji;
    };

    /// For a keyboard of that size in a window of which `visibleWidth` can be seen. A copy of the text box, if there is
    /// one, takes its height above the keys.
    KeyboardLayout(const TextBox& textBox, Size size, double visibleWidth, double copyHeight, bool hasEmoji);

    /// From the top; the words of the word bank come last and lie over the others.
    const std::vector<std::vector<Key>>& Rows() const { return _rows; }
    /// Between the rows, and above the first thing.
    double RowGap() const { return _rowGap; }

private:
    struct KeyWidths {
        double normal, wide, accept, space;
    };

    /// Puts the keys of these names side by side.
    void AddRow(const QStringList& names, double x, double y);
    void AddBottomRow(const TextBox& textBox, double start, double y, bool hasEmoji);
    /// They share the rows between these two heights; many words make narrow keys.
    void AddWords(QStringList words, double top, double bottom);
    void AssignSymbols();
    void AssignEmoji();

    TextBoxType _type;
    Size _size;
    bool _narrow;
    KeyWidths _widths{71, 151, 197, 477};
    QString _acceptWord;
    /// Between the keys of a row, and between the rows.
    double _gap = 0, _rowGap = 0;
    std::vector<std::vector<Key>> _rows;
};

}
