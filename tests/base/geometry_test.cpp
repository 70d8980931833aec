/*
 * Checks matrices, vectors and rectangles against values worked out by hand and against each
 * other. Random transforms come from a fixed seed, so a failure repeats. Those results are
 * compared within a tolerance, while the fixed examples rely on the types' own equality.
 */
#include "base/matrix.h"
#include "base/random.h"
#include "base/rect.h"

#include <gtest/gtest.h>

using namespace base;

namespace
{

TEST(Matrix, TakesAPointThereAndBack)
{
    SeededRandom random(2);
    const auto any = [&] { return random.NextFloat(-3, 3); };
    for (int i = 0; i < 200; ++i) {
        // The first scale lies between 1 and 7 and the second between -7 and -1, so none is near
        // zero and the matrix can be inverted, mirrored as it is.
        const Vector3 position{any(), any(), any()}, scale{any() + 4, any() - 4, 1}, point{any(), any(), any()};
        const float angle = any();
        const Matrix there = Matrix::FromTransform(position, angle, scale);
        const Vector3 moved = there.Apply(point);
        // The rightmost factor acts first: the point is scaled, then turned, then moved.
        const Vector3 again
            = (Matrix::Translation(position) * Matrix::RotationZ(angle) * Matrix::Scaling(scale)).Apply(point);
        const Vector3 back = there.Inverse().Apply(moved);
        for (const auto& [a, b] : {std::pair(moved, again), std::pair(back, point)}) {
            ASSERT_NEAR(a.x, b.x, 1e-4);
            ASSERT_NEAR(a.y, b.y, 1e-4);
            ASSERT_NEAR(a.z, b.z, 1e-4);
        }
    }
    // A scale of zero cannot be undone; the inverse then takes points to zero instead of dividing
    // by it.
    EXPECT_EQ(Matrix::Scaling({0, 1, 1}).Inverse().Apply({5, 5, 5}), Vector3());
    // A quarter turn takes x to y.
    EXPECT_EQ(Matrix::RotationZ(1.5707963f).Apply({1, 0, 0}), Vector3(0, 1, 0));
}

TEST(Vector, IsEqualToWhatLiesClose)
{
    EXPECT_EQ((Vector2{1, 1}), (Vector2{1.000005f, 1}));
    EXPECT_FALSE((Vector2{1, 1} == Vector2{1.00002f, 1}));
    EXPECT_EQ((Vector2{3, -4}.Normalized()), (Vector2{0.6f, -0.8f}));
    EXPECT_EQ(Vector2().Normalized(), Vector2());
}

TEST(Rect, HoldsItsFirstCornerButNotItsLast)
{
    const Rect rect{1, 2, 3, 4};
    EXPECT_TRUE(rect.Contains({1, 2}));
    EXPECT_FALSE(rect.Contains({4, 3}));
    EXPECT_FALSE(rect.Contains({2, 6}));
    EXPECT_TRUE(rect.Overlaps({3.9f, 0, 5, 2.1f}));
    EXPECT_FALSE(rect.Overlaps({4, 2, 5, 5}));
    // The other rectangle spans y from 3 to 12 and this one from 2 to 6, so together they start at
    // 2 and are 10 high.
    EXPECT_EQ(rect.Around({0, 3, 1, 9}), (Rect{0, 2, 4, 10}));
}

}
