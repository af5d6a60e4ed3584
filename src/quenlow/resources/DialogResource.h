#pragma once

#include "geometry/Padding.h"
#include "resources/SpriteResource.h"

namespace Quenlow {

/// The frame of dialogs: a picture for all of it and one for the area that holds the controls.
class DialogResource : public Object {
public:
    void Init(SpriteResource& background, SpriteResource& client, const Quenlow::Padding& padding);

    const Ref<SpriteResource>& Background() const { return _background; }
    const Ref<SpriteResource>& Client() const { return _client; }

    /// From the edges of the frame to the area inside.
    Quenlow::Padding Padding;

private:
    Ref<SpriteResource> _background, _client;
};

}
