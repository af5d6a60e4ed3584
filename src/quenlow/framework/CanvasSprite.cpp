/*
 * Shows a canvas as a sprite and lays texts and pictures over it, which are sprites of their own.
 * Each is tied to this one with MoveWith and kept in a list; both forms of Clear wipe the canvas
 * and purge what is in that list. The adding methods give null when there is no owner view. Init
 * has to come first, as it sets the canvas that Clear paints on.
 */
#include "framework/CanvasSprite.h"

#include "framework/FontDef.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "geometry/RectUtils.h"
#include "resources/SpriteResource.h"
#include "resources/TextResource.h"

#include <algorithm>
#include <cmath>

namespace Quenlow {

CanvasSprite::~CanvasSprite() = default;

void CanvasSprite::Init(View& view, Quenlow::Canvas& canvas) {
    NativeSprite::Init(view, *canvas.CreateNative());
    _canvas = &canvas;
    SetSize(canvas.Size());
}

void CanvasSprite::Init(View& view, double width, double height) {
    Init(view, *Make<Quenlow::Canvas>(width, height));
}

void CanvasSprite::Init(View& view, double width, double height, Quenlow::Color color) {
    Init(view, *Make<Quenlow::Canvas>(width, height, color));
}

void CanvasSprite::Clear(std::optional<Quenlow::Color> color) {
    _canvas->Fill(color.value_or(Colors::Transparent()));
    PurgeOthers();
}

void CanvasSprite::Clear(double width, double height, std::optional<Quenlow::Color> color) {
    _canvas->Clear(width, height, color.value_or(Colors::Transparent()));
    // Clearing the canvas in a new size doesn't reach this sprite, so its own size is set as well.
    SetSize({width, height});
    PurgeOthers();
}

void CanvasSprite::PurgeOthers() {
    // The list is emptied before the first Purge, so the loop runs over a list of its own,
    // whatever a Purge sets off.
    for (const Ref<NativeSprite>& other : std::exchange(_others, {}))
        other->Purge();
}

Ref<Text> CanvasSprite::AddString(const QString& text, FontDef* font, Quenlow::Color color, double x, double y) {
    const Ref<View> view = Owner();
    if (!view)
        return nullptr;
    const Ref<Text> label = Make<Text>(*view, Make<TextResource>(text), font, color);
    _others.push_back(label);
    label->MoveWith(this, x, y, 1);
    return label;
}

Ref<Text> CanvasSprite::AddString(const QString& text, FontDef* font, Quenlow::Color color, const Rect& bounds) {
    // The label must exist before its size is known, so it starts at 0, 0 and is centred
    // afterwards.
    const Ref<Text> label = AddString(text, font, color, 0, 0);
    if (label)
        label->SetLocation(RectUtils::Centered(label->Size(), bounds).Location());
    return label;
}

Ref<Sprite> CanvasSprite::AddSprite(SpriteResource& image, double x, double y) {
    const Ref<View> view = Owner();
    if (!view)
        return nullptr;
    const Ref<Sprite> picture = Make<Sprite>(*view, image);
    _others.push_back(picture);
    picture->MoveWith(this, x, y, 0);
    return picture;
}

Ref<Sprite> CanvasSprite::AddImage(SpriteResource& image, double x, double y, double width, double height,
                                   bool canStretch, bool cropIfNeeded) {
    const Ref<Sprite> picture = AddSprite(image, x, y);
    if (!picture || picture->Width() <= 0 || picture->Height() <= 0)
        return picture;
    const double scaleX = width / picture->Width(), scaleY = height / picture->Height();
    double scale = cropIfNeeded ? std::max(scaleX, scaleY) : std::min(scaleX, scaleY);
    if (!canStretch)
        scale = std::min(scale, 1.0);
    // Rounding lets a picture that is less than half a pixel too large still count as fitting.
    // Otherwise each direction gets its own scale: 200 x 100 for an area of 100 x 100 has the
    // scale 1 with `cropIfNeeded`, is too wide, and is squeezed to 0.5 by 1.
    const bool fits =
        width >= std::floor(scale * picture->Width() + 0.5) && height >= std::floor(scale * picture->Height() + 0.5);
    picture->SetScaleX(fits ? scale : scaleX);
    picture->SetScaleY(fits ? scale : scaleY);
    return picture;
}

Ref<Sprite> CanvasSprite::AddSprite(Engine::Texture& image, double x, double y, double width, double height,
                                    bool canStretch, bool cropIfNeeded) {
    const Ref<SpriteResource> resource = Make<SpriteResource>(image, image.Name() + ":AddSprite");
    return AddImage(*resource, x, y, width, height, canStretch, cropIfNeeded);
}

}
