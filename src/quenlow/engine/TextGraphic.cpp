/*
 * Splits a text into paragraphs at its newlines, lays each out with a QTextLayout, stacks and
 * aligns the lines, and paints them into an image. A new look only drops the layout and the
 * painted renditions; the next Measure or Draw lays the text out again, and both use that one
 * result until the look changes. MeasureOf runs the same code on paragraphs that it throws away.
 */
#include "engine/TextGraphic.h"

#include <QFontMetricsF>
#include <QTextLayout>

#include <algorithm>
#include <cmath>

namespace Quenlow::Engine {

namespace {

using Paragraphs = std::vector<std::unique_ptr<QTextLayout>>;

/// Letters may reach a little beyond their line.
constexpr double Overhang = 4;

/// Lays one paragraph out below `top` and adds its lines; answers the widest line.
double LayOutParagraph(QTextLayout& paragraph, const TextLook& look, double room, int firstCharacter, double& top,
                       std::vector<TextLine>& lines) {
    QTextOption option;
    // Breaks fall between words, or inside a word that alone is wider than the room. With a
    // negative width there is nothing to wrap to.
    option.setWrapMode(look.wraps && look.width >= 0 ? QTextOption::WrapAtWordBoundaryOrAnywhere : QTextOption::NoWrap);
    paragraph.setTextOption(option);
    const QFontMetricsF metrics(paragraph.font());
    double widest = 0;
    paragraph.beginLayout();
    for (QTextLine line = paragraph.createLine(); line.isValid(); line = paragraph.createLine()) {
        // An unwrapped line gets far more room than a text needs, so that its natural width comes
        // out uncut.
        line.setLineWidth(look.wraps && look.width >= 0 ? room : 1e6);
        line.setPosition({0, top});
        const double height = metrics.lineSpacing();
        // The index counts in the text after "\r\n" has become "\n": in "a\r\nb" the second line
        // starts at 2.
        lines.push_back({firstCharacter + line.textStart(), top, height, metrics.leading()});
        top += height;
        widest = std::max(widest, line.naturalTextWidth());
    }
    paragraph.endLayout();
    return widest;
}

/// Moves each line to its side, now that the width is known.
void Align(Paragraphs& paragraphs, TextAlign align, double width) {
    for (const auto& paragraph : paragraphs) {
        for (int i = 0; i < paragraph->lineCount(); ++i) {
            QTextLine line = paragraph->lineAt(i);
            // Negative for a line that is wider than the width: 130 in 100 leaves -30, so it
            // starts at -30 when aligned right and at -15 when centred.
            const double spare = width - line.naturalTextWidth();
            const double x = align == TextAlign::Left ? 0 : align == TextAlign::Right ? spare : spare / 2;
            line.setPosition({x, line.position().y()});
        }
    }
}

TextMeasure LayOutText(const TextLook& look, Paragraphs& paragraphs) {
    TextMeasure measure;
    if (!look.font)
        return measure;
    const double room = look.width - look.padding.left() - look.padding.right();
    const QFont font = look.font->At(look.size, look.bold, look.italic);
    QString text = look.text;
    text.replace(QLatin1String("\r\n"), QLatin1String("\n"));
    double top = 0, widest = 0;
    int firstCharacter = 0;
    // Empty parts are kept, so "a\n\nb" has three lines, the middle one empty.
    for (const QString& part : text.split('\n')) {
        auto paragraph = std::make_unique<QTextLayout>(part, font);
        // Without this, Qt drops most of the layout's details at endLayout and has to work them
        // out again for drawing.
        paragraph->setCacheEnabled(true);
        widest = std::max(widest,
                          LayOutParagraph(*paragraph, look, std::max(room, 1.0), firstCharacter, top, measure.lines));
        // The newline that the split took away counts too: after "ab" the next paragraph starts at
        // 3.
        firstCharacter += int(part.size()) + 1;
        paragraphs.push_back(std::move(paragraph));
    }
    // The size gets the padding back that the room lost: a width of 200 with 10 at each side lays
    // out in 180 and measures 200.
    const double width = look.width >= 0 ? room : std::ceil(widest);
    Align(paragraphs, look.align, width);
    measure.size = {width + look.padding.left() + look.padding.right(),
                    top + look.padding.top() + look.padding.bottom()};
    return measure;
}

}

TextGraphic::~TextGraphic() = default;

TextMeasure TextGraphic::MeasureOf(const TextLook& look) {
    Paragraphs paragraphs;
    return LayOutText(look, paragraphs);
}

void TextGraphic::SetLook(const TextLook& look) {
    if (look == _look)
        return;
    _look = look;
    _laidOut = false;
    _renditions.Forget();
    MarkLayout();
    MarkPaint();
}

const TextMeasure& TextGraphic::Measure() const {
    LayOut();
    return _measure;
}

void TextGraphic::LayOut() const {
    if (_laidOut)
        return;
    // LayOutText appends, so old paragraphs left here would be drawn together with the new ones.
    _paragraphs.clear();
    _measure = LayOutText(_look, _paragraphs);
    _laidOut = true;
}

void TextGraphic::Draw(const PaintContext& context, QSizeF size, const QColor& color) {
    if (_look.text.isEmpty())
        return;
    LayOut();
    // The text stands in the middle of its rectangle's height, whatever that is.
    const double spare = (size.height() - _measure.size.height()) / 2;
    const QPointF start(_look.padding.left(), _look.padding.top() + spare);
    double left = 0, right = _measure.size.width();
    // Lines that stick out of their width widen the image, or its edge would cut them. Without
    // padding, a centred line of 130 in 100 reaches from -15 to 115, and the area with its
    // overhang from -19 to 119.
    for (const auto& paragraph : _paragraphs) {
        for (int i = 0; i < paragraph->lineCount(); ++i) {
            const QRectF line = paragraph->lineAt(i).naturalTextRect();
            left = std::min(left, line.left());
            right = std::max(right, start.x() + line.right());
        }
    }
    const QRectF area(left - Overhang, spare - Overhang, right - left + 2 * Overhang,
                      _measure.size.height() + 2 * Overhang);
    // The lambda refers to locals of this call, so it must not be kept beyond it.
    _renditions.Put(context, area, color, [&](QSize pixels) {
        QImage picture(pixels, QImage::Format_ARGB32_Premultiplied);
        picture.fill(Qt::transparent);
        QPainter painter(&picture);
        painter.setRenderHints(QPainter::Antialiasing | QPainter::TextAntialiasing);
        painter.scale(pixels.width() / area.width(), pixels.height() / area.height());
        // Comes after the scaling and so counts in logical units. It puts the area's corner at the
        // image's origin: with the area starting at -19 and the text at 0, everything moves right
        // by 19.
        painter.translate(start - area.topLeft());
        painter.setPen(color);
        for (const auto& paragraph : _paragraphs)
            paragraph->draw(&painter, {0, 0});
        return picture;
    });
}

}
