#pragma once

#include "framework/Canvas.h"
#include "framework/Colors.h"
#include "framework/NativeSprite.h"

namespace Quenlow {

class FontDef;

/// Shows a canvas, with texts that belong to the drawing and go when it is cleared.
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

protected:
    ~CanvasSprite() override;

private:
    void PurgeTexts();

    Ref<Quenlow::Canvas> _canvas;
    std::vector<Ref<Text>> _texts;
};

}
