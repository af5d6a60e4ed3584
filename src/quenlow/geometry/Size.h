#pragma once

#include <QSizeF>
#include <QString>

#include <limits>

namespace Quenlow {

/// A width and a height in units of the logical window.
struct Size {
    double Width = 0;
    double Height = 0;

    constexpr Size() = default;
    constexpr Size(double width, double height) : Width(width), Height(height) {}
    /// A square.
    constexpr explicit Size(double dimension) : Size(dimension, dimension) {}
    constexpr Size(QSizeF size) : Size(size.width(), size.height()) {}

    static constexpr Size Zero() { return {}; }
    /// Stands for "no size given".
    static constexpr Size Empty() { return {-Infinity, -Infinity}; }
    constexpr bool IsEmpty() const { return Width == -Infinity && Height == -Infinity; }

    constexpr QSizeF Native() const { return IsEmpty() ? QSizeF(0, 0) : QSizeF(Width, Height); }

    QString ToString() const;

    /// Sizes that agree to a thousandth of a unit are the same.
    friend bool operator==(Size a, Size b);

private:
    static constexpr double Infinity = std::numeric_limits<double>::infinity();
};

}
