/*
 * Converts, combines and compares paddings, with the infinite Empty() handled apart from real
 * numbers in all but ToString.
 */
#include "geometry/Padding.h"

#include "geometry/NumberUtils.h"

namespace Quenlow {

QMargins Padding::Native() const {
    // Truncate would turn the infinities into the largest and smallest integers instead of no
    // margin.
    if (IsEmpty())
        return {};
    return {NumberUtils::Truncate(Left), NumberUtils::Truncate(Top), NumberUtils::Truncate(Right),
            NumberUtils::Truncate(Bottom)};
}

QString Padding::ToString() const {
    return QStringLiteral("[Padding: Left=%1, Top=%2, Right=%3, Bottom=%4]")
        .arg(Left, 0, 'g', 15)
        .arg(Top, 0, 'g', 15)
        .arg(Right, 0, 'g', 15)
        .arg(Bottom, 0, 'g', 15);
}

Padding operator+(const Padding& a, const Padding& b) {
    // Infinity plus a number stays infinite, so without this test the sum would be empty too.
    if (a.IsEmpty())
        return b;
    if (b.IsEmpty())
        return a;
    return {a.Left + b.Left, a.Top + b.Top, a.Right + b.Right, a.Bottom + b.Bottom};
}

Padding operator-(const Padding& a, const Padding& b) {
    if (a.IsEmpty())
        return b;
    if (b.IsEmpty())
        return a;
    return {a.Left - b.Left, a.Top - b.Top, a.Right - b.Right, a.Bottom - b.Bottom};
}

bool operator==(const Padding& a, const Padding& b) {
    if (a.IsEmpty() || b.IsEmpty())
        return a.IsEmpty() && b.IsEmpty();
    // Cut, not rounded, to thousandths: 1.0004 and 1.0009 are the same, 0.9995 and 1 are not.
    return NumberUtils::Same(a.Left, b.Left, 1000) && NumberUtils::Same(a.Top, b.Top, 1000) &&
           NumberUtils::Same(a.Right, b.Right, 1000) && NumberUtils::Same(a.Bottom, b.Bottom, 1000);
}

}
