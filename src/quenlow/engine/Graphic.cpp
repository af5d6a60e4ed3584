#include "engine/Graphic.h"

#include "engine/Node.h"

#include <algorithm>
#include <cmath>

namespace Quenlow::Engine {

namespace {

/// A scale this close to 1 counts as 1.
constexpr double SameScale = 0.001;
/// Larger drawings than this help nobody; a picture in the middle of a wild zoom is stretched instead.
constexpr int MostPixels = 4096;

bool SameEffect(const Effect& a, const Effect& b) {
    return a.on == b.on && a.used == b.used && a.color == b.color && a.offset == b.offset;
}

QSize DevicePixels(const QTransform& toDevice, QSizeF size) {
    const double acrossScale = std::hypot(toDevice.m11(), toDevice.m12());
    const double downScale = std::hypot(toDevice.m21(), toDevice.m22());
    const auto pixels = [](double length) { return std::clamp(int(std::lround(length)), 1, MostPixels); };
    return {pixels(size.width() * acrossScale), pixels(size.height() * downScale)};
}

}

void Graphic::SetColor(const QColor& color) {
    if (color == _color)
        return;
    _color = color;
    MarkPaint();
}

void Graphic::SetShadow(const Effect& shadow) {
    if (SameEffect(shadow, _shadow))
        return;
    _shadow = shadow;
    MarkPaint();
}

void Graphic::SetOutline(const Effect& outline) {
    if (SameEffect(outline, _outline))
        return;
    _outline = outline;
    MarkPaint();
}

void Graphic::SetSkew(const QTransform& skew) {
    _skew = skew;
    MarkPaint();
}

void Graphic::MarkPaint() {
    if (Node* node = _node.Get())
        node->MarkPaint();
}

void Graphic::MarkLayout() {
    if (Node* node = _node.Get())
        node->MarkLayout();
}

void Graphic::Paint(const PaintContext& context, QSizeF size) {
    if (size.isEmpty() || _color.alpha() == 0)
        return;
    PaintContext skewed = context;
    const Node* node = _node.Get();
    if (!_skew.isIdentity() && node) {
        const QPointF pivot = node->Placed().rotatePivot;
        const QPointF about(size.width() * pivot.x(), size.height() * (1 - pivot.y()));
        skewed.toDevice = QTransform::fromTranslate(-about.x(), -about.y()) * _skew *
                          QTransform::fromTranslate(about.x(), about.y()) * context.toDevice;
    }
    if (_additive)
        context.painter.setCompositionMode(QPainter::CompositionMode_Plus);
    const auto drawCopy = [&](const Effect& effect, QPointF offset) {
        PaintContext moved = skewed;
        moved.toDevice = QTransform::fromTranslate(offset.x(), offset.y()) * skewed.toDevice;
        QColor color = effect.color;
        color.setAlphaF(color.alphaF() * _color.alphaF());
        Draw(moved, size, color);
    };
    if (_shadow.on)
        drawCopy(_shadow, _shadow.offset);
    if (_outline.on)
        for (const QPointF corner : {QPointF(1, 1), QPointF(1, -1), QPointF(-1, 1), QPointF(-1, -1)})
            drawCopy(_outline, {_outline.offset.x() * corner.x(), _outline.offset.y() * corner.y()});
    Draw(skewed, size, _color);
    context.painter.setCompositionMode(QPainter::CompositionMode_SourceOver);
}

void Renditions::Put(const PaintContext& context, QRectF area, const QColor& color,
                     const std::function<QImage(QSize pixels)>& render) {
    const QSize pixels = DevicePixels(context.toDevice, area.size());
    const QRgb key = color.rgba();
    auto entry = std::find_if(_entries.begin(), _entries.end(), [key](const Entry& e) { return e.color == key; });
    if (entry == _entries.end()) {
        if (_entries.size() >= 3)
            _entries.erase(_entries.begin());
        entry = _entries.insert(_entries.end(), {key, {}, {}});
    }
    const bool moving = entry->wanted != pixels;
    // What grows a lot is drawn anew on the way, or it would be a blur.
    const bool tooCoarse = pixels.width() > 2 * entry->picture.width() || pixels.height() > 2 * entry->picture.height();
    if (tooCoarse || (entry->picture.size() != pixels && !moving))
        entry->picture = render(pixels);
    else if (entry->picture.size() != pixels)
        *context.paintAgain = true;
    entry->wanted = pixels;
    if (entry->picture.isNull())
        return;

    QPainter& painter = context.painter;
    painter.setOpacity(context.alpha);
    const QTransform& transform = context.toDevice;
    const bool upright = std::abs(transform.m12()) < SameScale && std::abs(transform.m21()) < SameScale &&
                         transform.m11() > 0 && transform.m22() > 0;
    if (upright && entry->picture.size() == pixels) {
        painter.resetTransform();
        const QPointF at = transform.map(area.topLeft());
        painter.drawImage(QPoint(int(std::lround(at.x())), int(std::lround(at.y()))), entry->picture);
        return;
    }
    painter.setTransform(transform);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawImage(area, entry->picture);
}

}
