/*
 * Keeps references to both pictures of a dialog frame and copies its padding.
 */
#include "resources/DialogResource.h"

namespace Quenlow {

void DialogResource::Init(SpriteResource& background, SpriteResource& client, const Quenlow::Padding& padding) {
    _background = &background;
    _client = &client;
    Padding = padding;
}

}
