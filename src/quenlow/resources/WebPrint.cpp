/*
 * Builds an HTML document as one growing string and hands it to the browser. The constructor
 * writes a canvas for each page and opens the script; every drawing method then appends JavaScript
 * calls that act on the variable "ctx". SetPage changes what "ctx" refers to, so the order of
 * calls here is the order in which the script runs. FinishAndPrint closes the script, saves the
 * document and opens it, so it has to come last and only once.
 */
#include "resources/WebPrint.h"

#include "engine/Scene.h"
#include "engine/Texture.h"
#include "files/Error.h"
#include "framework/Canvas.h"
#include "framework/FontDef.h"
#include "resources/FontResource.h"

#include <QBuffer>
#include <QDir>
#include <QTemporaryFile>

#include <numbers>

namespace Quenlow {

namespace {

// Helpers that the generated calls rely on, so their names and parameters must match those in the
// drawing methods below. A null colour skips the fill or the stroke. A picture is drawn only once
// it has loaded, when the script has moved on; as the context is a parameter, a later change of
// page doesn't send it to the wrong canvas.
constexpr const char* Functions = R"(function drawEllipse(ctx, x, y, radiusX, radiusY, color, thickness, fill) {
    ctx.beginPath();
    ctx.ellipse(x + radiusX, y + radiusY, radiusX, radiusY, 0, 0, 2 * Math.PI);
    if (fill != null) { ctx.fillStyle = fill; ctx.fill(); }
    if (color != null) { ctx.strokeStyle = color; ctx.lineWidth = thickness; ctx.stroke(); }
}
function drawText(ctx, x, y, text, font, color) {
    ctx.fillStyle = color;
    ctx.font = font;
    ctx.textBaseline = "top";
    ctx.fillText(text, x, y);
}
function drawImage(ctx, imageSource, x, y, width, height) {
    var img = new Image();
    img.onload = function () { ctx.drawImage(img, x, y, width, height); };
    img.onerror = function () { console.log("Img Onerror:"); };
    img.src = "data:image/png;base64, " + imageSource;
}
function textWidth(text, font, fontSize, heightNotWidth) {
    var probe = document.createElement("div");
    probe.style.cssText = "position:absolute; visibility:hidden; width:auto; height:auto; white-space:nowrap;";
    probe.style.fontFamily = font;
    probe.style.fontSize = fontSize + "px";
    probe.textContent = text;
    document.body.appendChild(probe);
    var size = heightNotWidth ? probe.clientHeight : probe.clientWidth;
    document.body.removeChild(probe);
    return size;
})";

// Ten significant digits, with a point as decimal sign whatever the user's locale, as JavaScript
// needs it.
QString Number(double value) {
    return QString::number(value, 'g', 10);
}

/// A string of the script, which no text can end before its time.
QString Quoted(const QString& text) {
    QString quoted = "\"";
    for (const QChar letter : text) {
        const ushort code = letter.unicode();
        if (letter == '"' || letter == '\\')
            quoted += '\\' + QString(letter);
        else if (code < 0x20 || letter == '<' || code == 0x2028 || code == 0x2029)
            quoted += QStringLiteral("\\u%1").arg(code, 4, 16, QChar('0'));
        else
            quoted += letter;
    }
    return quoted + '"';
}

// The bare word null, without quotes, is what drawEllipse tests for.
QString ColorOrNull(Color color, bool isDrawn = true) {
    return isDrawn && color.A > 0 ? WebPrint::GetWebPrintColor(color) : "null";
}

}

WebPrint::WebPrint(const QString& title, int width, int height, double widthInches, double heightInches,
                   int pageCount) {
    Add("<HTML style=\"margin:0; padding:0\">\n<head>");
    Add("<title>" + title.toHtmlEscaped() + "</title>");
    Add("</head>\n<body style=\"margin:0; padding:0\">");
    for (int page = 1; page <= pageCount; ++page) {
        Add("<div style=\"margin:0; padding:0; max-width:100%; page-break-after:always;\">");
        // The attributes count pixels and the style inches: 1600 pixels on 8 inches give 200 to
        // the inch. Drawing uses the pixels.
        Add(QString("<canvas id=\"page%1\" width=\"%2\" height=\"%3\" style=\" left:0; top:0; margin:0; padding:0; "
                    "width:%4in;height:%5in;zoom:100%;\"></canvas>")
                .arg(page)
                .arg(width)
                .arg(height)
                .arg(widthInches)
                .arg(heightInches));
        Add(page < pageCount ? "&nbsp;\n</div>" : "</div>");
    }
    // The script stands after the canvases, so they exist by the time it looks them up.
    Add("</body>\n</HTML>\n<script type=\"text/javascript\">");
    Add(Functions);
    // Declared once here; each SetPage only assigns them.
    Add("var c, ctx;");
    SetPage(0);
}

// Page 0 is the canvas "page1". A canvas returns the same context each time, so on coming back to
// a page its earlier moves and turns still apply.
void WebPrint::SetPage(int page) {
    Add(QStringLiteral("c = document.getElementById(\"page%1\");").arg(page + 1));
    Add("ctx = c.getContext(\"2d\");");
}

void WebPrint::TranslateTransform(double x, double y) {
    Call("ctx.translate", {Number(x), Number(y)});
}

// The canvas wants radians: 90 becomes 1.570796327. It turns about the current origin, so to turn
// about another point, translate there first.
void WebPrint::RotateTransform(double degrees) {
    Call("ctx.rotate", {Number(degrees * std::numbers::pi / 180)});
}

// The point is the top left of the text, as drawText sets the baseline to "top". The weight is not
// passed on.
void WebPrint::DrawString(const QString& text, double x, double y, const QString& fontName, double fontSize, bool,
                          Color color) {
    Call("drawText", {"ctx", Number(x), Number(y), Quoted(text), Quoted(Number(fontSize) + "px " + fontName),
                      GetWebPrintColor(color)});
}

void WebPrint::DrawPolygon(const std::vector<Point>& points, bool isClosed, Color color, double thickness, Color fill) {
    if (points.empty())
        return;
    Add("ctx.beginPath();");
    Call("ctx.moveTo", {Number(points[0].X), Number(points[0].Y)});
    for (size_t point = 1; point < points.size(); ++point)
        Call("ctx.lineTo", {Number(points[point].X), Number(points[point].Y)});
    // Only a closed shape is filled. The fill comes before the outline, which would otherwise lose
    // its inner half beneath it.
    if (isClosed) {
        Add("ctx.closePath();");
        if (fill.A > 0)
            Add("ctx.fillStyle=" + GetWebPrintColor(fill) + ";\nctx.fill();");
    }
    if (thickness > 0 && color.A > 0)
        Add("ctx.strokeStyle=" + GetWebPrintColor(color) + ";\nctx.lineWidth=" + Number(thickness) +
            ";\nctx.stroke();");
}

// The script gets the corner and the radii: bounds of 40 by 20 at (10, 5) give radii 20 and 10
// around (30, 15).
void WebPrint::DrawEllipse(const Rect& bounds, Color color, double thickness, Color fill) {
    Call("drawEllipse", {"ctx", Number(bounds.X), Number(bounds.Y), Number(bounds.Width / 2), Number(bounds.Height / 2),
                         ColorOrNull(color, thickness > 0), Number(thickness), ColorOrNull(fill)});
}

bool WebPrint::DrawImage(const Engine::Texture& texture, const Rect& bounds, bool keepAspectRatio) {
    // The size on the page: a picture of 200 by 100 in bounds of 100 by 100 becomes 100 by 50 when
    // it keeps its proportions, and starts 25 below the top.
    const QSizeF size =
        texture.Size().scaled(bounds.Size().Native(), keepAspectRatio ? Qt::KeepAspectRatio : Qt::IgnoreAspectRatio);
    // Shrinking beforehand keeps the embedded data small. A smaller picture goes in as it is, and
    // the browser enlarges it.
    const bool isLarge = texture.Width() > bounds.Width || texture.Height() > bounds.Height;
    const QImage pixels =
        isLarge ? Canvas::GetScaledToFit(texture, bounds.Width, bounds.Height)->Pixels() : texture.Pixels();
    QBuffer file;
    if (!pixels.save(&file, "PNG")) {
        Error::WriteLine("WebPrint.DrawImage failed: " + texture.Name());
        return false;
    }
    const Point corner = bounds.Center() - Point(size.width(), size.height()).Scale(0.5);
    Call("drawImage", {"ctx", Quoted(file.data().toBase64()), Number(corner.X), Number(corner.Y), Number(size.width()),
                       Number(size.height())});
    return true;
}

QString WebPrint::GetWebPrintFont(const FontDef& font) {
    return QString::number(font.Size()) + "px " + font.Font()->FamilyName();
}

// The alpha is left out, which is why the shapes test A before they ask for a colour.
QString WebPrint::GetWebPrintColor(Color color) {
    return '"' + color.Native().name().toUpper() + '"';
}

void WebPrint::FinishAndPrint(bool closeAndPrintAfterLaunch) {
    // Measuring has the browser lay the page out before it prints.
    Add("textWidth(\"Test\", \"Arial\", \"32\", true);");
    // Printing starts after half a second; the window closes half a second after it next gets the
    // focus.
    if (closeAndPrintAfterLaunch)
        Add("setTimeout(function () { window.print(); }, 500);\n"
            "window.onfocus = function () { setTimeout(function () { window.close(); }, 500); }");
    Add("</script>");
    // The browser reads it after this, so it stays.
    QTemporaryFile file(QDir::tempPath() + "/XXXXXX.html");
    file.setAutoRemove(false);
    // Each step runs only if the one before succeeded. The flush matters because the browser may
    // read while this file is still open here.
    if (!file.open() || file.write(_output.toUtf8()) < 0 || !file.flush())
        Error::WriteLine("WebPrint failed: " + file.errorString());
    else
        Engine::Scene::Current()->Device().OpenUrl("file://" + file.fileName());
}

}
