#pragma once

#include "resources/HighlightResource.h"

namespace Quenlow {

/// The pictures from which the program's own buttons are put together.
class GelButtonResource : public Object {
public:
    void Init(SpriteResource& fill, SpriteResource& border, HighlightResource& highlight);
    void Init(SpriteResource& fill, HighlightResource& highlight);

    const Ref<SpriteResource>& Fill() const { return _fill; }
    /// Null for none.
    const Ref<SpriteResource>& Border() const { return _border; }
    const Ref<HighlightResource>& Highlight() const { return _highlight; }

private:
    Ref<SpriteResource> _fill, _border;
    Ref<HighlightResource> _highlight;
};

}
