/*
 * Paints a graphic with its effects and keeps ready-made pictures for quick copying. `Paint` works
 * out the transform, then calls the subclass's `Draw` for the shadow, for four copies that make
 * the outline, and last for the graphic itself, so that it lies on top. Changes reach the node
 * through a weak reference; without a node they are just stored. `Renditions::Put` stands apart
 * from this: it gets pictures from its caller's `render`, keeps them by colour, and copies or
 * stretches them onto the device.
 */
#include "engine/Graphic.h"

#include "engine/Node.h"

#include <algorithm>
#include <cmath>

namespace Quenlow::Engine {

namespace {

/// A scale this close to 1 counts as 1.
constexpr double SameScale = 0.001;
/// Larger drawings than this help nobody; a picture in the middle of a wild zoom is stretched instead. What lies behind
/// a page has room in it on a 4K screen.
constexpr double MostPixels = 4096 * 4096;

// `used` counts although it changes nothing visible, as the setters would otherwise drop an effect
// that differs only in it.
bool SameEffect(const Effect& a, const Effect& b) {
    return a.on == b.on && a.used == b.used && a.color == b.color && a.offset == b.offset;
}

/// Pixels of the device for each unit, across and down.
QSizeF ScaleOf(const QTransform& toDevice) {
    // These are the lengths of the transformed unit vectors, so turning doesn't matter: at scale 2
    // and a quarter turn, m11 is 0 and m12 is 2, which still gives 2.
    return {std::hypot(toDevice.m11(), toDevice.m12()), std::hypot(toDevice.m21(), toDevice.m22())};
}

/// The way from a drawing to its outline. A line of less than a pixel would be missing wherever both are rounded to the
/// same place.
QPointF OutlineWay(QPointF offset, QSizeF scale) {
    // An offset of 1 at scale 0.3 gives 1 pixel, and -2 at scale 1.5 gives 3; 0 stays 0. The sign
    // can go because the outline is drawn towards all four corners.
    const auto pixels = [](double length) { return length == 0 ? 0.0 : std::max(1.0, std::round(std::abs(length))); };
    return {pixels(offset.x() * scale.width()), pixels(offset.y() * scale.height())};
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
        // The pivot is a share of the size with y turned over: in 100 by 40, the pivot (0, 0) lies
        // at (0, 40).
        const QPointF about(size.width() * pivot.x(), size.height() * (1 - pivot.y()));
        // Qt applies the left factor first: the pivot moves to the origin, the skew acts there,
        // the pivot moves back, and then the node's own transform follows.
        skewed.toDevice = QTransform::fromTranslate(-about.x(), -about.y()) * _skew *
                          QTransform::fromTranslate(about.x(), about.y()) * context.toDevice;
    }
    if (_additive)
        context.painter.setCompositionMode(QPainter::CompositionMode_Plus);
    const auto drawCopy = [&](const Effect& effect, const QTransform& toDevice) {
        PaintContext moved = skewed;
        moved.toDevice = toDevice;
        QColor color = effect.color;
        // Effects fade along with the graphic: a shadow of alpha 0.5 behind a graphic of alpha 0.5
        // is drawn at 0.25.
        color.setAlphaF(color.alphaF() * _color.alphaF());
        Draw(moved, size, color);
    };
    // The offset comes before the transform, so it is in the node's units and turns and grows with
    // it. The outline's comes after it, in whole device pixels.
    if (_shadow.on)
        drawCopy(_shadow, QTransform::fromTranslate(_shadow.offset.x(), _shadow.offset.y()) * skewed.toDevice);
    if (_outline.on) {
        const QPointF way = OutlineWay(_outline.offset, ScaleOf(skewed.toDevice));
        for (const QPointF corner : {QPointF(1, 1), QPointF(1, -1), QPointF(-1, 1), QPointF(-1, -1)})
            drawCopy(_outline, skewed.toDevice * QTransform::fromTranslate(way.x() * corner.x(), way.y() * corner.y()));
    }
    Draw(skewed, size, _color);
    // The painter is shared with whatever is painted next, which must not inherit the adding mode.
    context.painter.setCompositionMode(QPainter::CompositionMode_SourceOver);
}

void Renditions::Put(const PaintContext& context, QRectF area, const QColor& color,
                     const std::function<QImage(QSize pixels)>& render) {
    const QSizeF scale = ScaleOf(context.toDevice);
    const QSizeF whole(area.width() * scale.width(), area.height() * scale.height());
    // The root spreads the cut over both sides: 8192 by 8192 has four times the pixels allowed, so
    // each side is halved to 4096.
    const double shrink = std::min(1.0, std::sqrt(MostPixels / (whole.width() * whole.height())));
    const QSize pixels = (whole * shrink).toSize().expandedTo({1, 1});
    const QRgb key = color.rgba();
    auto entry = std::find_if(_entries.begin(), _entries.end(), [key](const Entry& e) { return e.color == key; });
    if (entry == _entries.end()) {
        // Three colours are as many as one `Paint` uses. The entry added first goes, however
        // recently it was used.
        if (_entries.size() >= 3)
            _entries.erase(_entries.begin());
        entry = _entries.insert(_entries.end(), {key, {}, {}});
    }
    const bool moving = entry->wanted != pixels;
    // What grows a lot is drawn anew on the way, or it would be a blur.
    const bool tooCoarse = pixels.width() > 2 * entry->picture.width() || pixels.height() > 2 * entry->picture.height();
    // A picture 100 wide that is wanted at 120 is stretched at first and asks for another
    // painting; if that wants 120 again, it is rendered. Wanted at 201, it is rendered at once, as
    // is a new entry, whose picture is empty.
    if (tooCoarse || (entry->picture.size() != pixels && !moving))
        entry->picture = render(pixels);
    else if (entry->picture.size() != pixels)
        *context.paintAgain = true;
    // Stored only after the comparison above, which needs the size from the call before.
    entry->wanted = pixels;
    if (entry->picture.isNull())
        return;

    QPainter& painter = context.painter;
    painter.setOpacity(context.alpha);
    const QTransform& transform = context.toDevice;
    const bool upright = std::abs(transform.m12()) < SameScale && std::abs(transform.m21()) < SameScale &&
                         transform.m11() > 0 && transform.m22() > 0;
    // Plain copying needs one picture pixel for each device pixel. The corner is rounded to a
    // whole pixel, as a fraction would blur the picture.
    if (upright && shrink == 1 && entry->picture.size() == pixels) {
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
