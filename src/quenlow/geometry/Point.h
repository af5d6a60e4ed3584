#pragma once

#include <QPointF>
#include <QString>

#include <limits>
#include <vector>

class QLineF;

namespace Quenlow {

struct Rect;

/// A place on the screen, in units of the logical window: from its top left corner to the right and down.
struct Point {
    double X = 0;
    double Y = 0;

    constexpr Point() = default;
    constexpr Point(double x, double y) : X(x), Y(y) {}
    constexpr Point(QPointF point) : X(point.x()), Y(point.y()) {}

    static constexpr Point Zero() { return {}; }
    /// Stands for "no place".
    static constexpr Point Empty() { return {Infinity, Infinity}; }
    constexpr bool IsEmpty() const { return X == Infinity && Y == Infinity; }

    constexpr QPointF Native() const { return {X, Y}; }

    /// The distance from the origin.
    double Magnitude() const;
    constexpr Point Scale(double scale) const { return IsEmpty() ? *this : Point(X * scale, Y * scale); }
    /// The nearest place inside the rectangle.
    Point Within(const Rect& bounds) const;
    /// The place that lies the fraction `step` of the way along.
    static Point Lerp(Point from, Point to, double step);
    /// Lines between the points, taken two by two; one that is left over is joined to the first.
    static std::vector<QLineF> ConvertToNativeLineSegments(const std::vector<Point>& points);

    QString ToString() const;

    friend constexpr Point operator+(Point a, Point b) { return {a.X + b.X, a.Y + b.Y}; }
    friend constexpr Point operator-(Point a, Point b) { return {a.X - b.X, a.Y - b.Y}; }
    friend constexpr Point operator*(Point a, Point b) { return {a.X * b.X, a.Y * b.Y}; }
    /// Places that agree to a hundredth of a unit are the same.
    friend bool operator==(Point a, Point b);

private:
    static constexpr double Infinity = std::numeric_limits<double>::infinity();
};

}
