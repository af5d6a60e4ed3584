/*
 * Draws a picture, or a plain area while there is none, from finished pixels that several images
 * can share. Draw hands its area to the image's own renditions, and their callback asks
 * RenderedLook for pixels of a given size. RenderedLook looks in one cache for the whole program
 * and, on a miss, renders the picture whole or in nine parts and tints the result. A new picture,
 * slicing or revision makes the image forget its renditions; the shared cache needs no clearing
 * for that, because its key holds all three.
 */
#include "engine/Image.h"

#include <QCache>

#include <algorithm>
#include <cmath>

namespace Quenlow::Engine {

namespace {

/// Renditions are shared by all images that show the same picture alike.
constexpr int CachedKilobytes = 48 * 1024;

// The key of the shared cache. `corners` is the scale in thousandths for a sliced rendition and an
// invalid size for any other, so the two kinds never compare equal.
struct Look {
    const Picture* picture;
    int revision;
    QSize pixels, corners;
    QRgb color;

    bool operator==(const Look&) const = default;
};

size_t qHash(const Look& look, size_t seed) {
    // The height of the corners is left out of the hash. Looks that differ just there share a hash
    // and are told apart by the comparison.
    return qHashMulti(seed, look.picture, look.revision, look.pixels.width(), look.pixels.height(),
                      look.corners.width(), look.color);
}

struct Cached {
    /// Keeps the picture, so that its address stays its own.
    Ref<const Picture> picture;
    QImage pixels;
};

// Both sides are premultiplied, so a plain product for each channel gives a premultiplied result.
// A tint of pure red at alpha 128 becomes (128, 0, 0, 128) and turns an opaque pixel (200, 100,
// 50) into (100, 0, 0) with alpha 128.
void Tint(QImage& pixels, const QColor& color) {
    if (color == Qt::white)
        return;
    const QRgb tint = qPremultiply(color.rgba());
    const auto product = [](int a, int b) { return (a * b + 127) / 255; };
    for (int y = 0; y < pixels.height(); ++y) {
        // The non-const `scanLine` detaches the image first, so other holders of the same pixels
        // don't see the tint. The cast needs 32 bits for each pixel.
        QRgb* row = reinterpret_cast<QRgb*>(pixels.scanLine(y));
        for (int x = 0; x < pixels.width(); ++x)
            row[x] = qRgba(product(qRed(row[x]), qRed(tint)), product(qGreen(row[x]), qGreen(tint)),
                           product(qBlue(row[x]), qBlue(tint)), product(qAlpha(row[x]), qAlpha(tint)));
    }
}

/// Draws the nine parts of a picture, its corners at `scale` pixels for each unit.
QImage Sliced(const Picture& picture, QSize pixels, QSizeF scale) {
    const QRectF part = picture.Part();
    const QSize natural(std::max(1, int(std::lround(part.width() * scale.width()))),
                        std::max(1, int(std::lround(part.height() * scale.height()))));
    const QImage source = picture.Source()->Rendered(part, natural);
    // Finds the four cuts along one axis, in the source and in the target. Borders of 10 and 10 at
    // scale 2, from 100 pixels to 30, want 40 and so shrink by 0.75: the source is cut at 0, 20,
    // 80, 100 and the target at 0, 15, 15, 30, which leaves no middle to draw.
    const auto edges = [](double first, double last, double scale, int from, int to) {
        // Corners that don't fit shrink together.
        const double sum = (first + last) * scale;
        const double shrink = sum > to ? to / sum : 1;
        // On a small screen, too, a pixel between them is left to be stretched.
        const int begin = std::min(int(std::lround(first * scale)), from - 1);
        const int end = std::max(from - int(std::lround(last * scale)), begin + 1);
        struct {
            int source[4], target[4];
        } result{{0, begin, end, from},
                 {0, int(std::lround(first * scale * shrink)), to - int(std::lround(last * scale * shrink)), to}};
        return result;
    };
    const QMarginsF border = picture.Border();
    const auto across = edges(border.left(), border.right(), scale.width(), natural.width(), pixels.width());
    const auto down = edges(border.top(), border.bottom(), scale.height(), natural.height(), pixels.height());

    QImage result(pixels, QImage::Format_ARGB32_Premultiplied);
    result.fill(Qt::transparent);
    QPainter painter(&result);
    // The parts replace the transparent ground instead of blending with it, so translucent pixels
    // keep their values.
    painter.setCompositionMode(QPainter::CompositionMode_Source);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            // QRect counts its last pixel as inside, hence the minus one; two equal cuts give an
            // empty rectangle, which is skipped below.
            const QRect from(QPoint(across.source[column], down.source[row]),
                             QPoint(across.source[column + 1] - 1, down.source[row + 1] - 1));
            const QRect to(QPoint(across.target[column], down.target[row]),
                           QPoint(across.target[column + 1] - 1, down.target[row + 1] - 1));
            if (!from.isEmpty() && !to.isEmpty())
                painter.drawImage(to, source, from);
        }
    }
    return result;
}

QImage RenderedLook(const Picture& picture, bool sliced, QSize pixels, QSizeF scale, const QColor& color) {
    static QCache<Look, Cached> cache(CachedKilobytes);
    // A scale of 1.5 becomes 1500. Scales that agree after this cut to thousandths share a
    // rendition.
    const QSize corners = sliced ? QSize(int(scale.width() * 1000), int(scale.height() * 1000)) : QSize();
    const Look look{&picture, picture.Source()->Revision(), pixels, corners, color.rgba()};
    if (const Cached* known = cache.object(look))
        return known->pixels;
    QImage result = sliced ? Sliced(picture, pixels, scale) : picture.Source()->Rendered(picture.Part(), pixels);
    Tint(result, color);
    // The cost is in kilobytes, like the limit, and at least one. The cache owns the entry and may
    // delete it at once if it is too large, so `result` is returned rather than read back.
    cache.insert(look, new Cached{&picture, result}, int(result.sizeInBytes() / 1024) + 1);
    return result;
}

}

void Image::SetSource(Picture* source) {
    if (source == _source.Get())
        return;
    _source = source;
    _renditions.Forget();
    // The natural size follows the picture, so the layout is stale too. Slicing doesn't change
    // that size and asks for a repaint alone.
    MarkLayout();
    MarkPaint();
}

void Image::SetSliced(bool sliced) {
    if (sliced == _sliced)
        return;
    _sliced = sliced;
    _renditions.Forget();
    MarkPaint();
}

QSizeF Image::NaturalSize() const {
    return _source ? _source->Size() : QSizeF(0, 0);
}

void Image::Draw(const PaintContext& context, QSizeF size, const QColor& color) {
    const QRectF area({0, 0}, size);
    if (!_source) {
        context.painter.setTransform(context.toDevice);
        context.painter.setOpacity(context.alpha);
        context.painter.fillRect(area, color);
        return;
    }
    // The pixels behind the same picture may have changed, which SetSource can't notice as it
    // compares pointers.
    if (_source->Source()->Revision() != _revision) {
        _revision = _source->Source()->Revision();
        _renditions.Forget();
    }
    // The lengths of the transformed unit vectors give the scale whatever the rotation: a quarter
    // turn at double size has m11 = 0 and m12 = 2, and still yields 2.
    const QTransform& transform = context.toDevice;
    _renditions.Put(context, area, color, [&](QSize pixels) {
        // Corners take the scale of the whole picture, not that of a single stretched side.
        const QSizeF scale(std::hypot(transform.m11(), transform.m12()), std::hypot(transform.m21(), transform.m22()));
        return RenderedLook(*_source, _sliced && _source->IsSliced(), pixels, scale, color);
    });
}

}
