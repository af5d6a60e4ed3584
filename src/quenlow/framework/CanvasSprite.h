#pragma once

#include "framework/Canvas.h"
#include "framework/NativeSprite.h"
#include "geometry/Colors.h"

namespace Quenlow {

class FontDef;

/// Shows a canvas, with texts and pictures that belong to the drawing and go when it is cleared.
class CanvasSprite : public NativeSprite {
public:
    void Init(View& view, Quenlow::Canvas& canvas);
    void Init(View& view, double width, double height);
    void Init(View& view, double width, double height, Quenlow::Color color);
    void Init(View& view, Quenlow::Size size) { Init(view, size.Width, size.Height); }

    const Ref<Quenlow::Canvas>& Canvas() const { return _canvas; }
    /// Counts for what is drawn from now on; the picture on the screen stays that of the old one.
    void SetCanvas(Quenlow::Canvas& canvas) { _canvas = &canvas; }

    void Clear(std::optional<Quenlow::Color> color = {});
    void Clear(double width, double height, std::optional<Quenlow::Color> color = {});

    Ref<Text> AddString(const QString& text, FontDef* font, Quenlow::Color color, double x, double y);
    /// In the middle of an area.
    Ref<Text> AddString(const QString& text, FontDef* font, Quenlow::Color color, const Rect& bounds);

    Ref<Sprite> AddSprite(SpriteResource& image, double x, double y);
    /// Made to fit an area: with its proportions, and enlarged only with `canStretch`. With `cropIfNeeded` it fills the
    /// area, for which it gives up its proportions.
    Ref<Sprite> AddImage(SpriteResource& image, double x, double y, double width, double height, bool canStretch,
                         bool cropIfNeeded);
    Ref<Sprite> AddSprite(Engine::Texture& image, double x, double y, double width, double height, bool canStretch,
                          bool cropIfNeeded);

protected:
    ~CanvasSprite() override;

private:
    void PurgeOthers();

    Ref<Quenlow::Canvas> _canvas;
    /// The texts and pictures.
    std::vector<Ref<NativeSprite>> _others;
};

}
