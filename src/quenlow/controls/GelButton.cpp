/*
 * Builds a glossy button out of a shape, which brings pictures, font, size and inset, and a colour
 * of the theme. The `Init` for a caption does the common work; the one for an icon calls it
 * without a caption, and the one for an arrow goes through the icon's. It also sets
 * `HighlightArea`, in which captions and icons are laid out, so neither can be added before it has
 * run.
 */
#include "controls/GelButton.h"

#include "engine/Graphic.h"
#include "framework/IconCell.h"
#include "framework/LookAndFeel.h"
#include "resources/Embedded.h"
#include "resources/GelButtonResource.h"

#include <stdexcept>

namespace Quenlow {

namespace {

struct Shape {
    Ref<GelButtonResource> pictures;
    Ref<FontDef> font;
    Size size;
    /// How far the highlight and the caption keep away from the edge.
    double inset;
};

// The switch has no default: a value outside the enumeration falls through to the exception.
Shape ShapeOf(ButtonStyle style) {
    using Look = LookAndFeel::Dialogs;
    using Fonts = LookAndFeel::Fonts::Buttons;
    switch (style) {
    case ButtonStyle::Pill:
        return {Look::GelButtonPill(), Fonts::Small(), GelButton::PillSize(), 3};
    case ButtonStyle::PillMini:
        return {Look::GelButtonPillMini(), Fonts::Mini(), GelButton::PillMiniSize(), 3};
    case ButtonStyle::Jellybean:
        return {Look::GelButtonJellybean(), Fonts::Big(), GelButton::JellybeanSize(), 4};
    }
    throw std::invalid_argument("style");
}

Color ColorOf(GelColor color) {
    switch (color) {
    case GelColor::Red:
        return LookAndFeel::Colors::ThemeRed();
    case GelColor::Yellow:
        return LookAndFeel::Colors::ThemeYellow();
    case GelColor::Green:
        return LookAndFeel::Colors::ThemeGreen();
    case GelColor::Blue:
        return LookAndFeel::Colors::ThemeBlue();
    }
    throw std::invalid_argument("color");
}

}

void GelButton::Init(View& view, GelColor color, ButtonStyle style, TextResource* caption) {
    // Kept because `SetText` looks up the font by it, also when the words change later.
    _style = style;
    const Shape shape = ShapeOf(style);
    const Quenlow::Color fill = ColorOf(color);
    Button::Init(view, shape.pictures->Fill());
    SetHighlightInfo(shape.pictures->Highlight());
    SetSize(shape.size);
    // The inset is taken off each side: a pill of 140 by 52 with an inset of 3 leaves 134 by 46
    // for the highlight and the caption.
    HighlightArea = Rect(shape.size).PaddedBounds(Padding(shape.inset));
    // A shape without a border picture leaves `_border` null, which `OnBoundsChanged` allows for.
    if (const Ref<SpriteResource> border = shape.pictures->Border())
        AddBorder(*border);
    SetBackColor(fill);
    SetCaptionOutline(true);
    SetDarkensWhenDown(true);
    if (caption && !caption->Text().isEmpty())
        SetText(*caption);
}

void GelButton::SetText(TextResource& text) {
    const CaptionShadow shadow =
        LookAndFeel::Dialogs::GelButtonCaptionShadows() ? CaptionShadow::True : CaptionShadow::False;
    // Reads the optional area unchecked, so `Init` must have set it.
    const Rect inside = *HighlightArea;
    const auto label = Make<ButtonCaption>(&text, ShapeOf(_style).font, LookAndFeel::Colors::GelCaption(), shadow);
    label->SetBounds(inside);
    label->MaxWidth = inside.Width;
    label->ScaleToFit = true;
    SetButtonCaption(label);
}

void GelButton::Init(View& view, GelColor color, ButtonStyle style, SpriteResource& icon,
                     std::optional<Rect> iconBounds) {
    // The null pointer picks the overload for captions and leaves the button without words.
    Init(view, color, style, nullptr);
    SetIcon(&icon, iconBounds.value_or(*HighlightArea), 1);
}

void GelButton::Init(View& view, GelColor color, ButtonStyle style, GelArrow arrow) {
    Init(view, color, style, arrow == GelArrow::Left ? *Embedded::IconLeft() : *Embedded::IconRight());
    IconCell().SetOpacity(0.75);
    SetTakesSteps(true);
}

void GelButton::AddBorder(SpriteResource& border) {
    _border = Make<Engine::Node>("border", SceneObject());
    const Ref<Engine::Graphic> line = border.CreateNative();
    line->SetColor(LookAndFeel::Colors::GelBorder().Native());
    _border->Show(line);
    // The button got its size before the border existed, so the border has to be fitted once by
    // hand.
    OnBoundsChanged();
}

void GelButton::OnBoundsChanged() {
    Button::OnBoundsChanged();
    if (!_border)
        return;
    _border->SetPreferredWidth(Width());
    _border->SetPreferredHeight(Height());
}

}
