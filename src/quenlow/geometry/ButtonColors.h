#pragma once

#include "geometry/Color.h"

#include <stdexcept>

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
    /// The same colour for all looks; one that can't be seen is an error.
    constexpr explicit ButtonColors(Color color) : ButtonColors(color, color, color, color) {
        if (color.A == 0)
            throw std::invalid_argument("ButtonColors: transparent");
    }

    /// Darker looks made from one colour, and a pale one for a button that can't be used.
    static ButtonColors Shades(Color color);
};

}
