/*
 * Checks the random helpers in two ways: exact numbers for a given seed, and counts over thousands
 * of draws from the shared generator. Those draws run with seed 7 put in for the length of the
 * test, so a count can't pass in one run and fail in the next. Helpers without a generator
 * argument use the shared one, and the others advance the one they are given.
 */
#include "base/dictionary.h"
#include "base/scoped.h"
#include "engine/core/util/utils_random.h"

#include <gmock/gmock.h>

using namespace engine;
using base::Vector2;

namespace
{

TEST(Luck, RepeatsForASeed)
{
    EXPECT_EQ(Utils::GetSeededNthRandom(0, 0), 1559595546);
    // An index below zero is taken as 0. Indexes count from zero, so 2 below is the third number
    // of its seed.
    EXPECT_EQ(Utils::GetSeededNthRandom(0, -5), 1559595546);
    EXPECT_EQ(Utils::GetSeededNthRandom(12345, 2), 1663795458);
    EXPECT_DOUBLE_EQ(Utils::GetSeededNthRandomDouble(1, 1), 237820880 / 2147483647.0);
}

TEST(Luck, ChoosesByWeight)
{
    const base::Scoped seeded(base::SharedRandom(), base::SeededRandom(7));
    const std::vector<std::pair<int, float>> weights{{1, 1}, {2, 3}, {3, 0}}, zeros{{1, 0}, {2, 0}}, none;
    int found[4] = {};
    for (int i = 0; i < 10000; ++i)
        ++found[Utils::WeightedRandomSelector(weights, 0)];
    // The weights 1, 3 and 0 add up to 4, so item 1 gets a quarter of the 10000 draws. The spread
    // is about 43, which leaves the limit of 150 more than three times that.
    EXPECT_NEAR(found[1], 2500, 150);
    EXPECT_NEAR(found[2], 7500, 150);
    // With no weight at all the first item is chosen, and the given default is returned just for
    // an empty list.
    EXPECT_EQ(Utils::WeightedRandomSelector(zeros, 0), 1);
    EXPECT_EQ(Utils::WeightedRandomSelector(none, 9), 9);
    const std::vector<int> items{5, 6};
    EXPECT_EQ(Utils::WeightedRandomSelector(items, [](int item) { return item == 6 ? 1.0f : 0.0f; }, 0), 6);
    EXPECT_EQ(Utils::WeightedRandomSelector(base::Dictionary<const int*, float>(), nullptr), nullptr);
}

TEST(Luck, ShufflesAndPicksFairly)
{
    const base::Scoped seeded(base::SharedRandom(), base::SeededRandom(7));
    int firsts[3] = {}, lasts[3] = {}, picked[3] = {};
    const base::Set<int> set{0, 1, 2};
    for (int i = 0; i < 9000; ++i) {
        std::vector<int> list{0, 1, 2};
        Utils::Shuffle(list);
        // Counting both ends of the list shows a shuffle that favours a place, which a check of
        // the contents alone would miss.
        ++firsts[list[0]];
        ++lasts[list[2]];
        ++picked[Utils::GetRandomElement(set)];
        ASSERT_THAT(list, testing::UnorderedElementsAre(0, 1, 2));
    }
    for (int i = 0; i < 3; ++i) {
        EXPECT_NEAR(firsts[i], 3000, 200);
        EXPECT_NEAR(lasts[i], 3000, 200);
        EXPECT_NEAR(picked[i], 3000, 200);
    }
    // The pick of a saved seed must not move: no items take a number too.
    base::SeededRandom one(5), other(5);
    EXPECT_EQ(Utils::GetRandomElement(std::vector<int>(), one), 0);
    EXPECT_EQ(Utils::GetRandom(std::vector<int>(), one), std::nullopt);
    EXPECT_EQ(Utils::GetRandom(std::vector<int>{4}, one), 4);
    // The three picks above took one number each, even from the empty lists and the list of one,
    // so the second generator must move three steps to stand level.
    for (int i = 0; i < 3; ++i)
        other.Next();
    EXPECT_EQ(one.Next(), other.Next());
}

TEST(Luck, DrawsPointsWhereTheyBelong)
{
    const base::Scoped seeded(base::SharedRandom(), base::SeededRandom(7));
    double sum = 0, squares = 0;
    for (int i = 0; i < 10000; ++i) {
        const Vector2 p = Utils::RandomInRect({10, 20, 5, 1});
        ASSERT_TRUE(p.x >= 10 && p.x <= 15 && p.y >= 20 && p.y <= 21);
        ASSERT_NEAR(Utils::RandomNormalVector2().Length(), 1, 1e-5);
        // The extra 0.0001 leaves room for float rounding at the rim.
        ASSERT_LE(Utils::RandomVector2WithMaxMagnitude(3).Length(), 3.0001f);
        ASSERT_LE(Utils::RandomVectorInCircle(3).Length(), 3.0001f);
        const double normal = Utils::BoxMullerRandomNormal(10, 2);
        sum += normal;
        // Squares are taken around the intended mean 10, so their average is the variance, 2 * 2 =
        // 4.
        squares += (normal - 10) * (normal - 10);
    }
    EXPECT_NEAR(sum / 10000, 10, 0.1);
    EXPECT_NEAR(squares / 10000, 4, 0.2);
}

}
