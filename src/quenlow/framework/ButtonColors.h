#pragma once

#include "framework/Color.h"

namespace Quenlow {

/// A colour for each look of a button.
struct ButtonColors {
    Color Up;
    Color Down;
    /// While the pointer is over the button.
    Color Highlight;
    /// While the button can't be used.
    Color Disabled;

    constexpr ButtonColors() = default;
    constexpr ButtonColors(Color up, Color down, Color highlight, Color disabled)
        : Up(up), Down(down), Highlight(highlight), Disabled(disabled) {}
    /// The same colour for all looks.
    constexpr explicit ButtonColors(Color color) : ButtonColors(color, color, color, color) {}

    /// Darker looks made from one colour, and a pale one for a button that can't be used.
    static ButtonColors Shades(Color color);
};

}
