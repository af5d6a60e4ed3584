#pragma once

#include "geometry/Color.h"
#include "geometry/Rect.h"

#include <QString>
#include <QStringList>

#include <vector>

namespace Quenlow {

namespace Engine {
class Texture;
}

class FontDef;

/// Prints by way of a web browser: the pages become a document that draws itself there. Units are pixels of the page.
class WebPrint {
public:
    WebPrint(const QString& title, int width, int height, double widthInches, double heightInches, int pageCount);

    /// Draws on that page from now on, counted from 0. It begins with the first.
    void SetPage(int page);
    /// Moves or turns everything that is drawn on the page from here on.
    void TranslateTransform(double x, double y);
    void RotateTransform(double degrees);

    /// Browsers choose how bold a typeface is.
    void DrawString(const QString& text, double x, double y, const QString& fontName, double fontSize, bool bold,
                    Color color);
    void DrawPolygon(const std::vector<Point>& points, bool isClosed, Color color, double thickness, Color fill);
    void DrawEllipse(const Rect& bounds, Color color, double thickness, Color fill);
    /// In the middle of the bounds. False when there is nothing to draw.
    bool DrawImage(const Engine::Texture& texture, const Rect& bounds, bool keepAspectRatio);

    /// "32px Arial", and "#FF8000" in quotes.
    static QString GetWebPrintFont(const FontDef& font);
    static QString GetWebPrintColor(Color color);

    /// Shows the document in the browser, which prints and closes it at once if that is wanted.
    void FinishAndPrint(bool closeAndPrintAfterLaunch);

private:
    void Add(const QString& line) { _output += line + '\n'; }
    void Call(const QString& function, const QStringList& arguments) {
        Add(function + '(' + arguments.join(", ") + ");");
    }

    QString _output;
};

}
