/*
 * Draws text, shapes and pictures on the current page of a PdfPrinter, through the printer's own
 * QPainter. Text and shapes set pen and brush through Pen before they draw, so colours don't carry
 * over from one call to the next, while moves and turns add up in the painter. The overloads that
 * take the name of a typeface build a FontDef and pass it to those that take one.
 */
#include "resources/PrintPage.h"

#include "engine/PdfPrinter.h"
#include "engine/Texture.h"
#include "framework/FontDef.h"
#include "resources/FontResource.h"
#include "resources/SpriteResource.h"

#include <algorithm>

namespace Quenlow {

namespace {

/// Pictures are printed with this many pixels to a unit.
constexpr double ImagePixels = 3;

QFont ToNative(const FontDef& font) {
    return font.Font()->FontSource()->At(font.Size(), font.Style() & FontDefStyles::Bold,
                                         font.Style() & FontDefStyles::Italic);
}

Ref<FontDef> DeviceFont(const QString& name, int size, bool bold) {
    return Make<FontDef>(*Make<OsFontResource>(name, size, false), size,
                         bold ? FontDefStyles::Bold : FontDefStyles::Regular);
}

// Measures for the given device, since the same font size can give other widths at another
// resolution. A line break in the text begins a new line, so the width is that of the longest line
// and the height that of all lines together.
QSizeF Measure(const QString& text, const FontDef& font, QPaintDevice* device) {
    return QFontMetricsF(ToNative(font), device).size(0, text);
}

}

// Constructor and destructor stand here, where PdfPrinter is a complete type; the header only
// declares it.
PrintPage::PrintPage() = default;
PrintPage::~PrintPage() = default;

void PrintPage::Init(Engine::PdfPrinter& printer) {
    _printer = &printer;
}

double PrintPage::Width() const {
    return _printer->PrintableSize().width();
}

double PrintPage::Height() const {
    return _printer->PrintableSize().height();
}

// The pen gives text its colour. The rectangle is just as large as the measured text, and
// TextDontClip keeps strokes that reach a little beyond it from being cut off.
void PrintPage::DrawString(const QString& text, const FontDef& font, Color color, double x, double y) {
    QPainter& painter = Pen(color, 1, Colors::Transparent());
    painter.setFont(ToNative(font));
    painter.drawText(QRectF({x, y}, Measure(text, font, painter.device())), Qt::TextDontClip, text);
}

// In bounds that begin at 50 and are 200 wide, a text 80 wide starts at 50 + 60 = 110. One that is
// 260 wide starts at 50 and runs out on the right. Height works the same way.
void PrintPage::DrawString(const QString& text, const FontDef& font, Color color, const Rect& bounds) {
    DrawString(text, font, color, bounds.X + std::max(0.0, (bounds.Width - GetStringWidth(text, font)) / 2),
               bounds.Y + std::max(0.0, (bounds.Height - GetStringHeight(text, font)) / 2));
}

double PrintPage::GetStringWidth(const QString& text, const FontDef& font) const {
    return Measure(text, font, _printer->Painter().device()).width();
}

double PrintPage::GetStringHeight(const QString& text, const FontDef& font) const {
    return Measure(text, font, _printer->Painter().device()).height();
}

void PrintPage::DrawString(const QString& text, const QString& fontName, int size, bool bold, Color color, double x,
                           double y) {
    DrawString(text, *DeviceFont(fontName, size, bold), color, x, y);
}

void PrintPage::DrawString(const QString& text, const QString& fontName, int size, bool bold, Color color,
                           const Rect& bounds) {
    DrawString(text, *DeviceFont(fontName, size, bold), color, bounds);
}

double PrintPage::GetStringWidth(const QString& text, const QString& fontName, int size, bool bold) const {
    return GetStringWidth(text, *DeviceFont(fontName, size, bold));
}

double PrintPage::GetStringHeight(const QString& text, const QString& fontName, int size, bool bold) const {
    return GetStringHeight(text, *DeviceFont(fontName, size, bold));
}

// Sets both pen and brush on the shared painter, so the result must be used before the next call
// changes them. A colour with an alpha of 0 turns the outline or the filling off altogether.
QPainter& PrintPage::Pen(Color border, double thickness, Color fill) {
    QPainter& painter = _printer->Painter();
    painter.setPen(border.A == 0 ? QPen(Qt::NoPen) : QPen(border.Native(), thickness));
    painter.setBrush(fill.A == 0 ? QBrush(Qt::NoBrush) : QBrush(fill.Native()));
    return painter;
}

// A closed polygon is joined from the last point to the first and filled. An open one is only a
// line, and its fill colour is ignored.
void PrintPage::DrawPolygon(const std::vector<Point>& points, Color border, double thickness, Color fill,
                            bool isClosed) {
    QPolygonF polygon;
    for (const Point& point : points)
        polygon << point.Native();
    if (isClosed)
        Pen(border, thickness, fill).drawPolygon(polygon);
    else
        Pen(border, thickness, Colors::Transparent()).drawPolyline(polygon);
}

// The outline lies half inside and half outside the edge: with a thickness of 4, it reaches 2
// units beyond the rectangle.
void PrintPage::DrawRectangle(const Rect& rect, Color border, double thickness, Color fill) {
    Pen(border, thickness, fill).drawRect(rect.Native());
}

void PrintPage::DrawEllipse(const Rect& bounds, Color border, double thickness, Color fill) {
    Pen(border, thickness, fill).drawEllipse(bounds.Native());
}

void PrintPage::DrawLine(double x1, double y1, double x2, double y2, Color color, double thickness) {
    Pen(color, thickness, Colors::Transparent()).drawLine(QPointF(x1, y1), QPointF(x2, y2));
}

// Draws nothing when the picture has no bitmap.
void PrintPage::DrawImage(SpriteResource& image, const Rect& bounds, bool keepAspectRatio) {
    const Ref<Engine::Texture> texture = image.BitmapSource();
    if (!texture)
        return;
    // Keeping its shape, a picture of 400 by 200 in bounds of 100 by 100 becomes 100 by 50, with
    // 25 units free above and below. It is then rendered at 300 by 150 pixels.
    const QSizeF size =
        texture->Size().scaled(bounds.Size().Native(), keepAspectRatio ? Qt::KeepAspectRatio : Qt::IgnoreAspectRatio);
    const QRectF area(bounds.Center().Native() - QPointF(size.width(), size.height()) / 2, size);
    _printer->Painter().drawImage(area,
                                  texture->Rendered(QRectF({0, 0}, texture->Size()), (size * ImagePixels).toSize()));
}

// Works in the coordinates that earlier calls have left: after a turn by 90 degrees, a move along
// x goes down the page.
void PrintPage::TranslateTransform(double x, double y) {
    _printer->Painter().translate(x, y);
}

// Turns clockwise about the current origin, not about the middle of the page. To turn something
// around a place, move there first.
void PrintPage::RotateTransform(double degrees) {
    _printer->Painter().rotate(degrees);
}

}
