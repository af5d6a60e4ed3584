/// Draws a picture at a given size, for desktops that don't draw icons themselves.
/// Usage: icon PICTURE.svg PIXELS OUTPUT.png

#include <QGuiApplication>
#include <QImage>
#include <QPainter>
#include <QSvgRenderer>

#include <cstdlib>

int main(int argc, char** argv) {
    if (argc != 4)
        return 2;
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    QSvgRenderer drawing{QString(argv[1])};
    QImage picture(std::atoi(argv[2]), std::atoi(argv[2]), QImage::Format_ARGB32);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    drawing.render(&painter);
    painter.end();
    return drawing.isValid() && picture.save(argv[3]) ? 0 : 1;
}
