#pragma once

#include "talkingtext/WordSegment.h"

#include <cmath>
#include <functional>

namespace Quenlow {

/// Words that are set side by side, line below line, so that neither they nor their pictures cover each other. Places
/// are those within the element that the words stand in.
class TextLines {
public:
    using Words = std::vector<Ref<WordSegment>>;

    /// No line reaches beyond `right`, unless what stays together is longer than a line.
    TextLines(Point start, double right, double lineHeight);
    /// Goes on behind words that are set already.
    TextLines(const Words& words, double right, double lineHeight);

    const Words& All() const { return _words; }
    double LineHeight() const { return _lineHeight; }
    /// Where the next word begins. Whole numbers, so that letters stay sharp.
    double X() const { return _x; }
    bool IsAtLineStart() const { return _words.empty() || _words.back()->Line != _line; }
    /// Begins a line, so many lines further down.
    void StartLine(double x, double linesDown = 1);
    void MoveRight(double width) { _x = std::trunc(_x + width); }
    void MoveDown(double lines) { _y += lines * _lineHeight; }

    /// Whether the words find room behind the last one, or have the line for themselves.
    bool HasRoomFor(const Words& together) const;
    void Add(const Words& together);
    /// Takes the last word away, so that it can be set anew.
    Ref<WordSegment> TakeLast();

    /// Moves lines down until nothing in them reaches above `top` or into the line before.
    void MoveApart(double top);
    void CenterHorizontally(const Rect& bounds);
    void CenterVertically(const Rect& bounds);
    /// What the words cover, with their pictures; empty without any.
    Rect Covered() const { return Covered(0, _words.size()); }

private:
    Rect Covered(size_t first, size_t end) const;
    void Move(size_t first, size_t end, double x, double y);
    /// Calls it for each line, with its first word and the first one behind it.
    void ForEachLine(const std::function<void(size_t, size_t)>& handle) const;

    Words _words;
    double _right, _lineHeight;
    double _x = 0, _y = 0;
    int _line = 0;
};

}
