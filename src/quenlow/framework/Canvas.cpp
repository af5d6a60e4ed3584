/*
 * Draws lines, rectangles and ellipses into the pixels of a texture, which Init creates. Places on
 * the canvas may have fractions and count down from the top; lines and rectangles turn them into
 * whole pixels. The Native methods take rows counted up from the bottom and turn them round. All
 * drawing ends in Draw, which replaces pixels instead of blending and then marks the current scene
 * for painting. Drawing with a transparent colour thus erases, and so a shape's transparent fill
 * is left out.
 */
#include "framework/Canvas.h"

#include "engine/Image.h"
#include "engine/Scene.h"
#include "framework/Sprite.h"
#include "geometry/Colors.h"
#include "geometry/NumberUtils.h"
#include "geometry/SvgPath.h"
#include "resources/SpriteResource.h"

#include <algorithm>
#include <cmath>

namespace Quenlow {

namespace {

/// Farther away than any canvas reaches, and near enough to count with.
constexpr double FarAway = 100'000;

// Limits the length before it becomes an int, which a huge value would overflow.
int Whole(double length) {
    return NumberUtils::Truncate(std::clamp(length, -FarAway, FarAway));
}

/// Paints with a painter that replaces what was there.
template <class Paint>
void Draw(Engine::Texture& texture, Paint paint) {
    {
        // The painter lives in a block of its own, so that it has finished with the pixels before
        // the scene is told.
        QPainter painter(&texture.EditPixels());
        painter.setCompositionMode(QPainter::CompositionMode_Source);
        paint(painter);
    }
    if (const Ref<Engine::Scene> scene = Engine::Scene::Current())
        scene->MarkPaint();
}

/// A line of one pixel, both ends included.
void DrawLine(QPainter& painter, QPoint from, QPoint to, const QColor& color) {
    const QPoint way = to - from;
    const int steps = std::max({std::abs(way.x()), std::abs(way.y()), 1});
    const auto part = [steps](int length, int step) {
        // Rounds length * step / steps to the nearest whole number, halves towards zero. A way of
        // (4, 2) takes 4 steps, with y at 0, 0, 1, 1, 2. It needs 64 bits, since 2 * 100,000 *
        // 100,000 is too much for an int.
        const std::int64_t whole = (2 * std::int64_t(std::abs(length)) * step + steps - 1) / (2 * steps);
        return int(length < 0 ? -whole : whole);
    };
    for (int step = 0; step <= steps; ++step)
        painter.fillRect(QRect(from + QPoint(part(way.x(), step), part(way.y(), step)), QSize(1, 1)), color);
}

/// The middle of a photo in the shape of the area that it fills.
Ref<Sprite> CropToFill(View& view, Engine::Texture& photo, double maxWidth, double maxHeight) {
    // The larger ratio makes the photo cover the area in both directions. A photo of 400 x 200 for
    // an area of 100 x 100 gets the scale 0.5, so 200 x 200 pixels from column 100 on are cut out
    // and shown at 100 x 100.
    const double scale = std::max(maxWidth / std::max(1, photo.Width()), maxHeight / std::max(1, photo.Height()));
    const int width = std::clamp(Whole(maxWidth / scale), 1, photo.Width());
    const int height = std::clamp(Whole(maxHeight / scale), 1, photo.Height());
    const QRectF part((photo.Width() - width) / 2, (photo.Height() - height) / 2, width, height);
    const Ref<Engine::Image> image = Make<Engine::Image>();
    image->SetSource(Make<Engine::Picture>(photo, photo.Name(), part, QMarginsF()));
    const Ref<Sprite> sprite = Make<Sprite>(view, *image);
    sprite->SetSize({scale * width, scale * height});
    return sprite;
}

}

void Canvas::Init(Quenlow::Size size) {
    // Clear resizes a texture that is there already, so a small one is made first.
    _texture = Make<Engine::Texture>(1, 1);
    Clear(size.IsEmpty() ? DefaultSize() : size);
}

void Canvas::Init(double width, double height, Color color) {
    Init(width, height);
    Fill(color);
}

Ref<Engine::Graphic> Canvas::CreateNative() const {
    const Ref<Engine::Image> image = Make<Engine::Image>();
    image->SetSource(Make<Engine::Picture>(*_texture, "canvas"));
    return image;
}

void Canvas::Fill(Color color) {
    Draw(*_texture, [&](QPainter& painter) { painter.fillRect(painter.viewport(), color.Native()); });
}

void Canvas::Clear() {
    Fill(Colors::Transparent());
}

void Canvas::Clear(Quenlow::Size size) {
    _size = size;
    _texture->Resize(Whole(size.Width), Whole(size.Height));
    Clear();
}

void Canvas::Clear(double width, double height, Color color) {
    Clear(width, height);
    Fill(color);
}

QPoint Canvas::PixelAt(Point place) const {
    // Rows are measured from the lower edge. On a canvas of 100 x 100, y = 10 gives 99 - 90 = row
    // 9. The top edge y = 0 would give row -1 and the right edge x = 100 column 100, so these are
    // pulled in by one; places farther out are cut off by the painter.
    const int column = Whole(place.X), row = _texture->Height() - 1 - Whole(Height() - place.Y);
    return {column == _texture->Width() ? column - 1 : column, row == -1 ? 0 : row};
}

void Canvas::AddLine(double x1, double y1, double x2, double y2, Color color, double thickness) {
    // A thick line is several thin ones side by side, shifted in y when it is rather flat and in x
    // when it is steep or exactly diagonal. Thickness 3 around y = 10 starts at 8.5, cut to 8, and
    // takes 8, 9 and 10. Below 1, no line is left to draw.
    const int lines = Whole(thickness);
    const double half = lines == 1 ? 0 : thickness / 2;
    const bool across = std::abs(x2 - x1) > std::abs(y2 - y1);
    Draw(*_texture, [&](QPainter& painter) {
        for (int line = 0; line < lines; ++line) {
            const auto beside = [&](double middle) { return lines == 1 ? middle : Whole(middle - half) + line; };
            if (across)
                DrawLine(painter, PixelAt({x1, beside(y1)}), PixelAt({x2, beside(y2)}), color.Native());
            else
                DrawLine(painter, PixelAt({beside(x1), y1}), PixelAt({beside(x2), y2}), color.Native());
        }
    });
}

void Canvas::AddRectangle(const Rect& rect, Color stroke, Color fill) {
    // Painting a transparent inside would erase it, so a mere frame is drawn as lines. These
    // include both ends: a width of 10 spans 11 columns inside the canvas, where a filled
    // rectangle takes 10.
    if (fill.A == 0)
        return AddPolygon({rect.TopLeft(), rect.TopRight(), rect.BottomRight(), rect.BottomLeft()}, stroke, 1, true);
    const QSize size(Whole(rect.Width), Whole(rect.Height));
    if (size.isEmpty())
        return;
    const QRect area(QPoint(Whole(rect.X), _texture->Height() - Whole(Height() - rect.Bottom()) - size.height()), size);
    Draw(*_texture, [&](QPainter& painter) {
        painter.fillRect(area, (stroke.A ? stroke : fill).Native());
        if (stroke.A)
            painter.fillRect(area.adjusted(1, 1, -1, -1), fill.Native());
    });
}

void Canvas::AddEllipse(const Rect& rect, Color stroke, Color fill) {
    const QRectF area = rect.Native();
    Draw(*_texture, [&](QPainter& painter) {
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(Qt::NoPen);
        painter.setBrush(fill.Native());
        if (fill.A)
            painter.drawEllipse(area);
        painter.setPen(stroke.Native());
        painter.setBrush(Qt::NoBrush);
        // Moved in by half a pixel on each side, the pen of one pixel stays inside the area.
        if (stroke.A)
            painter.drawEllipse(area.adjusted(0.5, 0.5, -0.5, -0.5));
    });
}

void Canvas::AddPolygon(const std::vector<Point>& points, Color stroke, double, bool closed) {
    if (points.empty())
        return;
    Draw(*_texture, [&](QPainter& painter) {
        for (size_t i = 1; i < points.size(); ++i)
            DrawLine(painter, PixelAt(points[i - 1]), PixelAt(points[i]), stroke.Native());
        // A single point closes to itself and so shows as one pixel; without `closed` it shows
        // nothing.
        if (closed)
            DrawLine(painter, PixelAt(points.back()), PixelAt(points.front()), stroke.Native());
    });
}

void Canvas::AddBorder(double, Color color) {
    AddRectangle(Rect(_size), color, Colors::Transparent());
}

void Canvas::NativeLine(int x0, int y0, int x1, int y1, Color color) {
    const int bottom = _texture->Height() - 1;
    Draw(*_texture, [&](QPainter& painter) {
        DrawLine(painter, {x0, bottom - y0}, {x1, bottom - y1}, color.Native());
    });
}

void Canvas::NativeHorizontalLine(int left, int right, int y, Color color) {
    if (left < right)
        NativeLine(left, y, right - 1, y, color);
}

Rect Canvas::AreaOf(int left, int top, int right, int bottom) const {
    // The corners may come in any order. With 100 rows, top 30 and bottom 10 give Y = 70 and a
    // height of 20.
    const double height = _texture->Height();
    return {double(std::min(left, right)), height - std::max(top, bottom), double(std::abs(right - left)),
            double(std::abs(bottom - top))};
}

void Canvas::NativeEllipse(int left, int top, int right, int bottom, Color color) {
    AddEllipse(AreaOf(left, top, right, bottom), color, Colors::Transparent());
}

void Canvas::NativeEllipseFill(int left, int top, int right, int bottom, Color fill) {
    AddEllipse(AreaOf(left, top, right, bottom), Colors::Transparent(), fill);
}

QPointF Canvas::CalcPoint(double step, QPointF last, QPointF point1, QPointF point2, QPointF point3) {
    return BezierSegment(point1, point2, point3).CalcPoint(last, step).Native();
}

bool Canvas::VectorInBounds(QPointF point, const Rect& clip) {
    // The clip counts y downward, so (5, -3) is tested as (5, 3).
    return clip.Contains(Point(point.x(), -point.y()));
}

std::vector<QPointF> Canvas::Offset(std::vector<QPointF> points, QPointF offset) {
    for (QPointF& point : points)
        point += offset;
    return points;
}

Ref<Engine::Texture> Canvas::GetScaledToFit(const Engine::Texture& texture, double maxWidth, double maxHeight) {
    const double width = std::max(1, texture.Width()), height = std::max(1, texture.Height());
    const double scale = std::min(maxWidth / width, maxHeight / height);
    const QSize size(std::max(1, Whole(scale * width)), std::max(1, Whole(scale * height)));
    return Make<Engine::Texture>(texture.Pixels().scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
}

Ref<Sprite> Canvas::GetScaledToFit(View& view, SpriteResource* source, double maxWidth, double maxHeight, bool resize) {
    const Ref<Engine::Texture> texture = source ? source->BitmapSource() : nullptr;
    if (!texture)
        return nullptr;
    if (source->Type() == SpriteType::Raw && !resize)
        return CropToFill(view, *texture, maxWidth, maxHeight);
    const Ref<Sprite> sprite = Make<Sprite>(view, *source);
    const double width = sprite->Width(), height = sprite->Height();
    // A picture of 50 x 40 for 100 x 100 has the scale 2. With `resize` it becomes 100 x 80, in
    // whole pixels and at least 1; otherwise the scale stops at 1 and it stays 50 x 40.
    const double scale = std::min(maxWidth / std::max(1.0, width), maxHeight / std::max(1.0, height));
    if (resize)
        sprite->SetSize({std::max(1.0, std::floor(scale * width)), std::max(1.0, std::floor(scale * height))});
    else
        sprite->SetSize({std::min(1.0, scale) * width, std::min(1.0, scale) * height});
    return sprite;
}

}
