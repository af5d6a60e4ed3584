/*
 * Measures, moves and compares points, and pairs them up into lines for Qt.
 */
#include "geometry/Point.h"

#include "geometry/NumberUtils.h"
#include "geometry/Rect.h"

#include <QLineF>

#include <cmath>

namespace Quenlow {

double Point::Magnitude() const {
    return std::hypot(X, Y);
}

Point Point::Within(const Rect& bounds) const {
    if (IsEmpty() || bounds.IsEmpty())
        return Empty();
    return {NumberUtils::RangeCheck(X, bounds.Left(), bounds.Right()),
            NumberUtils::RangeCheck(Y, bounds.Top(), bounds.Bottom())};
}

Point Point::Lerp(Point from, Point to, double step) {
    const Point way = to - from;
    // From a finite start, an empty target makes the way infinite and thus empty. The step isn't
    // limited: 2 goes as far again beyond the target.
    return way.IsEmpty() ? Empty() : from + way.Scale(step);
}

std::vector<QLineF> Point::ConvertToNativeLineSegments(const std::vector<Point>& points) {
    std::vector<QLineF> lines;
    for (size_t i = 0; i < points.size(); i += 2)
        lines.emplace_back(points[i].Native(), points[(i + 1) % points.size()].Native());
    return lines;
}

QString Point::ToString() const {
    return QStringLiteral("[Point: X=%1, Y=%2]").arg(X, 0, 'g', 15).arg(Y, 0, 'g', 15);
}

bool operator==(Point a, Point b) {
    // Infinite coordinates are capped to the same integer, so two empty points are equal without a
    // test of their own.
    return NumberUtils::Same(a.X, b.X, 100) && NumberUtils::Same(a.Y, b.Y, 100);
}

}
