#pragma once

#include "core/Ref.h"

#include <QColor>
#include <QImage>
#include <QPainter>
#include <QSizeF>
#include <QTransform>

#include <functional>
#include <vector>

namespace Quenlow::Engine {

class Node;

/// What a graphic is painted with: the painter's transform leads from the node's coordinates to the device.
struct PaintContext {
    QPainter& painter;
    QTransform toDevice;
    double alpha;
    /// Set by a graphic that drew an interim picture and wants to be painted again soon.
    bool* paintAgain;
};

/// A copy of a graphic in one colour behind it.
struct Effect {
    bool on = false;
    /// It was on at least once.
    bool used = false;
    QColor color;
    QPointF offset;
};

/// Something a node shows in its rectangle: a picture or a text.
class Graphic : public Object {
public:
    /// Multiplied into every pixel; nothing is drawn at alpha 0, though presses still arrive.
    QColor Color() const { return _color; }
    void SetColor(const QColor& color);

    const Effect& Shadow() const { return _shadow; }
    void SetShadow(const Effect& shadow);
    const Effect& Outline() const { return _outline; }
    void SetOutline(const Effect& outline);

    /// Distorts what is drawn about the node's rotation pivot; the identity does nothing.
    void SetSkew(const QTransform& skew);

    /// Shines: its colour is added to what lies below it.
    void SetAdditive(bool additive) { _additive = additive; }

    /// The size a node takes that has none set.
    virtual QSizeF NaturalSize() const { return {0, 0}; }

    void Paint(const PaintContext& context, QSizeF size);

protected:
    friend class Node;

    /// Draws once, with every pixel multiplied by `color`. The painter stands in the node's coordinates.
    virtual void Draw(const PaintContext& context, QSizeF size, const QColor& color) = 0;
    void MarkPaint();
    /// The natural size changed.
    void MarkLayout();

private:
    Weak<Node> _node;
    QColor _color = Qt::white;
    Effect _shadow{false, false, QColor::fromRgbF(0, 0, 0, 0.5f), {1, 1}};
    Effect _outline{false, false, QColor::fromRgbF(0, 0, 0, 0.5f), {1, 1}};
    QTransform _skew;
    bool _additive = false;
};

/// Ready-made drawings of a graphic, put on the screen by plain copying while it rests and through the painter's
/// transform while it is scaled or turned.
class Renditions {
public:
    /// `render` draws the graphic in that colour for that many device pixels.
    void Put(const PaintContext& context, QRectF area, const QColor& color,
             const std::function<QImage(QSize pixels)>& render);
    void Forget() { _entries.clear(); }

private:
    struct Entry {
        QRgb color;
        QImage picture;
        QSize wanted;
    };
    std::vector<Entry> _entries;
};

}
