#include "engine/Font.h"

#include <algorithm>
#include <cmath>

namespace Quenlow::Engine {

QFont Font::At(double size, bool bold, bool italic) const {
    QFont font(_family);
    font.setPixelSize(std::max(1, int(std::lround(size))));
    font.setBold(bold);
    font.setItalic(italic);
    // Unhinted letters keep their widths at every scale, so that lines break alike on every screen.
    font.setHintingPreference(QFont::PreferNoHinting);
    font.setStyleStrategy(QFont::PreferAntialias);
    return font;
}

}
