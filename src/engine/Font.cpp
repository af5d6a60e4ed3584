/*
 * Keeps the family name of a typeface, either registered with Qt from a file's bytes or named as
 * one of the system, and builds a QFont from it on request. One of the two Init methods must have
 * run before At.
 */
#include "engine/Font.h"

#include <QFontDatabase>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace Quenlow::Engine {

void Font::Init(const QByteArray& file, const QString& name) {
    const int id = QFontDatabase::addApplicationFontFromData(file);
    // Qt answers with a negative id when it can't read the data; that ends in the same exception
    // as a file without families.
    const QStringList families = id < 0 ? QStringList() : QFontDatabase::applicationFontFamilies(id);
    if (families.isEmpty())
        throw std::runtime_error("not a typeface: " + name.toStdString());
    _family = families.first();
}

void Font::Init(const QString& systemFamily) {
    _family = systemFamily;
    _ofSystem = true;
}

QFont Font::At(double size, bool bold, bool italic) const {
    QFont font(_family);
    // Rounded to whole pixels and at least 1, as Qt refuses a pixel size of 0: 0.3 becomes 1, 23.5
    // becomes 24.
    font.setPixelSize(std::max(1, int(std::lround(size))));
    font.setBold(bold);
    font.setItalic(italic);
    // Unhinted letters keep their widths at every scale, so that lines break alike on every screen.
    font.setHintingPreference(QFont::PreferNoHinting);
    font.setStyleStrategy(QFont::PreferAntialias);
    return font;
}

}
