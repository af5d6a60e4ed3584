/*
 * Draws a bar on its own canvas and lays a text with the value over it. A change of value repaints
 * the bar and rewrites the text, while a change of font or alignment only touches the text.
 */
#include "framework/ProgressBar.h"

#include "framework/LookAndFeel.h"
#include "framework/Text.h"
#include "geometry/NumberUtils.h"
#include "resources/TextResource.h"

namespace Quenlow {

ProgressBar::~ProgressBar() = default;

void ProgressBar::Init(View& view, double width, double height) {
    CanvasSprite::Init(view, width, height);
    _text = Make<Text>(view, TextResource::Empty(), nullptr, Colors::Black());
    _text->MoveWith(this, 0, 0, 1);
    // The text must exist by now, and the font must be there before `SetValue`, because
    // `UpdateText` measures with both.
    SetFont(*LookAndFeel::Fonts::ProgressBar());
    SetValue(0);
}

void ProgressBar::SetValue(int value) {
    _value = NumberUtils::RangeCheck(value, Min, Max);
    // With 30 of 100 on a bar 200 wide, 60 are filled; a `Max` of 0 leaves it empty instead of
    // dividing by zero.
    const double part = Max > 0 ? double(_value) / Max : 0;
    Canvas()->Fill(Background);
    Canvas()->AddRectangle({0, 0, Width() * part, Height()}, Colors::Transparent(), Bar);
    UpdateText();
}

void ProgressBar::SetFont(const FontDef& font) {
    _font = Make<FontDef>(font, std::max(1, int(Height() / 2)));
    _text->SetFont(_font);
    UpdateText();
}

void ProgressBar::SetTextAlignment(Alignment alignment) {
    _alignment = alignment;
    UpdateText();
}

void ProgressBar::ShowText(bool show) {
    _text->SetVisible(show);
}

void ProgressBar::UpdateText() {
    const QString divider = Divider ? Divider->Text() : "/";
    _text->SetValue(Make<TextResource>(QString("%1 %2 %3").arg(_value).arg(divider).arg(Max)));
    // The space above the letters also serves as the distance from the side.
    const double margin = (Height() - _font->Height()) / 2, room = Width() - _text->Width();
    const double left = _alignment == Alignment::Left     ? margin
                        : _alignment == Alignment::Center ? room / 2
                                                          : room - margin;
    _text->Place(left, margin);
}

}
