/*
 * Fills in the data that describes a label, with each ButtonCaption::Init going through
 * Caption::Init first, so that a missing text or font throws before a field is assigned.
 */
#include "controls/Caption.h"

#include <stdexcept>

namespace Quenlow {

void Caption::Init(TextResource* text, FontDef* font, Quenlow::Color color, CaptionShadow shadow) {
    if (!text || !font)
        throw std::invalid_argument("Caption: text and font are required");
    Text = text;
    Font = font;
    Color = color;
    HasShadow = shadow == CaptionShadow::True;
}

void Caption::SetBounds(const Rect& bounds) {
    Offset = bounds.Location();
    Size = bounds.Size();
}

void ButtonCaption::Init(TextResource* text, FontDef* font) {
    Init(text, font, Quenlow::Colors::White(), CaptionShadow::True);
}

void ButtonCaption::Init(TextResource* text, FontDef* font, Quenlow::Color color, CaptionShadow shadow) {
    Caption::Init(text, font, color, shadow);
    Colors = ButtonColors::Shades(color);
}

void ButtonCaption::Init(TextResource* text, FontDef* font, const ButtonColors& colors, CaptionShadow shadow) {
    // The plain Color takes the shade for the up look, so code that knows only Caption still finds
    // a fitting colour.
    Caption::Init(text, font, colors.Up, shadow);
    Colors = colors;
}

Ref<ButtonCaption> ButtonCaption::FromCaption(Caption* caption) {
    if (!caption)
        return nullptr;
    // A caption that is a ButtonCaption already comes back itself, not as a copy, so changes to
    // the result change the argument.
    if (auto* ready = dynamic_cast<ButtonCaption*>(caption))
        return ready;
    const Ref<ButtonCaption> result = Make<ButtonCaption>(
        caption->Text, caption->Font, caption->Color, caption->HasShadow ? CaptionShadow::True : CaptionShadow::False);
    result->SetBounds(caption->Bounds());
    result->MaxWidth = caption->MaxWidth;
    result->ScaleToFit = caption->ScaleToFit;
    return result;
}

void ButtonCaption::SetBackgroundColors(std::optional<ButtonColors> colors) {
    _backgrounds = colors;
    // Taking the colours away also clears a Background that was set directly.
    Background = colors ? colors->Up : Quenlow::Colors::Transparent();
}

}
