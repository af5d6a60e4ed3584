#pragma once

#include "core/Ref.h"
#include "geometry/Size.h"
#include "geometry/TextJustify.h"

#include <QString>

namespace Quenlow {

class IFontResource;
class OsFontResource;
class TextResource;

enum class FontDefStyles { Regular = 0, Bold = 1, Italic = 2, Underline = 4 };

constexpr FontDefStyles operator|(FontDefStyles a, FontDefStyles b) {
    return FontDefStyles(int(a) | int(b));
}
constexpr bool operator&(FontDefStyles styles, FontDefStyles style) {
    return int(styles) & int(style);
}

/// A typeface in a size and a style, and the measures of texts written in it.
class FontDef : public Object {
public:
    void Init(IFontResource& font, int size, FontDefStyles style, bool textShadow = false);
    /// In the size that the device's typeface was made for.
    void Init(OsFontResource& font, FontDefStyles style, bool textShadow = false);
    /// A copy with another size or style.
    void Init(const FontDef& font, int size, FontDefStyles style);
    void Init(const FontDef& font, int size) { Init(font, size, font.Style()); }
    void Init(const FontDef& font, FontDefStyles style) { Init(font, font.Size(), style); }

    static Ref<FontDef> ItcStone14();
    static Ref<FontDef> ItcStone16B();
    static Ref<FontDef> ItcStone18();
    static Ref<FontDef> ItcStone18B();
    static Ref<FontDef> ItcStone28B();
    static Ref<FontDef> ItcStone36B();

    const Ref<IFontResource>& Font() const { return _font; }
    int Size() const { return _size; }
    FontDefStyles Style() const { return _style; }
    bool TextShadow() const { return _textShadow; }
    /// The typeface comes from the device, not from the program.
    bool IsOsFont() const;

    /// A negative width means one line for each paragraph.
    Quenlow::Size MeasureString(const QString& text, double maxWidth, TextJustify justify) const;
    Quenlow::Size MeasureString(const TextResource* text, double maxWidth, TextJustify justify) const;
    int GetLineCount(const QString& text, double maxWidth, TextJustify justify) const;
    double Height() const;
    double SpaceWidth() const;
    double LineSpacing() const;
    double MeasureHeight(int lines, bool isLastLine) const;

private:
    Ref<IFontResource> _font;
    int _size = 0;
    FontDefStyles _style = FontDefStyles::Regular;
    bool _textShadow = false;
    mutable double _height = -1, _spaceWidth = -1, _lineSpacing = -1;
};

}
