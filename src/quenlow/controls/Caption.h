#pragma once

#include "core/TimeSpan.h"
#include "framework/FontDef.h"
#include "geometry/ButtonColors.h"
#include "geometry/Colors.h"
#include "geometry/Rect.h"
#include "resources/TextResource.h"

#include <optional>

namespace Quenlow {

enum class CaptionShadow { True, False };

/// Describes the label on a sprite.
class Caption : public Object {
public:
    /// Text and font are required.
    void Init(TextResource* text, FontDef* font, Quenlow::Color color = Quenlow::Color(0, 0, 0),
              CaptionShadow shadow = CaptionShadow::False);

    Quenlow::Color Color;
    Quenlow::Color Background = Colors::Transparent();
    Ref<TextResource> Text;
    Ref<FontDef> Font;
    /// Moves the label from its place in the middle; without a `Size` it is the label's top left corner.
    Point Offset;
    /// The box in whose middle the label stands; empty means the whole sprite.
    Quenlow::Size Size = Quenlow::Size::Empty();
    /// Above 0 the label breaks into lines at this width, or shrinks to it.
    double MaxWidth = 0;
    bool ScaleToFit = false;
    bool HasShadow = false;

    Rect Bounds() const { return {Offset, Size}; }
    void SetBounds(const Rect& bounds);
};

/// The label of a button, with a colour for each of its looks.
class ButtonCaption : public Caption {
public:
    /// White with a shadow.
    void Init(TextResource* text, FontDef* font);
    void Init(TextResource* text, FontDef* font, Quenlow::Color color, CaptionShadow shadow);
    void Init(TextResource* text, FontDef* font, const ButtonColors& colors, CaptionShadow shadow);
    /// A plain caption as one that follows the looks; without its background.
    static Ref<ButtonCaption> FromCaption(Caption* caption);

    ButtonColors Colors;
    const std::optional<ButtonColors>& BackgroundColors() const { return _backgrounds; }
    void SetBackgroundColors(std::optional<ButtonColors> colors);

private:
    std::optional<ButtonColors> _backgrounds;
};

/// How large a button is in each look, and how fast it gets there.
struct ButtonScaleState {
    double Normal = 1, Down = 1, Rollover = 1;
    TimeSpan NormalDuration = std::chrono::milliseconds(100);
    TimeSpan DownDuration = std::chrono::milliseconds(100);
    TimeSpan RolloverDuration = std::chrono::milliseconds(250);
};

}
