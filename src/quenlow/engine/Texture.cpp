/*
 * Loads pictures from file bytes and renders parts of them at a requested pixel size. A texture
 * holds either a drawing, whose pixels are made when first asked for, or plain pixels; editing or
 * resizing turns a drawing into pixels for good. Picture::ReadAll makes one texture from a file
 * and cuts it into the frames that a drawing names in its root element, and the resulting pictures
 * share that texture.
 */
#include "engine/Texture.h"

#include <QPainter>
#include <QSvgRenderer>

#include <pugixml.hpp>

#include <stdexcept>

namespace Quenlow::Engine {

namespace {

// Looks at the first 512 bytes only. Other XML passes here as well and is left for the SVG
// renderer to refuse.
bool IsDrawing(const QByteArray& file) {
    const QByteArray start = file.left(512);
    return start.contains("<svg") || start.trimmed().startsWith("<?xml");
}

/// What a drawing says of itself: the names of its frames and its borders.
struct DrawingFacts {
    // One frame without a name stands for the whole texture, which is also what a file without
    // such facts gets.
    QStringList frames{QString()};
    QMarginsF border;
};

DrawingFacts ReadFacts(const QByteArray& file) {
    DrawingFacts facts;
    pugi::xml_document document;
    if (!document.load_buffer(file.constData(), size_t(file.size())))
        return facts;
    const pugi::xml_node root = document.child("svg");
    if (const QString frames = QString::fromUtf8(root.attribute("data-frames").value()).simplified();
        !frames.isEmpty()) {
        bool counted = false;
        const int count = frames.toInt(&counted);
        // A number gives that many unnamed frames, anything else is a list of names: "3" makes
        // three, "up down" makes two.
        facts.frames = counted ? QStringList(count, QString()) : frames.split(' ');
    }
    // One number holds for all sides, four are left, top, right and bottom. With two or three the
    // border stays zero.
    const QStringList sides = QString::fromUtf8(root.attribute("data-border").value()).simplified().split(' ');
    if (sides.size() == 1)
        facts.border = QMarginsF() + sides[0].toDouble();
    else if (sides.size() == 4)
        facts.border = {sides[0].toDouble(), sides[1].toDouble(), sides[2].toDouble(), sides[3].toDouble()};
    return facts;
}

}

// Both are defined here because the header only declares QSvgRenderer, and the unique_ptr needs
// the whole type to delete it.
Texture::Texture() = default;
Texture::~Texture() = default;

void Texture::Init(int width, int height) {
    Resize(width, height);
}

void Texture::Init(const QImage& pixels) {
    _pixels = pixels.convertToFormat(QImage::Format_ARGB32_Premultiplied);
    _size = _pixels.size();
}

void Texture::Init(const QByteArray& file, const QString& name) {
    _name = name;
    if (IsDrawing(file)) {
        _drawing = std::make_unique<QSvgRenderer>(file);
        if (!_drawing->isValid())
            throw std::runtime_error("not a drawing: " + name.toStdString());
        // The size is in the drawing's own units; no pixels are painted yet.
        _size = _drawing->viewBoxF().size();
        return;
    }
    const QImage pixels = QImage::fromData(file);
    if (pixels.isNull())
        throw std::runtime_error("not a picture: " + name.toStdString());
    Init(pixels);
}

const QImage& Texture::Pixels() const {
    if (_pixels.isNull() && _drawing)
        _pixels = Rendered(QRectF({0, 0}, _size), _size.toSize());
    return _pixels;
}

QImage& Texture::EditPixels() {
    // Paints the drawing into the pixels before it is dropped; the other way round they would be
    // empty.
    Pixels();
    _drawing.reset();
    // Counts once for each call, not for each write, so ask again for every new edit instead of
    // keeping the reference.
    ++_revision;
    return _pixels;
}

void Texture::Resize(int width, int height) {
    _drawing.reset();
    // At least one pixel each way, since a QImage without area is null. The old content is lost.
    _pixels = QImage(std::max(1, width), std::max(1, height), QImage::Format_ARGB32_Premultiplied);
    _pixels.fill(Qt::transparent);
    _size = _pixels.size();
    ++_revision;
}

QImage Texture::Rendered(QRectF part, QSize pixels) const {
    // The whole texture at its own size needs no painting; the QImage returned shares its data
    // until one side changes.
    if (!_drawing && part == QRectF({0, 0}, _size) && pixels == _pixels.size())
        return _pixels;
    QImage result(pixels, QImage::Format_ARGB32_Premultiplied);
    result.fill(Qt::transparent);
    QPainter painter(&result);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    // Maps the part onto the result and needs a part with an area. A part from 10 to 30 for 40
    // pixels is scaled by 2 and moved by -10, so 10 lands on 0 and 30 on 40.
    painter.scale(pixels.width() / part.width(), pixels.height() / part.height());
    painter.translate(-part.topLeft());
    if (_drawing)
        _drawing->render(&painter, QRectF({0, 0}, _size));
    else
        painter.drawImage(QPointF(0, 0), _pixels);
    return result;
}

void Picture::Init(Texture& texture, const QString& name) {
    // The empty part makes Part() ask the texture for its current size each time.
    Init(texture, name, {}, {});
}

void Picture::Init(Texture& texture, const QString& name, QRectF part, QMarginsF border) {
    _texture = &texture;
    _name = name;
    _part = part;
    _border = border;
}

std::vector<Ref<Picture>> Picture::ReadAll(const QByteArray& file, const QString& name) {
    const Ref<Texture> texture = Make<Texture>(file, name);
    const DrawingFacts facts = texture->_drawing ? ReadFacts(file) : DrawingFacts();
    // Frames lie side by side at equal widths: three in a texture of 120 start at 0, 40 and 80.
    const double width = texture->Size().width() / double(facts.frames.size());
    std::vector<Ref<Picture>> pictures;
    for (const QString& frame : facts.frames) {
        const QRectF part(width * double(pictures.size()), 0, width, texture->Size().height());
        // Unnamed frames all get the file's name. Even a single picture gets a fixed part here, so
        // it doesn't follow a later Resize.
        pictures.push_back(Make<Picture>(*texture, frame.isEmpty() ? name : name + '_' + frame, part, facts.border));
    }
    return pictures;
}

}
