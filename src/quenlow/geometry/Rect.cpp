/*
 * Does the arithmetic of rectangles kept as a corner and a size. Methods that combine edges work
 * out two opposite corners and build the rectangle anew from them. Inflate, Offset, Intersect and
 * the member Union change the rectangle itself, while InflateRect, OffsetRect and the static Union
 * return a changed one. The right edge of Empty() is infinity minus infinity, which is no number,
 * so some methods test for it before they calculate.
 */
#include "geometry/Rect.h"

#include "files/Error.h"
#include "geometry/NumberUtils.h"
#include "geometry/RectUtils.h"

#include <QStringList>

namespace Quenlow {

void Rect::SetLocation(Point location) {
    X = location.X;
    Y = location.Y;
}

void Rect::SetSize(Quenlow::Size size) {
    Width = size.Width;
    Height = size.Height;
}

bool Rect::Contains(Point point) const {
    // Comparisons with NaN fail, so an empty rectangle contains no point; neither does one with a
    // negative width or height.
    return X <= point.X && point.X <= Right() && Y <= point.Y && point.Y <= Bottom();
}

bool Rect::Contains(const Rect& rect) const {
    // Two opposite corners are enough, since the sides run along the axes.
    return Contains(rect.TopLeft()) && Contains(rect.BottomRight());
}

bool Rect::IntersectsWith(const Rect& rect) const {
    return !(rect.Right() < X || rect.X > Right() || rect.Bottom() < Y || rect.Y > Bottom());
}

// Negative amounts shrink, and nothing stops the size from falling below 0: a width of 10 inflated
// by -6 becomes -2.
void Rect::Inflate(double width, double height) {
    *this = {X - width, Y - height, Width + 2 * width, Height + 2 * height};
}

void Rect::Offset(double x, double y) {
    X += x;
    Y += y;
}

void Rect::Intersect(const Rect& rect) {
    const Point from{std::max(X, rect.X), std::max(Y, rect.Y)};
    const Point to{std::min(Right(), rect.Right()), std::min(Bottom(), rect.Bottom())};
    *this = to.X < from.X || to.Y <= from.Y ? Empty() : Rect(from, to);
}

void Rect::Union(const Rect& rect) {
    // Replaces any rectangle of negative size, not just Empty(), whose right edge would otherwise
    // spread NaN into the result. A size of 0 still counts as a place, so joining to a default
    // Rect always takes in the origin; start from Empty() to collect rectangles.
    if (!(Width >= 0 && Height >= 0)) {
        *this = rect;
        return;
    }
    *this = Rect(Point(std::min(X, rect.X), std::min(Y, rect.Y)),
                 Point(std::max(Right(), rect.Right()), std::max(Bottom(), rect.Bottom())));
}

void Rect::Union(Point point) {
    *this = Rect(Point(std::min(X, point.X), std::min(Y, point.Y)),
                 Point(std::max(Right(), point.X), std::max(Bottom(), point.Y)));
}

Rect Rect::InflateRect(double x, double y) const {
    Rect result = *this;
    result.Inflate(x, y);
    return result;
}

Rect Rect::OffsetRect(double x, double y) const {
    return {X + x, Y + y, Width, Height};
}

Rect Rect::Union(Rect a, const Rect& b) {
    a.Union(b);
    return a;
}

Rect Rect::PaddedBounds(const Padding& padding) const {
    // An empty padding has a Width() of 0 and would pass the tests below, but its infinite Left
    // would then be added to X.
    if (padding.IsEmpty())
        return *this;
    Rect result = *this;
    // Each axis is decided for itself: a width of 10 takes a total padding of 9, but with 9.5 both
    // X and Width stay as they are.
    if (padding.Width() <= Width - 1) {
        result.X += padding.Left;
        result.Width -= padding.Width();
    }
    if (padding.Height() <= Height - 1) {
        result.Y += padding.Top;
        result.Height -= padding.Height();
    }
    return result;
}

Rect Rect::JustifiedBounds(Quenlow::Size size, BoundsJustify justify) const {
    // The places are numbered row by row: on each axis there is a first, a middle and a last one.
    const auto shift = [](int place, double room) { return place == 0 ? 0 : place == 1 ? room / 2 : room; };
    // BottomCenter is 7, so 7 % 3 = 1 takes half the spare width and 7 / 3 = 2 all the spare
    // height. The order of BoundsJustify must therefore stay as it is. Something larger than the
    // rectangle has negative room and sticks out.
    return {X + shift(int(justify) % 3, Width - size.Width), Y + shift(int(justify) / 3, Height - size.Height),
            size.Width, size.Height};
}

Rect Rect::ScaledBounds(double scale) const {
    scale = NumberUtils::RangeCheck(scale, 0, 1);
    return RectUtils::Centered(Width * scale, Height * scale, *this);
}

Rect Rect::Within(const Rect& bounds) const {
    if (IsEmpty() || bounds.IsEmpty())
        return Empty();
    // The size is cut first, so that the upper limit for the corner doesn't fall below the lower
    // one. In bounds from 0 to 100, a width of 30 at X 90 moves to 70.
    const double width = std::min(Width, bounds.Width);
    const double height = std::min(Height, bounds.Height);
    return {NumberUtils::RangeCheck(X, bounds.X, bounds.Right() - width),
            NumberUtils::RangeCheck(Y, bounds.Y, bounds.Bottom() - height), width, height};
}

Rect Rect::ParseRect(const QString& text) {
    const auto fail = [&] { Error::WriteLine(QStringLiteral("ParseRect: error parsing string '%1'").arg(text)); };
    const QStringList parts = text.split(',');
    Rect result;
    if (parts.size() != 4) {
        fail();
        return result;
    }
    // Listed in the order of the text, which the loop relies on.
    double* const fields[] = {&result.X, &result.Y, &result.Width, &result.Height};
    for (int i = 0; i < 4; ++i) {
        bool isNumber = false;
        *fields[i] = parts[i].toDouble(&isNumber);
        // Fields read before the bad one keep their values: "5,6,x,8" gives 5, 6, 0, 0.
        if (!isNumber) {
            fail();
            break;
        }
    }
    return result;
}

QString Rect::ToString() const {
    return QStringLiteral("[Rect: X=%1, Y=%2, Width=%3, Height=%4]")
        .arg(X, 0, 'g', 15)
        .arg(Y, 0, 'g', 15)
        .arg(Width, 0, 'g', 15)
        .arg(Height, 0, 'g', 15);
}

bool operator==(const Rect& a, const Rect& b) {
    // Tested first because Same caps large values, so infinite and merely huge ones would look
    // alike.
    if (a.IsEmpty() || b.IsEmpty())
        return a.IsEmpty() && b.IsEmpty();
    return NumberUtils::Same(a.X, b.X, 1000) && NumberUtils::Same(a.Y, b.Y, 1000) &&
           NumberUtils::Same(a.Width, b.Width, 1000) && NumberUtils::Same(a.Height, b.Height, 1000);
}

}
