#include "resources/HighlightResource.h"

#include "engine/Image.h"
#include "framework/Sprite.h"
#include "framework/View.h"
#include "host/Window.h"

namespace Quenlow {

namespace {

/// As much of a frame's area as has its line on the screen, in the sprite's coordinates.
Rect SeenOf(Rect area, const NativeSprite& sprite, double glow) {
    const Rect place = sprite.ActualBounds();
    const Ref<Window> window = sprite.Window();
    // Where the sprite itself isn't seen yet, it is about to move.
    if (!window || place.IsEmpty() || !window->VisibleBounds().Contains(place))
        return area;
    const Point scale(place.Width / sprite.Width(), place.Height / sprite.Height());
    const Rect screen = window->VisibleBounds().OffsetRect(-place.X, -place.Y).InflateRect(glow);
    area.Intersect({screen.X / scale.X, screen.Y / scale.Y, screen.Width / scale.X, screen.Height / scale.Y});
    return area;
}

}

void HighlightResource::Init(ResourceFile* file, const QString& folder, const QString& name, int borderInset) {
    SpriteResource::Init(file, folder, name);
    _borderInset = borderInset;
}

Ref<Sprite> HighlightResource::CreateHighlight(NativeSprite& owner, Color color, const std::optional<Rect>& rect) {
    /// How much of what lies outside the item is the glow around the line.
    constexpr double GlowShare = 0.4;
    Rect area = rect && !rect->IsEmpty() ? *rect : Rect(owner.Size());
    const Ref<Sprite> frame = Make<Sprite>(*owner.Owner(), *this);
    frame->SetBackColor(color);
    frame->SetIgnoreMouse(true);
    // A frame with borders fits any item; the others are drawn for one size.
    const Ref<Engine::Image> image = frame->Native().As<Engine::Image>();
    if (image->Source() && image->Source()->IsSliced()) {
        area = SeenOf(area.InflateRect(_borderInset), owner, GlowShare * _borderInset);
        frame->SetSize(area.Size());
    }
    frame->MoveWith(&owner, area.X + (area.Width - frame->Width()) / 2, area.Y + (area.Height - frame->Height()) / 2,
                    Sprite::TopMost);
    return frame;
}

}
