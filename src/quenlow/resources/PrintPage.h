#pragma once

#include "core/Ref.h"
#include "geometry/Colors.h"
#include "geometry/Rect.h"

#include <vector>

class QPainter;

namespace Quenlow {

namespace Engine {
class PdfPrinter;
}

class FontDef;
class SpriteResource;

/// One page of paper. Units are hundredths of an inch, from the corner of the area that printers reach. A page can be
/// drawn on only while it is being asked for.
class PrintPage : public Object {
public:
    PrintPage();
    void Init(Engine::PdfPrinter& printer);

    double Width() const;
    double Height() const;

    /// With its top left corner at a place.
    void DrawString(const QString& text, const FontDef& font, Color color, double x, double y);
    /// In the middle of the bounds, and never left of them or above them.
    void DrawString(const QString& text, const FontDef& font, Color color, const Rect& bounds);
    double GetStringWidth(const QString& text, const FontDef& font) const;
    double GetStringHeight(const QString& text, const FontDef& font) const;
    // The same in a typeface of the device.
    void DrawString(const QString& text, const QString& fontName, int size, bool bold, Color color, double x, double y);
    void DrawString(const QString& text, const QString& fontName, int size, bool bold, Color color, const Rect& bounds);
    double GetStringWidth(const QString& text, const QString& fontName, int size, bool bold) const;
    double GetStringHeight(const QString& text, const QString& fontName, int size, bool bold) const;

    void DrawPolygon(const std::vector<Point>& points, Color border, double thickness, Color fill, bool isClosed);
    void DrawRectangle(const Rect& rect, Color border, double thickness, Color fill = Colors::Transparent());
    void DrawRectangle(const Rect& rect, Color border, Color fill) { DrawRectangle(rect, border, 1, fill); }
    void DrawEllipse(const Rect& bounds, Color border, double thickness, Color fill = Colors::Transparent());
    void DrawLine(double x1, double y1, double x2, double y2, Color color, double thickness);
    void DrawPixel(double x, double y, Color color) { DrawLine(x, y, x + 1, y, color, 1); }
    void DrawImage(SpriteResource& image, const Rect& bounds, bool keepAspectRatio);

    /// Moves or turns everything that is drawn on the page from here on.
    void TranslateTransform(double x, double y);
    void RotateTransform(double degrees);

protected:
    ~PrintPage() override;

private:
    QPainter& Pen(Color border, double thickness, Color fill);

    Ref<Engine::PdfPrinter> _printer;
};

}
