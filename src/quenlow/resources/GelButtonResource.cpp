/*
 * Stores the pictures of a button; the longer `Init` calls the shorter and adds the border.
 */
#include "resources/GelButtonResource.h"

namespace Quenlow {

void GelButtonResource::Init(SpriteResource& fill, SpriteResource& border, HighlightResource& highlight) {
    Init(fill, highlight);
    _border = &border;
}

void GelButtonResource::Init(SpriteResource& fill, HighlightResource& highlight) {
    _fill = &fill;
    _highlight = &highlight;
}

}
