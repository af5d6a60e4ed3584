#pragma once

#include "engine/Graphic.h"
#include "engine/Texture.h"
#include "geometry/Color.h"
#include "geometry/Rect.h"

#include <vector>

namespace Quenlow {

class Sprite;
class SpriteResource;
class View;

/// A surface for drawings that the program makes itself: charts, frames, dots. Places count from the top left corner.
/// What is drawn replaces what was there; nothing shines through. Everything outside the surface is cut off.
class Canvas : public Object {
public:
    static constexpr Quenlow::Size DefaultSize() { return {100, 100}; }

    void Init(Quenlow::Size size);
    void Init(double width, double height) { Init(Quenlow::Size(width, height)); }
    void Init(double width, double height, Color color);

    Quenlow::Size Size() const { return _size; }
    void SetSize(Quenlow::Size size) { _size = size; }
    double Width() const { return _size.Width; }
    double Height() const { return _size.Height; }
    const Ref<Engine::Texture>& Native() const { return _texture; }
    void SetNative(Engine::Texture& texture) { _texture = &texture; }
    /// A graphic that shows the canvas, also what is drawn on it later.
    Ref<Engine::Graphic> CreateNative() const;

    void Fill(Color color);
    void Clear();
    void Clear(Color color) { Fill(color); }
    /// Clears it in a new size.
    void Clear(Quenlow::Size size);
    void Clear(double width, double height) { Clear(Quenlow::Size(width, height)); }
    void Clear(double width, double height, Color color);

    void AddLine(double x1, double y1, double x2, double y2, Color color, double thickness);
    /// A frame of one pixel and what it holds, either of which may be transparent.
    void AddRectangle(const Rect& rect, Color stroke, Color fill);
    void AddEllipse(const Rect& rect, Color stroke, Color fill);
    void AddEllipse(const Rect& rect, Color stroke, double, Color fill) { AddEllipse(rect, stroke, fill); }
    /// A line of one pixel through the points. Border and fill are of no effect.
    void AddPolygon(const std::vector<Point>& points, Color stroke, double border, bool closed);
    void AddPolygon(const std::vector<Point>& points, Color stroke, double border, Color, bool closed) {
        AddPolygon(points, stroke, border, closed);
    }
    void AddPolygon(const std::vector<Point>& points, Color color, Color) { AddPolygon(points, color, 1, true); }
    /// A frame of one pixel around the whole canvas, whatever the thickness.
    void AddBorder(double thickness, Color color);

    // In pixels, with rows counted from the bottom.
    void NativeLine(int x0, int y0, int x1, int y1, Color color);
    /// Without the pixel at its right end.
    void NativeHorizontalLine(int left, int right, int y, Color color);
    void NativeEllipse(int left, int top, int right, int bottom, Color color);
    void NativeEllipseFill(int left, int top, int right, int bottom, Color fill);

    // Points with y upward.
    /// The place on a curve after the share `step` of its way.
    static QPointF CalcPoint(double step, QPointF last, QPointF point1, QPointF point2, QPointF point3);
    static bool VectorInBounds(QPointF point, const Rect& clip);
    static std::vector<QPointF> Offset(std::vector<QPointF> points, QPointF offset);

    /// A copy of a picture in the largest size that fits, with its proportions.
    static Ref<Engine::Texture> GetScaledToFit(const Engine::Texture& texture, double maxWidth, double maxHeight);
    /// A sprite of a picture, shrunk where it must be to fit. `resize` makes a picture of that size, which may be an
    /// enlarged one. A photo that isn't resized fills the whole area and is cropped. Null without a picture.
    static Ref<Sprite> GetScaledToFit(View& view, SpriteResource* source, double maxWidth, double maxHeight,
                                      bool resize);

private:
    /// The pixel of a place. What lies exactly on the far edge belongs to the last column or row, so that a frame
    /// around the whole canvas shows its four sides.
    QPoint PixelAt(Point place) const;
    /// The area between two corners that are given in pixels from the bottom.
    Rect AreaOf(int left, int top, int right, int bottom) const;

    Quenlow::Size _size;
    Ref<Engine::Texture> _texture;
};

}
