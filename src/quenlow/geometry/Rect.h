#pragma once

#include "geometry/BoundsJustify.h"
#include "geometry/Padding.h"
#include "geometry/Point.h"
#include "geometry/Size.h"

#include <QRectF>

namespace Quenlow {

/// A rectangle in units of the logical window. Its edges belong to it.
struct Rect {
    double X = 0;
    double Y = 0;
    double Width = 0;
    double Height = 0;

    constexpr Rect() = default;
    constexpr Rect(double x, double y, double width, double height) : X(x), Y(y), Width(width), Height(height) {}
    constexpr Rect(double width, double height) : Rect(0, 0, width, height) {}
    constexpr explicit Rect(Quenlow::Size size) : Rect(size.Width, size.Height) {}
    constexpr Rect(Point location, Quenlow::Size size) : Rect(location.X, location.Y, size.Width, size.Height) {}
    /// From one corner to the opposite one; width and height may become negative.
    constexpr Rect(Point from, Point to) : Rect(from.X, from.Y, to.X - from.X, to.Y - from.Y) {}
    constexpr Rect(const QRectF& rect) : Rect(rect.x(), rect.y(), rect.width(), rect.height()) {}

    /// Stands for "no rectangle".
    static constexpr Rect Empty() { return {Infinity, Infinity, -Infinity, -Infinity}; }
    constexpr bool IsEmpty() const {
        return X == Infinity && Y == Infinity && Width == -Infinity && Height == -Infinity;
    }

    constexpr QRectF Native() const { return IsEmpty() ? QRectF() : QRectF(X, Y, Width, Height); }

    constexpr double Left() const { return X; }
    constexpr double Top() const { return Y; }
    constexpr double Right() const { return X + Width; }
    constexpr double Bottom() const { return Y + Height; }
    constexpr Point TopLeft() const { return {Left(), Top()}; }
    constexpr Point TopRight() const { return {Right(), Top()}; }
    constexpr Point BottomLeft() const { return {Left(), Bottom()}; }
    constexpr Point BottomRight() const { return {Right(), Bottom()}; }
    constexpr Point Center() const { return {X + Width / 2, Y + Height / 2}; }

    constexpr Point Location() const { return {X, Y}; }
    void SetLocation(Point location);
    constexpr Quenlow::Size Size() const { return {Width, Height}; }
    void SetSize(Quenlow::Size size);

    bool Contains(Point point) const;
    bool Contains(const Rect& rect) const;
    /// True also for rectangles that only touch.
    bool IntersectsWith(const Rect& rect) const;

    /// Grows the rectangle by so much on each side.
    void Inflate(double width, double height);
    void Inflate(Quenlow::Size size) { Inflate(size.Width, size.Height); }
    void Offset(double x, double y);
    /// Keeps what both have in common; without any common height nothing is left.
    void Intersect(const Rect& rect);
    /// Grows to hold the other as well; an empty rectangle becomes the other.
    void Union(const Rect& rect);
    void Union(Point point);

    Rect InflateRect(double x, double y) const;
    Rect InflateRect(double amount) const { return InflateRect(amount, amount); }
    Rect OffsetRect(double x, double y) const;
    static Rect Union(Rect a, const Rect& b);
    /// What the padding leaves over. On an axis where it would leave less than one unit it isn't applied.
    Rect PaddedBounds(const Padding& padding) const;
    /// Something of the given size, put at a side, a corner or the middle of this rectangle.
    Rect JustifiedBounds(Quenlow::Size size, BoundsJustify justify) const;
    /// Shrunk about its centre; a scale above 1 changes nothing.
    Rect ScaledBounds(double scale) const;
    /// Moved, and shrunk where it must be, so that it lies inside the other.
    Rect Within(const Rect& bounds) const;

    /// Reads "x,y,width,height". What can't be read is logged and stays 0.
    static Rect ParseRect(const QString& text);
    QString ToString() const;

    /// Rectangles that agree to a thousandth of a unit are the same.
    friend bool operator==(const Rect& a, const Rect& b);

private:
    static constexpr double Infinity = std::numeric_limits<double>::infinity();
};

}
