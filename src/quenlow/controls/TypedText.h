#pragma once

#include "framework/NativeSprite.h"

namespace Quenlow {

class Cursor;
class FontDef;
class NativeControl;
class Text;

/// What is seen inside a text box: the letters and the cursor between them. A line that is too long moves sideways, so
/// that the cursor stays in sight.
class TypedText : public NativeSprite {
public:
    void Init(NativeControl& box, bool isMultiLine);

    QString Display() const;
    void Show(const QString& display, FontDef& font);
    const Ref<Quenlow::Cursor>& Cursor() const { return _cursor; }
    /// Of the letters.
    Quenlow::Color Color() const override;
    void SetColor(Quenlow::Color color) override;

    /// Lays the letters out in the room there is, with the cursor behind so many of them.
    void LayOut(int cursorIndex);
    /// How many characters stand before the gap that is nearest to the pointer. `text` is what was typed, which may be
    /// hidden behind bullets.
    int IndexAt(Point mouse, const QString& text) const;

    // One character back or on. Some are stored as a pair, which stays together.
    static int StepBack(const QString& text, int from);
    static int StepForward(const QString& text, int from);

private:
    void PlaceCursor(int index);
    /// Where a single line begins.
    double ScrolledX() const;
    /// Of a part of what is shown.
    double WidthOf(int from, int to) const;

    /// Of the box; bullets have one of their own.
    Ref<FontDef> _font;
    Ref<Text> _letters;
    Ref<Quenlow::Cursor> _cursor;
    bool _isMultiLine = false;
};

}
