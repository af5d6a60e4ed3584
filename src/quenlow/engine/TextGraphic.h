#pragma once

#include "engine/Font.h"
#include "engine/Graphic.h"

#include <QMargins>
#include <QTextLayout>

#include <memory>
#include <vector>

namespace Quenlow::Engine {

/// One line of a laid-out text.
struct TextLine {
    int firstCharacter = 0;
    double top = 0;
    double height = 0;
    /// The space between this line and the next, part of the height.
    double leading = 0;
};

/// How a text lies in its width.
enum class TextAlign { Left, Right, Center };

/// What a text looks like; equal looks give equal measures.
struct TextLook {
    QString text;
    Ref<Font> font;
    double size = 16;
    bool bold = false, italic = false;
    TextAlign align = TextAlign::Center;
    /// 0 or more: exactly this width, the padding included. Less: as wide as the text.
    double width = -1;
    bool wraps = true;
    QMargins padding;

    bool operator==(const TextLook&) const = default;
};

/// What a text measures; it is drawn from the same layout. An empty text has one empty line.
struct TextMeasure {
    QSizeF size;
    std::vector<TextLine> lines;
};

/// Shows a text, laid out in logical units, so that its lines break alike on every screen.
class TextGraphic : public Graphic {
public:
    void Init() {}

    const TextLook& Look() const { return _look; }
    void SetLook(const TextLook& look);
    const TextMeasure& Measure() const;
    static TextMeasure MeasureOf(const TextLook& look);

    QSizeF NaturalSize() const override { return Measure().size; }

protected:
    ~TextGraphic() override;
    void Draw(const PaintContext& context, QSizeF size, const QColor& color) override;

private:
    void LayOut() const;

    TextLook _look;
    mutable std::vector<std::unique_ptr<QTextLayout>> _paragraphs;
    mutable TextMeasure _measure;
    mutable bool _laidOut = false;
    Renditions _renditions;
};

}
