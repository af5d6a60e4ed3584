/*
 * Keeps fixed colours under a name, each made by a constexpr function. Three numbers are the red,
 * green and blue of an opaque colour; with four the alpha comes first. Colours compare byte by
 * byte, so only white with alpha 0 equals Transparent(): a default Color, which is all zeros,
 * doesn't.
 */
#pragma once

#include "geometry/Color.h"

namespace Quenlow {

/// The program's palette.
class Colors {
public:
    /// Stands for "no colour".
    static constexpr Color Transparent() { return {0, 255, 255, 255}; }
    // Black at about half opacity, 128 of 255.
    static constexpr Color Shadow() { return {128, 0, 0, 0}; }

    static constexpr Color White() { return {255, 255, 255}; }
    static constexpr Color Cream() { return {246, 243, 241}; }
    static constexpr Color LightGray() { return {208, 208, 208}; }
    static constexpr Color Gray() { return {128, 128, 128}; }
    static constexpr Color DarkGray() { return {64, 64, 64}; }
    static constexpr Color Black() { return {0, 0, 0}; }
    static constexpr Color JetBlack() { return {32, 32, 32}; }

    static constexpr Color Blue() { return {0, 0, 255}; }
    // Not what Color::Parse gives for "dark-blue", which is 0, 0, 139.
    static constexpr Color DarkBlue() { return {76, 96, 132}; }
    static constexpr Color SkyBlue() { return {63, 169, 245}; }
    static constexpr Color LightBlue() { return {173, 216, 230}; }
    // The same bytes that Color::Parse gives for "aqua".
    static constexpr Color Cyan() { return {0, 255, 255}; }
    static constexpr Color Brown() { return {165, 42, 42}; }
    static constexpr Color Green() { return {0, 128, 0}; }
    static constexpr Color LightGreen() { return {144, 238, 144}; }
    static constexpr Color Magenta() { return {255, 0, 255}; }
    static constexpr Color Orange() { return {255, 165, 0}; }
    static constexpr Color Purple() { return {128, 0, 128}; }
    static constexpr Color Red() { return {255, 0, 0}; }
    static constexpr Color Yellow() { return {255, 255, 0}; }
    static constexpr Color HighlightYellow() { return {250, 250, 74}; }
    static constexpr Color Gold() { return {255, 215, 0}; }
    static constexpr Color LightYellow() { return {255, 255, 224}; }
};

}
