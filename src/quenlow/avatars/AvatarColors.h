/*
 * Holds fixed lists of colours for skin, eyes, hair and shirts, each with the one a figure starts
 * from. A list is built on the first call of its method and then shared, so callers get a
 * reference that stays good and needs no copy.
 */
#pragma once

#include "geometry/Color.h"

#include <vector>

namespace Quenlow {

/// The colours in which avatars come.
class AvatarColors {
public:
    struct Palette {
        // Kept as a colour and not as an index, so it must be written out twice: a change here
        // without the same change in Colors would leave the default missing from the offers.
        Color Default;
        /// In the order in which they are offered; the default is one of them.
        std::vector<Color> Colors;
    };

    static const Palette& Skin() {
        // The default is the fourth of the six.
        static const Palette colors{
            {194, 126, 85},
            {{255, 204, 153}, {239, 199, 175}, {217, 172, 134}, {194, 126, 85}, {145, 92, 48}, {102, 51, 0}}};
        return colors;
    }
    static const Palette& Eye() {
        static const Palette colors{{95, 44, 0}, {{36, 155, 69}, {51, 102, 255}, {134, 153, 179}, {95, 44, 0}}};
        return colors;
    }
    static const Palette& Hair() {
        // The default is the seventh of the eight.
        static const Palette colors{{51, 0, 0},
                                    {{235, 235, 235},
                                     {255, 247, 187},
                                     {255, 222, 82},
                                     {229, 101, 14},
                                     {165, 104, 58},
                                     {102, 0, 0},
                                     {51, 0, 0},
                                     {20, 20, 20}}};
        return colors;
    }
    static const Palette& Shirt() {
        static const Palette colors{{0, 0, 255},
                                    {{0, 0, 255},
                                     {255, 51, 153},
                                     {255, 0, 51},
                                     {128, 0, 204},
                                     {153, 153, 153},
                                     {0, 227, 58},
                                     {0, 187, 247},
                                     {255, 240, 31},
                                     {255, 130, 0},
                                     {165, 42, 42}}};
        return colors;
    }
};

}
