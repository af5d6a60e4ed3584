#pragma once

#include "geometry/Color.h"
#include "resources/SpriteResource.h"

namespace Quenlow {

class NativeSprite;
class Sprite;

/// The picture of a frame that switch scanning draws around an item, in the colour that the student sees best.
class HighlightResource : public SpriteResource {
public:
    void Init(ResourceFile* file, const QString& folder, const QString& name, int borderInset);
    /// A frame that was drawn for one item.
    void Init(Engine::Texture& drawing) { SpriteResource::Init(drawing, drawing.Name()); }

    /// How far the frame reaches beyond the item on each side.
    int BorderInset() const { return _borderInset; }

    /// Frames a part of the sprite, or all of it. Whoever asks keeps the frame, and purges it in the end.
    Ref<Sprite> CreateHighlight(NativeSprite& owner, Color color, const std::optional<Rect>& rect = {});

private:
    int _borderInset = 0;
};

}
