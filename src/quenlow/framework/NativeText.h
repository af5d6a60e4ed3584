/*
 * Holds the text, its maximum width, justification and padding as one description, and the
 * measurements taken from it. Setters for these leave the old measurements standing, so a caller
 * makes its changes first, calls `RebuildLayout` once, and then reads the size and the lines.
 * Letter colour, shadow and outline go straight to the graphic and need no new layout.
 */
#pragma once

#include "engine/TextGraphic.h"
#include "framework/NativeObject.h"
#include "geometry/Color.h"
#include "geometry/Padding.h"
#include "geometry/Point.h"
#include "geometry/Size.h"
#include "geometry/TextJustify.h"

namespace Quenlow {

class FontDef;

/// The letters of a text, below the element that shows them. Changes are measured by `RebuildLayout`.
class NativeText : public NativeObject {
public:
    void Init(Engine::Node& parent);

    QString Text() const { return _look.text; }
    // Only stores the letters: until the next `RebuildLayout`, `Size` and `LineCount` still
    // describe the text before.
    void SetText(const QString& text) { _look.text = text; }
    const Ref<Quenlow::FontDef>& FontDef() const { return _fontDef; }
    void SetFontDef(Quenlow::FontDef* font);
    /// A negative width takes that of the text.
    void SetMaxWidth(double maxWidth, Quenlow::TextJustify justify);
    Quenlow::TextJustify TextJustify() const;
    void SetTextJustify(Quenlow::TextJustify justify);
    Quenlow::Padding Padding() const { return Quenlow::Padding(QMarginsF(_look.padding)); }
    void SetPadding(const Quenlow::Padding& padding) { _look.padding = padding.Native(); }
    Quenlow::TextWrapping TextWrapping() const;
    void SetTextWrapping(Quenlow::TextWrapping wrapping);

    Color TextColor() const { return Color::FromNative(_graphic->Color()); }
    void SetTextColor(Color color) { _graphic->SetColor(color.Native()); }
    Engine::Effect Shadow() const { return _graphic->Shadow(); }
    // Replaces the effect as a whole; to change one part, read the present one, alter it and hand
    // it back.
    void SetShadow(const Engine::Effect& effect) { _graphic->SetShadow(effect); }
    Engine::Effect Outline() const { return _graphic->Outline(); }
    void SetOutline(const Engine::Effect& effect) { _graphic->SetOutline(effect); }

    void RebuildLayout();
    // What the last `RebuildLayout` measured.
    Quenlow::Size Size() const { return _size; }
    int LineCount() const { return int(_lines.size()); }
    double LineSpacing() const { return _lineSpacing; }
    const std::vector<Engine::TextLine>& LineInfo() const { return _lines; }

private:
    // The colour and effect accessors use this unchecked, so it must be set before they are
    // called.
    Ref<Engine::TextGraphic> _graphic;
    Engine::TextLook _look;
    Ref<Quenlow::FontDef> _fontDef;
    Quenlow::Size _size;
    double _lineSpacing = 0;
    std::vector<Engine::TextLine> _lines;
};

}
