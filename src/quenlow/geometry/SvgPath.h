#pragma once

#include "geometry/Rect.h"

#include <QString>

#include <optional>
#include <vector>

namespace Quenlow {

/// A piece of a path: two control points and the end point of a curve that begins where the last piece ended. A
/// straight line has its end point three times.
struct BezierSegment {
    Point Point1, Point2, Point3;

    BezierSegment(Point point1, Point point2, Point point3) : Point1(point1), Point2(point2), Point3(point3) {}
    explicit BezierSegment(Point end) : BezierSegment(end, end, end) {}

    /// The place on the curve after the share `step` of its way.
    Point CalcPoint(Point start, double step) const;
};

struct BezierPathInfo {
    Point Start;
    std::vector<BezierSegment> Segments;
    /// Covers all points, those that only bend the curves included.
    Rect Bounds = Rect::Empty();
    bool IsClosed = false;
};

/// Reads the outline of a vector drawing, such as "M10,10 L20,10 L20,20 Z": moves, lines, curves and closes.
class SvgPath {
public:
    /// Nothing when the text draws nothing. Numbers that can't be read are logged and count as 0; a command with too
    /// few numbers is logged and skipped.
    static std::optional<BezierPathInfo> Parse(const QString& text);

private:
    void Run(QChar command, const std::vector<double>& numbers);
    void MoveTo(Point point, bool relative);
    void LineTo(Point point);
    void Curve(const std::vector<double>& numbers, Point origin);
    void Include(Point point);
    void CloseWhereItBegan();

    BezierPathInfo _path;
    Point _last;
    bool _sawClose = false;
    bool _movedRelatively = false;
    /// A second relative move leaves the path open.
    bool _staysOpen = false;
};

}
