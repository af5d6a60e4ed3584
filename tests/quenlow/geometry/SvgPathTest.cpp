#include "geometry/SvgPath.h"
#include "Stage.h"

#include <gtest/gtest.h>

namespace Quenlow {

TEST(SvgPath, ReadsMovesLinesAndCurves) {
    struct Case {
        const char* text;
        size_t segments;
        Point start, end;
        Rect bounds;
        bool closed;
    };
    const Case cases[] = {
        {"M10,10 L20,10 L20,20 Z", 2, {10, 10}, {20, 20}, {10, 10, 10, 10}, true},
        {"M10,10 l5-5", 1, {10, 10}, {15, 5}, {10, 5, 5, 6}, false},
        {"M0,0 C1,2 3,4 5,6", 1, {0, 0}, {5, 6}, {0, 0, 5, 6}, false},
        {"M5,5 L5,10 L5,5", 2, {5, 5}, {5, 5}, {5, 5, 1, 5}, true},
        {"M1,1 H4 v3 h-1", 3, {1, 1}, {3, 4}, {1, 1, 3, 3}, false},
        {"M0,2 L30e-1,4", 1, {0, 2}, {3, 4}, {0, 2, 3, 2}, false},
    };
    for (const Case& c : cases) {
        const std::optional<BezierPathInfo> path = SvgPath::Parse(c.text);
        ASSERT_TRUE(path) << c.text;
        ASSERT_EQ(path->Segments.size(), c.segments) << c.text;
        EXPECT_EQ(path->Start, c.start) << c.text;
        EXPECT_EQ(path->Segments.back().Point3, c.end) << c.text;
        EXPECT_EQ(path->Bounds, c.bounds) << c.text << ": " << qPrintable(path->Bounds.ToString());
        EXPECT_EQ(path->IsClosed, c.closed) << c.text;
    }
    EXPECT_FALSE(SvgPath::Parse(""));
    EXPECT_EQ(SvgPath::Parse("M3,4")->Bounds, Rect(3, 4, 1, 1));
    const BezierSegment curve({0, 1}, {1, 1}, {1, 0});
    EXPECT_EQ(curve.CalcPoint({0, 0}, 0.5), Point(0.5, 0.75));
}

TEST(SvgPath, GoesOnAfterWhatItCannotRead) {
    Stage stage;
    EXPECT_EQ(SvgPath::Parse("M1.2.3,4 L5 L6,7")->Segments.size(), 1u) << "a line needs two numbers";
    EXPECT_TRUE(stage.ErrorLog().contains("1.2.3,4 : 1.2.3"));
    EXPECT_TRUE(stage.ErrorLog().contains("too few numbers"));
}

}
