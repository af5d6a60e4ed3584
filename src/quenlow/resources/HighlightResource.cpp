#include "resources/HighlightResource.h"

#include "engine/Image.h"
#include "framework/Sprite.h"
#include "framework/View.h"

namespace Quenlow {

void HighlightResource::Init(ResourceFile* file, const QString& folder, const QString& name, int borderInset) {
    SpriteResource::Init(file, folder, name);
    _borderInset = borderInset;
}

Ref<Sprite> HighlightResource::CreateHighlight(NativeSprite& owner, Color color, const std::optional<Rect>& rect) {
    const Rect area = rect && !rect->IsEmpty() ? *rect : Rect(owner.Size());
    const Ref<Sprite> frame = Make<Sprite>(*owner.Owner(), *this);
    frame->SetBackColor(color);
    frame->SetIgnoreMouse(true);
    // A frame with borders fits any item; the others are drawn for one size.
    const Ref<Engine::Image> image = frame->Native().As<Engine::Image>();
    if (image->Source() && image->Source()->IsSliced())
        frame->SetSize({area.Width + 2 * _borderInset, area.Height + 2 * _borderInset});
    frame->MoveWith(&owner, area.X + (area.Width - frame->Width()) / 2, area.Y + (area.Height - frame->Height()) / 2,
                    Sprite::TopMost);
    return frame;
}

}
