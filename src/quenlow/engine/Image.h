#pragma once

#include "engine/Graphic.h"
#include "engine/Texture.h"

namespace Quenlow::Engine {

/// Shows a picture in the rectangle of its node, or a plain area of its colour while it has none.
class Image : public Graphic {
public:
    void Init() {}

    const Ref<Picture>& Source() const { return _source; }
    void SetSource(Picture* source);
    /// Stretches the middle of a picture with borders and keeps its corners; otherwise all of it is stretched.
    void SetSliced(bool sliced);

    QSizeF NaturalSize() const override;

protected:
    void Draw(const PaintContext& context, QSizeF size, const QColor& color) override;

private:
    Ref<Picture> _source;
    bool _sliced = false;
    int _revision = 0;
    Renditions _renditions;
};

}
