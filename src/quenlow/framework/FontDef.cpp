/*
 * Ties a font resource to a size, a style and a shadow setting, and measures texts set in it. The
 * measuring itself is left to Window. Height, width of a blank and line spacing are asked for at
 * first need and then kept; a negative value means not yet measured. Init leaves kept values as
 * they are, so it belongs before the first measuring.
 */
#include "framework/FontDef.h"

#include "host/Window.h"
#include "resources/FontResource.h"
#include "resources/TextResource.h"

#include <algorithm>

namespace Quenlow {

namespace {

/// Every letter and sign of the keyboard: the tallest and the deepest are among them.
QString AllLetters() {
    // In ASCII, '!' to '~' are the 94 visible characters; the blank just before them is left out.
    QString letters;
    for (char letter = '!'; letter <= '~'; ++letter)
        letters += QLatin1Char(letter);
    return letters;
}

// The named fonts below each keep the result in a static variable: made on first use, then shared
// by all callers along with its kept measurements.
Ref<FontDef> ItcStone(int size, FontDefStyles style) {
    return Make<FontDef>(*FontResource::ItcStone(), size, style);
}

}

void FontDef::Init(IFontResource& font, int size, FontDefStyles style, bool textShadow) {
    _font = &font;
    _size = size;
    _style = style;
    _textShadow = textShadow;
}

void FontDef::Init(OsFontResource& font, FontDefStyles style, bool textShadow) {
    Init(font, font.Size(), style, textShadow);
}

void FontDef::Init(const FontDef& font, int size, FontDefStyles style) {
    // The other font's kept measurements aren't taken over, as they belong to its own size and
    // style.
    Init(*font._font, size, style, font._textShadow);
}

// One font on each line:
// clang-format off
Ref<FontDef> FontDef::ItcStone14() { static const Ref<FontDef> font = ItcStone(14, FontDefStyles::Regular); return font; }
Ref<FontDef> FontDef::ItcStone16B() { static const Ref<FontDef> font = ItcStone(16, FontDefStyles::Bold); return font; }
Ref<FontDef> FontDef::ItcStone18() { static const Ref<FontDef> font = ItcStone(18, FontDefStyles::Regular); return font; }
Ref<FontDef> FontDef::ItcStone18B() { static const Ref<FontDef> font = ItcStone(18, FontDefStyles::Bold); return font; }
Ref<FontDef> FontDef::ItcStone28B() { static const Ref<FontDef> font = ItcStone(28, FontDefStyles::Bold); return font; }
Ref<FontDef> FontDef::ItcStone36B() { static const Ref<FontDef> font = ItcStone(36, FontDefStyles::Bold); return font; }
// clang-format on

bool FontDef::IsOsFont() const {
    return dynamic_cast<const OsFontResource*>(_font.Get());
}

Quenlow::Size FontDef::MeasureString(const QString& text, double maxWidth, TextJustify justify) const {
    return Window::MeasureString(*this, text, maxWidth, justify);
}

Quenlow::Size FontDef::MeasureString(const TextResource* text, double maxWidth, TextJustify justify) const {
    return MeasureString(text ? text->Text() : QString(), maxWidth, justify);
}

int FontDef::GetLineCount(const QString& text, double maxWidth, TextJustify) const {
    return Window::GetLineCount(*this, text, maxWidth, TextJustify::Left);
}

double FontDef::Height() const {
    if (_height < 0)
        _height = MeasureString(AllLetters(), -1, TextJustify::Left).Height;
    return _height;
}

double FontDef::SpaceWidth() const {
    if (_spaceWidth < 0)
        _spaceWidth = MeasureString(QStringLiteral(" "), -1, TextJustify::Left).Width;
    return _spaceWidth;
}

double FontDef::LineSpacing() const {
    if (_lineSpacing < 0)
        _lineSpacing = Window::GetLineSpacing(*this);
    return _lineSpacing;
}

double FontDef::MeasureHeight(int lines, bool isLastLine) const {
    if (lines <= 0)
        return 0;
    // With a height of 20 and a spacing of 4, three lines take 60 + 8 = 68 when `isLastLine` is
    // set, and 60 + 12 = 72 when not. An OS font gets one gap at most: 64 with it set, 60 without.
    const int gaps = IsOsFont() ? (isLastLine ? 1 : 0) : (isLastLine ? lines - 1 : lines);
    return Height() * lines + LineSpacing() * gaps;
}

}
