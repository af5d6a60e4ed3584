#pragma once

#include "geometry/Size.h"

#include <QMargins>
#include <QMarginsF>

namespace Quenlow {

/// How far the content of a rectangle keeps away from each of its sides.
struct Padding {
    double Left = 0;
    double Top = 0;
    double Right = 0;
    double Bottom = 0;

    constexpr Padding() = default;
    constexpr Padding(double left, double top, double right, double bottom)
        : Left(left), Top(top), Right(right), Bottom(bottom) {}
    constexpr Padding(double horizontal, double vertical) : Padding(horizontal, vertical, horizontal, vertical) {}
    constexpr explicit Padding(double padding) : Padding(padding, padding) {}
    constexpr explicit Padding(Size size) : Padding(size.Width, size.Height) {}
    constexpr Padding(QMarginsF margins) : Padding(margins.left(), margins.top(), margins.right(), margins.bottom()) {}

    /// Stands for "no padding given" and counts as none.
    static constexpr Padding Empty() { return {Infinity, Infinity, -Infinity, -Infinity}; }
    constexpr bool IsEmpty() const {
        return Left == Infinity && Top == Infinity && Right == -Infinity && Bottom == -Infinity;
    }

    constexpr double Width() const { return IsEmpty() ? 0 : Left + Right; }
    constexpr double Height() const { return IsEmpty() ? 0 : Top + Bottom; }

    /// In whole units, each side cut off.
    QMargins Native() const;

    QString ToString() const;

    /// Adding or taking away an empty padding changes nothing, and an empty one becomes the other.
    friend Padding operator+(const Padding& a, const Padding& b);
    friend Padding operator-(const Padding& a, const Padding& b);
    friend bool operator==(const Padding& a, const Padding& b);

private:
    static constexpr double Infinity = std::numeric_limits<double>::infinity();
};

}
