/*
 * Builds an arrow button with its caption to the right, which takes presses too, and one highlight
 * around both.
 */
#include "lumbrey/TextButton.h"

#include "framework/Text.h"
#include "lumbrey/LuResources.h"

namespace Lumbrey {

using namespace Quenlow;

void TextButton::Init(View& view, const QString& words) {
    constexpr double Gap = 8;
    constexpr ButtonColors WordColors{Colors::White(), Colors::Yellow(), Colors::Yellow(), Colors::Gray()};
    Button::Init(view, LuResources::Buttons::PlayArrow());
    SetButtonCaption(
        Make<ButtonCaption>(Make<TextResource>(words), LuResources::Fonts::Large(), WordColors, CaptionShadow::True));
    const Ref<Text> text = CaptionText();
    text->SetIgnoreMouse(false);
    text->Place(Width() + Gap, text->Y());
    // Beside an arrow 40 wide the words start at 48; the rectangle around both then grows by 8 on
    // each side.
    _buttonBounds = Rect::Union(Rect(Size()), text->Bounds()).InflateRect(Gap);
    SetHighlightShape(HighlightShape::RoundedRect8);
    HighlightArea = _buttonBounds;
}

}
