/*
 * Turns path text into Bézier segments, a bounding box and a closed flag. The text is cut into one
 * command character and the run of number characters after it; the run becomes doubles, and the
 * command then appends to the path and advances `_last`, the point that the next command starts
 * from. Straight lines and curves end up in the same segment list. Whether the path is closed is
 * settled after the last command, because it depends on all the moves and closes that were seen.
 */
#include "geometry/SvgPath.h"

#include "files/Error.h"
#include "geometry/NumberUtils.h"

#include <QLocale>

#include <algorithm>
#include <cmath>

namespace Quenlow {

namespace {

bool BelongsToNumbers(QChar character) {
    return QStringLiteral("0123456789,-.eE ").contains(character);
}

/// Where the first number of the text ends: at a comma, a blank, or the minus sign of the next one.
qsizetype EndOfNumber(const QString& text) {
    // Starts at 1, so that a leading minus stays part of its own number and the result is at least
    // 1. "10-20" ends at 2, while "1e-5" runs to its end because its minus follows an e.
    for (qsizetype i = 1; i < text.size(); ++i) {
        const bool isExponent = i > 1 && text[i - 1].toLower() == 'e';
        if (text[i] == ',' || text[i] == ' ' || (text[i] == '-' && !isExponent))
            return i;
    }
    return text.size();
}

std::vector<double> ReadNumbers(const QString& text) {
    std::vector<double> numbers;
    for (QString rest = text.trimmed(); !rest.isEmpty();) {
        const qsizetype end = EndOfNumber(rest);
        const QString piece = rest.left(end);
        bool isNumber = false;
        numbers.push_back(QLocale::c().toDouble(piece, &isNumber));
        // A comma or blank is skipped together with the number, but a minus has to stay, since it
        // is the sign of the next one: "10-20,5" gives 10, -20 and 5.
        const bool isLast = end == rest.size(), hasSeparator = !isLast && rest[end] != '-';
        // 1: a number that the sign of the next one ends, 2: one before a separator, 3: the last one.
        if (!isNumber)
            Error::WriteLine(QStringLiteral("SVGUtils.ParceNumbers %1 error: ")
                                 .arg(isLast         ? 3
                                      : hasSeparator ? 2
                                                     : 1) +
                             text.trimmed() + " : " + piece);
        rest = rest.mid(end + hasSeparator).trimmed();
    }
    return numbers;
}

/// How many numbers a command can't do without.
size_t Needs(QChar command) {
    // Z and unknown letters need nothing; the latter pass the check in `Run` and match no branch
    // there.
    return command == 'C' ? 6 : command == 'M' || command == 'L' ? 2 : command == 'H' || command == 'V' ? 1 : 0;
}

// Compares truncated coordinates, because sums of relative steps can miss the exact starting point
// by a rounding error.
bool SamePlace(Point a, Point b) {
    return NumberUtils::Truncate(a.X) == NumberUtils::Truncate(b.X) &&
           NumberUtils::Truncate(a.Y) == NumberUtils::Truncate(b.Y);
}

}

// The four weights add up to 1; at 0.5 they are 0.125, 0.375, 0.375 and 0.125. A straight line,
// whose three points are equal, is therefore not run through evenly: at 0.5 it is already 87.5% of
// the way.
Point BezierSegment::CalcPoint(Point start, double step) const {
    const double left = 1 - step;
    return start.Scale(left * left * left) + Point1.Scale(3 * left * left * step) +
           Point2.Scale(3 * left * step * step) + Point3.Scale(step * step * step);
}

std::optional<BezierPathInfo> SvgPath::Parse(const QString& text) {
    SvgPath path;
    const QString trimmed = text.trimmed();
    for (qsizetype i = 0; i < trimmed.size();) {
        qsizetype end = i + 1;
        while (end < trimmed.size() && BelongsToNumbers(trimmed[end]))
            ++end;
        // For "M10,10 L20,10" the first round hands over M with "10,10 " and goes on at the L.
        path.Run(trimmed[i], ReadNumbers(trimmed.mid(i + 1, end - i - 1)));
        i = end;
    }
    path.CloseWhereItBegan();
    if (path._path.Segments.empty() && path._path.Start == Point::Zero())
        return {};
    return path._path;
}

void SvgPath::Run(QChar command, const std::vector<double>& numbers) {
    const QChar kind = command.toUpper();
    const bool relative = command.isLower();
    if (numbers.size() < Needs(kind)) {
        Error::WriteLine(QStringLiteral("SvgPath: too few numbers after ") + command);
        return;
    }
    // Absolute commands count from zero, so both kinds share the same sums. From (10,10), "h5"
    // leads to (15,10) and "H5" to (5,10); the other coordinate comes from `_last` in either case.
    const Point origin = relative ? _last : Point::Zero();
    if (kind == 'M')
        MoveTo(origin + Point(numbers[0], numbers[1]), relative);
    else if (kind == 'L')
        LineTo(origin + Point(numbers[0], numbers[1]));
    else if (kind == 'H')
        LineTo({origin.X + numbers[0], _last.Y});
    else if (kind == 'V')
        LineTo({_last.X, origin.Y + numbers[0]});
    else if (kind == 'C')
        Curve(numbers, origin);
    else if (kind == 'Z')
        _path.IsClosed = _sawClose = !_path.Segments.empty();
}

void SvgPath::MoveTo(Point point, bool relative) {
    // Must come before the next line, or the first relative move would already count as the
    // second.
    _staysOpen |= relative && _movedRelatively;
    _movedRelatively |= relative;
    _path.IsClosed = false;
    _path.Start = _last = point;
    Include(point);
}

void SvgPath::LineTo(Point point) {
    _path.Segments.emplace_back(point);
    _last = point;
    Include(point);
}

void SvgPath::Curve(const std::vector<double>& numbers, Point origin) {
    std::vector<Point> points;
    for (size_t i = 0; i + 1 < numbers.size(); i += 2) {
        // All points of a relative curve count from where the curve begins, not from each other,
        // so `_last` may change only after the loop. The three points used below exist because
        // `Run` has checked for six numbers.
        points.push_back(origin + Point(numbers[i], numbers[i + 1]));
        Include(points.back());
    }
    _path.Segments.emplace_back(points[0], points[1], points[2]);
    _last = points.back();
}

void SvgPath::Include(Point point) {
    if (std::isnan(point.X) || std::isnan(point.Y))
        return;
    // A first point (10,10) starts the box as {10, 10, 1, 1}; later ones widen it.
    if (_path.Bounds.IsEmpty())
        _path.Bounds = {point.X, point.Y, 1, 1};
    else
        _path.Bounds.Union(point);
}

void SvgPath::CloseWhereItBegan() {
    // "M0,0 L10,0 L0,0" is closed without a Z. After a Z that closed something this guess is off,
    // so a later move, which resets `IsClosed`, leaves the path open.
    if (!_sawClose && !_staysOpen && !_path.Segments.empty() && SamePlace(_last, _path.Start))
        _path.IsClosed = true;
}

}
