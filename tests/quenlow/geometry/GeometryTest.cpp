#include "framework/Cell.h"
#include "geometry/NumberRange.h"
#include "geometry/NumberUtils.h"
#include "geometry/PointUtils.h"
#include "geometry/Rect.h"
#include "geometry/RectUtils.h"

#include <gtest/gtest.h>

#include <QLineF>

#include <cmath>
#include <numbers>
#include <set>

using namespace Quenlow;

namespace {

constexpr double Infinity = std::numeric_limits<double>::infinity();

template <class Value>
void ExpectSame(const Value& expected, const Value& actual) {
    EXPECT_TRUE(expected == actual) << "expected " << qPrintable(expected.ToString()) << ", got "
                                    << qPrintable(actual.ToString());
}

}

TEST(Geometry, ValuesAreTheSameWithinTheirTolerance) {
    EXPECT_EQ(Point(0.004, 1), Point(0.001, 1));
    EXPECT_EQ(Point(-0.009, 0), Point(0.009, 0));
    EXPECT_NE(Point(0.02, 0), Point(0.01, 0));
    EXPECT_NE(Size(0.004, 1), Size(0.001, 1));
    EXPECT_EQ(Size(0.0004, 1), Size(0.0001, 1));
    EXPECT_NE(Rect(0, 0, 5, 5), Rect(0, 0, 5, 5.002));
    EXPECT_NE(Padding(1, 2, 3, 4), Padding(1, 2, 4, 4));
    EXPECT_EQ(Point(1e12, 0), Point(1e13, 0)) << "what is out of reach is equally far";
    EXPECT_EQ(Point(std::nan(""), 0), Point(0, 0));
}

TEST(Geometry, EmptyIsNoValueOfItsOwnKind) {
    EXPECT_EQ(Point::Empty(), Point::Empty());
    EXPECT_EQ(Size::Empty(), Size::Empty());
    EXPECT_NE(Size::Empty(), Size());
    EXPECT_NE(Size::Empty(), Size(-1e300, -1e300));
    EXPECT_NE(Rect::Empty(), Rect(1e300, 1e300, -1e300, -1e300));
    EXPECT_FALSE(Point(Infinity, 5).IsEmpty());

    EXPECT_TRUE(Point::Empty().Scale(0).IsEmpty());
    EXPECT_TRUE(Point::Lerp({0, 0}, Point::Empty(), 0).IsEmpty());
    EXPECT_TRUE(Point(1, 1).Within(Rect::Empty()).IsEmpty());
    EXPECT_TRUE(Rect(0, 0, 5, 5).Within(Rect::Empty()).IsEmpty());
    EXPECT_EQ(Size::Empty().Native(), QSizeF(0, 0));
    EXPECT_EQ(Rect::Empty().Native(), QRectF(0, 0, 0, 0));
    EXPECT_EQ(Padding::Empty().Native(), QMargins());
    EXPECT_EQ(Padding::Empty().Width(), 0);
    ExpectSame(Padding(3), Padding::Empty() + Padding(3));
    ExpectSame(Padding(3), Padding::Empty() - Padding(3));
    ExpectSame(Padding(3), Padding(3) - Padding::Empty());
}

TEST(Geometry, RectanglesCombine) {
    const struct {
        Rect a, b, common, both;
        bool touch;
    } cases[] = {
        {{0, 0, 10, 10}, {5, 6, 10, 10}, {5, 6, 5, 4}, {0, 0, 15, 16}, true},
        {{0, 0, 10, 10}, {10, 0, 5, 10}, {10, 0, 0, 10}, {0, 0, 15, 10}, true},
        {{0, 0, 10, 10}, {0, 10, 10, 5}, Rect::Empty(), {0, 0, 10, 15}, true},
        {{0, 0, 10, 10}, {20, 0, 5, 5}, Rect::Empty(), {0, 0, 25, 10}, false},
    };
    for (const auto& [a, b, common, both, touch] : cases) {
        Rect intersection = a;
        intersection.Intersect(b);
        ExpectSame(common, intersection);
        ExpectSame(both, Rect::Union(a, b));
        EXPECT_EQ(touch, a.IntersectsWith(b));
        EXPECT_EQ(touch, b.IntersectsWith(a));
    }
    ExpectSame(Rect(1, 2, 3, 4), Rect::Union(Rect::Empty(), {1, 2, 3, 4}));
    ExpectSame(Rect(1, 2, 3, 4), Rect::Union({0, 0, -1, 5}, {1, 2, 3, 4}));
    Rect grown(0, 0, 1, 1);
    grown.Union(Point(-2, 5));
    ExpectSame(Rect(-2, 0, 3, 5), grown);

    EXPECT_TRUE(Rect(0, 0, 10, 10).Contains(Rect(5, 5, 5, 5)));
    EXPECT_FALSE(Rect(0, 0, 10, 10).Contains(Rect(5, 5, 6, 5)));
    EXPECT_FALSE(Rect(0, 0, 10, 10).Contains(Point(5, 10.5)));
}

TEST(Geometry, RectanglesFitIntoOthers) {
    const Rect page(10, 20, 100, 50);
    ExpectSame(Rect(6, 5, 108, 80), page.InflateRect(4, 15));
    ExpectSame(Rect(14, 23, 90, 40), page.PaddedBounds({4, 3, 6, 7}));
    ExpectSame(Rect(10, 23, 100, 40), page.PaddedBounds({60, 3, 40, 7}));
    ExpectSame(page, page.PaddedBounds(Padding::Empty()));
    ExpectSame(Rect(0, 0, 10, 10), Rect(0, 0, 10, 10).PaddedBounds(Padding(5)));
    ExpectSame(Rect(4, 4, 2, 2), Rect(0, 0, 10, 10).PaddedBounds(Padding(4)));

    ExpectSame(Rect(10, 20, 20, 10), page.JustifiedBounds({20, 10}, BoundsJustify::TopLeft));
    ExpectSame(Rect(90, 40, 20, 10), page.JustifiedBounds({20, 10}, BoundsJustify::MiddleRight));
    ExpectSame(Rect(50, 60, 20, 10), page.JustifiedBounds({20, 10}, BoundsJustify::BottomCenter));

    ExpectSame(page, page.ScaledBounds(2));
    ExpectSame(Rect(35, 32.5, 50, 25), page.ScaledBounds(0.5));

    ExpectSame(Rect(0, 0, 10, 10), Rect(-5, 0, 20, 10).Within({0, 0, 10, 10}));
    ExpectSame(Rect(80, 20, 30, 10), Rect(95, 0, 30, 10).Within(page));
    ExpectSame(Point(110, 20), Point(500, -3).Within(page));

    EXPECT_EQ(RectUtils::ScaleToFit(200, 100), 0.5);
    EXPECT_EQ(RectUtils::ScaleToFit(50, 100), 1);
    EXPECT_EQ(RectUtils::ScaleToFit(0, 0), 1);
}

TEST(Geometry, RectanglesAreReadFromText) {
    const std::pair<const char*, Rect> cases[] = {
        {"1.5, 2 ,-3,4", {1.5, 2, -3, 4}}, {"1,2,x,4", {1, 2, 0, 0}}, {"1,2,3", {}}, {"", {}}};
    for (const auto& [text, expected] : cases)
        ExpectSame(expected, Rect::ParseRect(text));
}

TEST(Geometry, AnglesStartAtTheTopAndRunClockwise) {
    ExpectSame(Point(0, -10), PointUtils::CirclePoint({}, 10, 0));
    ExpectSame(Point(10, 0), PointUtils::CirclePoint({}, 10, NumberUtils::DegreesToRadians(90)));
}

TEST(Geometry, LinesJoinPointsTwoByTwo) {
    const std::vector<QLineF> lines = Point::ConvertToNativeLineSegments({{0, 0}, {1, 2}, {3, 4}});
    EXPECT_EQ(lines, (std::vector<QLineF>{{0, 0, 1, 2}, {3, 4, 0, 0}}));
}

TEST(Geometry, CellsAreComparedByTheirPlaceInTheGrid) {
    EXPECT_EQ(Cell(1, 2), Cell({0, 0, 5, 5}, 1, 2));
    EXPECT_NE(Cell(1, 2), Cell(2, 1));
}

TEST(Numbers, StayWithinLimits) {
    EXPECT_EQ(NumberUtils::RangeCheck(5, 10, 0), 10);
    EXPECT_EQ(NumberUtils::RangeCheck(-3, 0, 7), 0);
    EXPECT_EQ(NumberUtils::RangeCheck(0.5, 0, 1), 0.5);
    EXPECT_EQ(NumberUtils::Truncate(-1.9), -1);
    EXPECT_EQ(NumberUtils::Truncate(Infinity), std::numeric_limits<int>::max());
    EXPECT_EQ(NumberUtils::Truncate(-Infinity), std::numeric_limits<int>::min());
    EXPECT_EQ(NumberUtils::ActualModulo(-1, 5), 4);
    EXPECT_EQ(NumberUtils::ActualModulo(-5, 5), 0);
    EXPECT_EQ(NumberUtils::ActualModulo(7, 5), 2);
}

TEST(Numbers, RangesHoldBothTheirEnds) {
    EXPECT_EQ(NumberRange(5, 2), NumberRange(5, 5));
    EXPECT_EQ(NumberRange(-10, 5).NumDigits(), 3);
    EXPECT_EQ(NumberRange(3, 6).Check(9), 6);
    EXPECT_TRUE(NumberRange(3, 6).Contains(6));

    const std::vector<int> values = NumberRange(-2, 7).GetRandomValues();
    EXPECT_EQ(values.size(), 10u);
    EXPECT_EQ(std::set(values.begin(), values.end()), (std::set{-2, -1, 0, 1, 2, 3, 4, 5, 6, 7}));

    const std::vector<int> many = NumberRange(0, std::numeric_limits<int>::max()).GetRandomValues();
    EXPECT_EQ(many.size(), 32768u);
    EXPECT_EQ(*std::max_element(many.begin(), many.end()), 32767);
}

TEST(Numbers, ChanceIsFairAndRepeatsFromASeed) {
    const auto draw = [] {
        Random::Seed(7);
        std::vector<int> counts(4);
        for (int i = 0; i < 4000; ++i)
            ++counts.at(Random::Next(4));
        return counts;
    };
    const std::vector<int> counts = draw();
    for (int count : counts)
        EXPECT_NEAR(count, 1000, 150);
    EXPECT_EQ(counts, draw());

    std::set<int> between;
    for (int i = 0; i < 200; ++i) {
        between.insert(Random::Between(-1, 1));
        const double fraction = Random::NextDouble();
        EXPECT_TRUE(fraction >= 0 && fraction < 1);
    }
    EXPECT_EQ(between, (std::set{-1, 0, 1}));
    EXPECT_EQ(Random::Next(0), 0);
}
