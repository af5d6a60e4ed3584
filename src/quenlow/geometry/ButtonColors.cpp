/*
 * Darkens each channel by a factor and cuts off the fraction, so 100 becomes 75 for Down.
 */
#include "geometry/ButtonColors.h"

namespace Quenlow {

ButtonColors ButtonColors::Shades(Color color) {
    const auto shade = [color](double part) {
        return Color(int(color.R * part), int(color.G * part), int(color.B * part));
    };
    return {shade(0.95), shade(0.75), color, Color::AccentColor(color)};
}

}
