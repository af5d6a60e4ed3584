/*
 * Writes a size as text and compares two of them cut to thousandths, where an empty size equals
 * only another empty one.
 */
#include "geometry/Size.h"

#include "geometry/NumberUtils.h"

namespace Quenlow {

QString Size::ToString() const {
    if (IsEmpty())
        return QStringLiteral("Size: Empty");
    return QStringLiteral("Size: Width=%1, Height=%2").arg(Width, 0, 'g', 15).arg(Height, 0, 'g', 15);
}

bool operator==(Size a, Size b) {
    if (a.IsEmpty() || b.IsEmpty())
        return a.IsEmpty() && b.IsEmpty();
    return NumberUtils::Same(a.Width, b.Width, 1000) && NumberUtils::Same(a.Height, b.Height, 1000);
}

}
