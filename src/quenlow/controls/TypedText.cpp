/*
 * Draws the letters and the cursor of a text box and translates between character indexes and
 * places on the screen by measuring the shown text. Show() only changes the letters; LayOut() has
 * to follow, as it wraps or scrolls them and puts the cursor in its place. IndexAt() goes the
 * other way, from the pointer to an index, and relies on the lines as they were last laid out.
 */
#include "controls/TypedText.h"

#include "controls/Cursor.h"
#include "controls/NativeControl.h"
#include "framework/FontDef.h"
#include "framework/Text.h"
#include "geometry/Colors.h"
#include "resources/TextResource.h"

#include <algorithm>

namespace Quenlow {

namespace {

constexpr int CursorZ = 100;

}

int TypedText::StepBack(const QString& text, int from) {
    const int at = std::max(0, from - 1);
    // If a pair fills 0 and 1, a step back from 2 lands on 1, between its halves, and so goes on
    // to 0.
    return at > 0 && text[at].isLowSurrogate() && text[at - 1].isHighSurrogate() ? at - 1 : at;
}

int TypedText::StepForward(const QString& text, int from) {
    const int at = std::min(int(text.size()), from + 1);
    return at < text.size() && text[at].isLowSurrogate() && text[at - 1].isHighSurrogate() ? at + 1 : at;
}

void TypedText::Init(NativeControl& box, bool isMultiLine) {
    View& view = *box.Owner();
    NativeSprite::Init(view, box.Size());
    _font = box.Font();
    _isMultiLine = isMultiLine;
    SetBackColor(Colors::Transparent());
    SetIgnoreMouse(true);
    SceneObject()->SetClips(true);
    MoveWith(&box, 0, 0, 1);
    _letters = Make<Text>(view, TextResource::Empty(), _font, Colors::JetBlack());
    _letters->MoveWith(this, 0, 0, 0);
    _cursor = Make<Quenlow::Cursor>(view, _font->Height());
    _cursor->SetBackColor(_letters->Color());
    _cursor->MoveWith(_letters, 0, 0, CursorZ);
}

QString TypedText::Display() const {
    return _letters->ToString();
}

void TypedText::Show(const QString& display, FontDef& font) {
    if (_letters->Font() != &font)
        _letters->SetFont(&font);
    _letters->SetValue(display.isEmpty() ? TextResource::Empty()
                                         : Make<TextResource>(LanguageId::DoNotLocalize, display));
}

Color TypedText::Color() const {
    return _letters->Color();
}

void TypedText::SetColor(Quenlow::Color color) {
    _letters->SetColor(color);
}

void TypedText::LayOut(int cursorIndex) {
    if (_isMultiLine)
        _letters->SetMaxWidth(Width(), TextJustify::Left);
    // The cursor goes first, because ScrolledX() reads its new place to decide how far the letters
    // move.
    PlaceCursor(cursorIndex);
    _letters->Place(_isMultiLine ? 0 : ScrolledX(), _font->SpaceWidth());
}

void TypedText::PlaceCursor(int index) {
    const std::vector<Engine::TextLine>& lines = _letters->LineInfo();
    size_t line = 0;
    // An index equal to a line's first character belongs to that line: if the second line starts
    // at 6, 5 stays on the first and 6 goes to the second.
    while (line + 1 < lines.size() && index >= lines[line + 1].firstCharacter)
        ++line;
    const Engine::TextLine place = line < lines.size() ? lines[line] : Engine::TextLine();
    _cursor->SetBounds({WidthOf(place.firstCharacter, index), place.top, Cursor::DefaultWidth, _font->Height()});
}

double TypedText::ScrolledX() const {
    // `x` is where the letters stand now, below zero once they are scrolled. In a room of 100 with
    // `x` at -50, a cursor 2 wide at 160 in the text ends at 112, so the letters move to -62 and
    // the cursor ends at exactly 100.
    const double room = Width(), x = _letters->X();
    const double cursorLeft = x + _cursor->X(), cursorRight = cursorLeft + _cursor->Width();
    const double textRight = x + _letters->Width();
    if (_letters->Width() + _cursor->Width() <= room)
        return 0;
    if (cursorLeft < 0)
        return x - cursorLeft;
    if (cursorRight > room)
        return x + room - cursorRight;
    // After letters were deleted the end of a long text stays at the right edge.
    return textRight < room ? x + room - std::max(cursorRight, textRight) : x;
}

// Both indexes count in what is shown. IndexAt() passes indexes of the typed text, so the two
// texts must match position for position.
double TypedText::WidthOf(int from, int to) const {
    return _letters->Font()->MeasureString(Display().mid(from, to - from), -1, TextJustify::Left).Width;
}

int TypedText::IndexAt(Point mouse, const QString& text) const {
    const std::vector<Engine::TextLine>& lines = _letters->LineInfo();
    const Point place = mouse - _letters->AbsoluteLocation();
    size_t line = 0;
    while (_isMultiLine && line < lines.size() && place.Y > lines[line].top + lines[line].height)
        ++line;
    const int length = int(text.size());
    if (line >= lines.size())
        return length;
    const int start = lines[line].firstCharacter;
    // Every line but the last ends one character before the next begins; that next index would
    // already put the cursor on the following line.
    const int end = line + 1 == lines.size() ? length : lines[line + 1].firstCharacter - 1;
    double left = 0;
    for (int at = start, next = 0; at < end; at = next) {
        next = StepForward(text, at);
        const double right = WidthOf(start, next);
        // The middle of a letter decides: if it reaches from 20 to 30, a pointer at 24 gives the
        // gap before it, while 26 goes on to the next letter.
        if (place.X < (left + right) / 2)
            return at;
        left = right;
    }
    return end;
}

}
