/// Draws pictures side by side on the page colour, each with its name, so that they can be judged together.
/// Usage: contactsheet OUTPUT.png SCALE PICTURE.svg...

#include <QFileInfo>
#include <QFontDatabase>
#include <QGuiApplication>
#include <QImage>
#include <QPainter>
#include <QSvgRenderer>

#include <algorithm>
#include <cstdio>
#include <vector>

namespace {

constexpr int Gap = 16;
constexpr int LabelHeight = 18;
constexpr int SheetWidth = 1600;

// Places are worked out for all pictures before any is drawn, because the sheet's height is known
// only after the last row.
struct Cell {
    QString path;
    QSizeF size;
    QPointF at;
};

}

int main(int argc, char** argv) {
    // Qt picks its platform while the application is made, so this must come first; no display is
    // needed then.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication app(argc, argv);
    const QStringList arguments = app.arguments();
    if (arguments.size() < 4) {
        std::fprintf(stderr, "usage: contactsheet OUTPUT.png SCALE PICTURE.svg...\n");
        return 2;
    }
    const double scale = arguments[2].toDouble();

    std::vector<Cell> cells;
    double x = Gap, y = Gap, rowHeight = 0;
    for (const QString& path : arguments.mid(3)) {
        QSvgRenderer picture(path);
        if (!picture.isValid()) {
            std::fprintf(stderr, "%s cannot be drawn\n", qPrintable(path));
            return 1;
        }
        const QSizeF size = picture.viewBoxF().size() * scale;
        // A narrow picture still gets 90 pixels, to leave room for its name.
        const double cellWidth = std::max(size.width(), 90.0);
        // A picture wider than the sheet stays in the row it would begin, so no empty row arises.
        // With widths of 500, three stand at 16, 532 and 1048; the fourth would end at 2064, past
        // 1584, and wraps.
        if (x > Gap && x + cellWidth > SheetWidth - Gap) {
            x = Gap;
            y += rowHeight + LabelHeight + Gap;
            rowHeight = 0;
        }
        cells.push_back({path, size, {x, y}});
        x += cellWidth + Gap;
        rowHeight = std::max(rowHeight, size.height());
    }

    // `y` is still the top of the last row, whose height has to be added.
    QImage sheet(SheetWidth, int(y + rowHeight + LabelHeight + Gap), QImage::Format_ARGB32_Premultiplied);
    sheet.fill(QColor(6, 73, 59));
    QPainter painter(&sheet);
    painter.setRenderHint(QPainter::Antialiasing);
    for (const Cell& cell : cells) {
        QSvgRenderer picture(cell.path);
        picture.render(&painter, QRectF(cell.at, cell.size));
        painter.setPen(Qt::white);
        // The point is the text's baseline, 14 pixels below the picture.
        painter.drawText(QPointF(cell.at.x(), cell.at.y() + cell.size.height() + LabelHeight - 4),
                         QFileInfo(cell.path).completeBaseName());
    }
    painter.end();
    return sheet.save(arguments[1]) ? 0 : 1;
}
