/*
 * Collects the look of a text in `_look`, hands it to a text graphic on a child node and reads
 * lines and size back. Font, width and alignment wait there until RebuildLayout applies and
 * measures them; SetTextWrapping applies the look at once but doesn't measure. Init has to come
 * first, as it creates the graphic.
 */
#include "framework/NativeText.h"

#include "files/Error.h"
#include "framework/FontDef.h"
#include "framework/LookAndFeel.h"
#include "resources/FontResource.h"

namespace Quenlow {

namespace {

Engine::TextAlign ToAlign(TextJustify justify) {
    return justify == TextJustify::Left    ? Engine::TextAlign::Left
           : justify == TextJustify::Right ? Engine::TextAlign::Right
                                           : Engine::TextAlign::Center;
}

}

void NativeText::Init(Engine::Node& parent) {
    NativeObject::Init();
    SceneObject()->SetParent(&parent);
    _graphic = Make<Engine::TextGraphic>();
    // Both effects get colour and offset now but stay off, so switching one on needs only its
    // flag.
    _graphic->SetShadow({false, false, QColor::fromRgbF(0, 0, 0, 0.3f), {1, 1.6}});
    _graphic->SetOutline({false, false, LookAndFeel::Colors::TextAndCaptions::Highlighting().Native(), {1, 1}});
    SceneObject()->Show(_graphic);
}

void NativeText::SetFontDef(Quenlow::FontDef* font) {
    _fontDef = font;
    // Without a usable font the earlier look stays, although `_fontDef` is already replaced.
    if (!font || !font->Font())
        return;
    _look.font = font->Font()->FontSource();
    _look.size = font->Size();
    _look.bold = font->Style() & FontDefStyles::Bold;
    _look.italic = font->Style() & FontDefStyles::Italic;
    Engine::Effect shadow = Shadow();
    shadow.on = font->TextShadow();
    SetShadow(shadow);
}

void NativeText::SetMaxWidth(double maxWidth, Quenlow::TextJustify justify) {
    _look.width = maxWidth;
    _look.align = ToAlign(justify);
}

TextJustify NativeText::TextJustify() const {
    return _look.align == Engine::TextAlign::Left    ? Quenlow::TextJustify::Left
           : _look.align == Engine::TextAlign::Right ? Quenlow::TextJustify::Right
                                                     : Quenlow::TextJustify::Center;
}

void NativeText::SetTextJustify(Quenlow::TextJustify justify) {
    _look.align = ToAlign(justify);
}

TextWrapping NativeText::TextWrapping() const {
    return _look.wraps ? Quenlow::TextWrapping::Wrap : Quenlow::TextWrapping::NoWrap;
}

void NativeText::SetTextWrapping(Quenlow::TextWrapping wrapping) {
    _look.wraps = wrapping == Quenlow::TextWrapping::Wrap;
    _graphic->SetLook(_look);
}

void NativeText::RebuildLayout() {
    // After destruction the last measured lines and size remain.
    if (Destroyed()) {
        Error::WriteLine("NativeText.RebuildLayout failed!");
        return;
    }
    _graphic->SetLook(_look);
    const Engine::TextMeasure& measure = _graphic->Measure();
    _lines = measure.lines;
    // Half the first line's leading: 4 gives 2. A text without lines keeps the earlier spacing.
    if (!_lines.empty())
        _lineSpacing = _lines.front().leading * 0.5;
    _size = measure.size;
    // For an OS font the spacing is added once to the whole height, so 20 becomes 22.
    if (_fontDef && _fontDef->IsOsFont())
        _size.Height += _lineSpacing;
}

}
