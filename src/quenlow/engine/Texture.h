#pragma once

#include "core/Ref.h"

#include <QImage>
#include <QMarginsF>
#include <QPointF>
#include <QRectF>
#include <QString>

#include <memory>
#include <vector>

class QSvgRenderer;

namespace Quenlow::Engine {

/// The source of a picture: pixels, or a drawing that is sharp at every size.
class Texture : public Object {
public:
    Texture();
    /// An empty texture of that many pixels, to be drawn on.
    void Init(int width, int height);
    void Init(const QImage& pixels);
    /// Reads a PNG, JPEG or SVG file's bytes; throws when they are none.
    void Init(const QByteArray& file, const QString& name);

    const QString& Name() const { return _name; }
    void SetName(const QString& name) { _name = name; }
    QSizeF Size() const { return _size; }
    int Width() const { return int(_size.width()); }
    int Height() const { return int(_size.height()); }

    /// The pixels at natural size, top row first. A drawing is painted for it once.
    const QImage& Pixels() const;
    /// The pixels to write to; everything that shows the texture is painted anew.
    QImage& EditPixels();
    void Resize(int width, int height);
    /// A part of the texture, in its own units, drawn for that many pixels.
    QImage Rendered(QRectF part, QSize pixels) const;

    /// Counts the changes of its pixels.
    int Revision() const { return _revision; }

protected:
    ~Texture() override;

private:
    friend class Picture;

    QString _name;
    QSizeF _size;
    mutable QImage _pixels;
    std::unique_ptr<QSvgRenderer> _drawing;
    int _revision = 0;
};

/// A texture or a part of it, as an element shows it.
class Picture : public Object {
public:
    void Init(Texture& texture, const QString& name);
    void Init(Texture& texture, const QString& name, QRectF part, QMarginsF border);

    /// All pictures of a file, in order: one, or one for each frame that the file tells of.
    static std::vector<Ref<Picture>> ReadAll(const QByteArray& file, const QString& name);

    const QString& Name() const { return _name; }
    const Ref<Texture>& Source() const { return _texture; }
    /// All of the texture, also after that has changed its size, unless it was made from a part.
    QRectF Part() const { return _part.isNull() ? QRectF({0, 0}, _texture->Size()) : _part; }
    QSizeF Size() const { return Part().size(); }
    /// The corners that keep their size when the picture is stretched.
    QMarginsF Border() const { return _border; }
    bool IsSliced() const { return !_border.isNull(); }

private:
    Ref<Texture> _texture;
    QString _name;
    QRectF _part;
    QMarginsF _border;
};

}
