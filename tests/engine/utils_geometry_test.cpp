/*
 * Checks the geometry helpers against values that can be worked out by hand: number ranges,
 * angles, lines, rectangles and paths. Many cases sit on the edge of what a helper accepts, such
 * as an empty range, a line without length or a rectangle without width, and pin the fallback that
 * callers get. Y grows downwards for rectangles, while AngleToVector2 and Heading measure their
 * angle from the positive y axis towards positive x.
 */
#include "engine/core/util/utils_geometry.h"

#include <gtest/gtest.h>

using namespace engine;
using base::Rect;
using base::Vector2;

namespace
{

TEST(Geometry, MapsRanges)
{
    EXPECT_FLOAT_EQ(Utils::MapFromToRange(5, 0, 10, 100, 200), 150);
    EXPECT_FLOAT_EQ(Utils::GetRatio(15, 0, 10), 1);
    // A range without length gives 0 instead of a division by zero.
    EXPECT_FLOAT_EQ(Utils::GetRatio(15, 10, 10), 0);
    EXPECT_FLOAT_EQ(Utils::GaussianFunction(50), 1.5f);
    EXPECT_NEAR(Utils::GaussianFunction(500), 0.5f, 1e-6);
    EXPECT_FLOAT_EQ(Utils::NormalizeAndInvertByLimit(1, 4), 0.75f);
    EXPECT_FLOAT_EQ(Utils::NormalizeAndInvertByLimit(-1, 4), 1);
    EXPECT_FLOAT_EQ(Utils::NormalizeAndInvertByLimit(1, 0), 0);
    // Half of 5 is 2.5, which is one stride of 2 and a quarter of the next.
    EXPECT_FLOAT_EQ(Utils::LoopSequencePercentByStrideAndDistance(0.5f, 2, 5), 0.25f);
    EXPECT_EQ(Utils::ClampQuad(Quad(1e50), 0, 100), 100);
    EXPECT_EQ(Utils::ClampQuad(Quad(-2.9), -10, 100), -2);
    // The limits are compared before the number is turned into the smaller type, which couldn't
    // hold 1e50.
    EXPECT_EQ(Utils::ClampQuad(Quad(1e50), 0, std::numeric_limits<std::int64_t>::max()),
        std::numeric_limits<std::int64_t>::max());
    EXPECT_EQ(Utils::ClampQuad(Quad(1e50), 0, std::numeric_limits<float>::max()), std::numeric_limits<float>::max());
    for (const auto& [value, bits] : {std::pair(1, 1), std::pair(255, 8), std::pair(256, 9)})
        EXPECT_EQ(Utils::NumBitsRequiredToStoreInt(value), bits);
    EXPECT_EQ(Utils::MaxStorableIntValue(31), 2147483647);
    EXPECT_EQ(Utils::MaxStorableIntValue(32), 0);
}

TEST(Geometry, MeasuresLinesAndAngles)
{
    const Vector2 start{0, 0}, end{10, 0};
    EXPECT_EQ(Utils::ProjectOnSegment({15, 5}, start, end), end);
    EXPECT_EQ(Utils::ProjectOnSegment({-1, 5}, start, end), start);
    EXPECT_EQ(Utils::ProjectOnSegment({15, 5}, start, end, false), (Vector2{15, 0}));
    // The last argument keeps the nearest point on the segment: it is (10, 0), and (3, 4) away
    // from there is 5. The endless line would give 4.
    EXPECT_FLOAT_EQ(Utils::DistanceToLine(start, end, {13, 4}, true), 5);
    EXPECT_FLOAT_EQ(Utils::DistanceToLine(start, start, {3, 4}), 5);
    // The farthest corner decides: the square root of 2 is 1.41 and fits into 1.5. One unit wider,
    // the corner (2, 1) is 2.24 away.
    EXPECT_TRUE(Utils::IsRectInCircle({-1, -1, 2, 2}, {0, 0}, 1.5f));
    EXPECT_FALSE(Utils::IsRectInCircle({-1, -1, 3, 2}, {0, 0}, 1.5f));
    constexpr float right = 1.5707963f;
    EXPECT_EQ(Utils::AngleToVector2(0), (Vector2{0, 1}));
    EXPECT_EQ(Utils::AngleToVector2(right), (Vector2{1, 0}));
    EXPECT_EQ(Utils::RotatePoint({1, 0}, right), (Vector2{0, 1}));
    EXPECT_NEAR(Utils::ScaleAngle(45, 1, -1), -45, 1e-9);
    EXPECT_NEAR(Utils::Heading({1, -1}), 135, 1e-4);
    // NormalizeAngle stays from 0 up to but without 360, NormalizeAngleDelta above -180 up to 180.
    // Adding 360 to -1e-9 rounds to 360 in a float, which must still come out as 0.
    EXPECT_EQ(Utils::Project({3, 4}, {2, 0}), (Vector2{3, 0}));
    const std::tuple<float, float, float> angles[]
        = {{-90, 270, -90}, {360, 0, 0}, {900, 180, 180}, {-1e-9f, 0, 0}, {541, 181, -179}};
    for (const auto& [angle, normal, delta] : angles) {
        EXPECT_FLOAT_EQ(Utils::NormalizeAngle(angle), normal);
        EXPECT_FLOAT_EQ(Utils::NormalizeAngleDelta(angle), delta);
    }
}

TEST(Geometry, CutsAndJoinsRectangles)
{
    const Rect rect{0, 0, 10, 20}, empty{50, 50, 0, 5};
    // A rectangle without width doesn't count, so its place at 50, 50 can't stretch the result.
    EXPECT_EQ(Utils::MergeRect(empty, rect), rect);
    EXPECT_EQ(Utils::MergeRect(rect, empty), rect);
    EXPECT_EQ(Utils::MergeRect(empty, {}), Rect());
    EXPECT_EQ(Utils::MergeRect(rect, {-5, 5, 1, 1}), (Rect{-5, 0, 15, 20}));
    EXPECT_EQ(Utils::ClipRect(rect, {5, 5, 100, 100}), (Rect{5, 5, 5, 15}));
    // Rectangles that don't meet give a negative size: the right edge 10 minus the left edge 15.
    EXPECT_EQ(Utils::ClipRect(rect, {15, 0, 5, 5}).width, -5);
    EXPECT_EQ(Utils::ClampToRect({-5, 30}, rect), (Vector2{0, 20}));
    // One that is too low moves up by its overhang, 25 - 20 = 5. One that is too wide is cut to 10
    // and starts at the left edge.
    EXPECT_EQ(Utils::ClampRect({-5, 15, 4, 10}, rect), (Rect{0, 10, 4, 10}));
    EXPECT_EQ(Utils::ClampRect({5, 5, 50, 5}, rect), (Rect{0, 5, 10, 5}));
    // The second coordinate runs from the bottom up: 20 * (1 - 0.25) = 15.
    EXPECT_EQ(Utils::LerpUVRect(rect, {0.5f, 0.25f}), (Vector2{5, 15}));
    const Rect turned = Utils::TransformRect(rect, base::Matrix::RotationZ(1.5707963f));
    EXPECT_NEAR(turned.x, -20, 1e-4);
    EXPECT_NEAR(turned.width, 20, 1e-4);
    EXPECT_NEAR(turned.height, 10, 1e-4);
    EXPECT_FLOAT_EQ(Utils::FindScaleToFit(10, 20, 5, 5), 0.25f);
    // A side of zero or less sets no limit, and without a limit the scale is 1.
    EXPECT_FLOAT_EQ(Utils::FindScaleToFit(10, 20, 5, 0), 0.5f);
    EXPECT_FLOAT_EQ(Utils::FindScaleToFit(10, 20, 0, -1), 1);
}

TEST(Geometry, WalksAlongSmoothPaths)
{
    const std::vector<Vector2> corners{{0, 0}, {10, 0}, {10, 10}, {20, 10}};
    const auto path = Utils::GetSmoothPath(corners, 5);
    // Two curves of 5 points share the one between them: 5 + 5 - 1 = 9.
    ASSERT_EQ(path.size(), 9u);
    EXPECT_EQ(path.front(), corners.front());
    EXPECT_EQ(path[4], (Vector2{10, 5})); // the middle, where one curve becomes the next
    EXPECT_EQ(path.back(), corners.back());
    EXPECT_TRUE(Utils::GetSmoothPath(std::span(corners).first(2)).empty());
    EXPECT_FLOAT_EQ(Utils::GetPathLength(corners), 30);
    const auto three = std::span(corners).first(3);
    // The share counts points, not length: 0.5 * 3 = 1.5 is halfway from point 1 to point 2, and
    // 0.7 * 3 = 2.1 lies past the last point and is held there.
    EXPECT_EQ(Utils::GetPositionAlongPath(three, 0.5f), (Vector2{10, 5}));
    EXPECT_EQ(Utils::GetPositionAlongPath(three, 0.7f), (Vector2{10, 10}));
    EXPECT_EQ(Utils::GetPositionAlongPath(three, 1), (Vector2{10, 10}));
}

}
