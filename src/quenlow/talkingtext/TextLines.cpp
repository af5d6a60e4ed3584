/*
 * Places words one after another from left to right and keeps the number of the line in each. Add
 * moves the writing position, which StartLine and TakeLast reset; the caller asks HasRoomFor and
 * breaks the line itself. MoveApart and the centring work on finished lines, so they come after
 * the last word.
 */
#include "talkingtext/TextLines.h"

#include <numeric>

namespace Quenlow {

TextLines::TextLines(Point start, double right, double lineHeight)
    : _right(right), _lineHeight(lineHeight), _x(std::trunc(start.X)), _y(start.Y) {}

// Goes on behind words that were set before. The offset of the last word is taken off to get back
// to the height of its line.
TextLines::TextLines(const Words& words, double right, double lineHeight)
    : _words(words), _right(right), _lineHeight(lineHeight) {
    if (words.empty())
        return;
    const WordSegment& last = *words.back();
    _x = std::trunc(last.BoundsWithIcon().Right());
    _y = last.Y() - last.LineOffset;
    _line = last.Line;
}

void TextLines::StartLine(double x, double linesDown) {
    _x = std::trunc(x);
    MoveDown(linesDown);
    ++_line;
}

bool TextLines::HasRoomFor(const Words& together) const {
    const double width =
        std::accumulate(together.begin(), together.end(), 0.0,
                        [](double sum, const Ref<WordSegment>& word) { return sum + word->WidthWithIcon(); });
    return IsAtLineStart() || _x + width <= _right;
}

void TextLines::Add(const Words& together) {
    for (const Ref<WordSegment>& word : together) {
        word->Line = _line;
        // With the position at 100 and a picture that begins 8 left of the word, the word goes to
        // 108 and the picture to 100.
        word->StaysWithPrevious = word != together.front();
        // A picture above a short word begins left of it.
        word->Place(_x + word->X() - word->BoundsWithIcon().X, _y + word->LineOffset);
        _x = std::trunc(word->BoundsWithIcon().Right());
        _words.push_back(word);
    }
}

// Needs at least one word. The line number stays as it is.
Ref<WordSegment> TextLines::TakeLast() {
    const Ref<WordSegment> last = _words.back();
    _words.pop_back();
    _x = last->BoundsWithIcon().X;
    return last;
}

void TextLines::MoveApart(double top) {
    double down = 0;
    ForEachLine([&](size_t first, size_t end) {
        const Rect line = Covered(first, end);
        // The shift only grows, so a line moves at least as far as those above it. From top 0, a
        // line covering -10 to 20 moves by 10 and ends at 30; the next, from 25, moves by 10 too,
        // although 5 would do.
        down = std::max(down, top - line.Y);
        Move(first, end, 0, down);
        top = line.Bottom() + down;
    });
}

void TextLines::CenterHorizontally(const Rect& bounds) {
    ForEachLine(
        [&](size_t first, size_t end) { Move(first, end, bounds.Center().X - Covered(first, end).Center().X, 0); });
}

void TextLines::CenterVertically(const Rect& bounds) {
    if (!_words.empty())
        Move(0, _words.size(), 0, bounds.Center().Y - Covered().Center().Y);
}

Rect TextLines::Covered(size_t first, size_t end) const {
    Rect covered = Rect::Empty();
    for (size_t i = first; i < end; ++i)
        covered.Union(_words[i]->BoundsWithIcon());
    return covered;
}

void TextLines::Move(size_t first, size_t end, double x, double y) {
    for (size_t i = first; i < end; ++i)
        _words[i]->Place(_words[i]->X() + x, _words[i]->Y() + y);
}

// Relies on the words of a line standing next to each other, as Add appends them; the handler may
// move words but not renumber them.
void TextLines::ForEachLine(const std::function<void(size_t, size_t)>& handle) const {
    for (size_t first = 0, end = 0; first < _words.size(); first = end) {
        while (end < _words.size() && _words[end]->Line == _words[first]->Line)
            ++end;
        handle(first, end);
    }
}

}
