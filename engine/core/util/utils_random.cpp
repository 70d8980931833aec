/*
 * Draws points and normally distributed numbers from the shared generator, and seeded numbers from
 * a generator of their own.
 */
#include "engine/core/util/utils_random.h"

namespace engine::Utils
{

base::Vector2 RandomInRect(const base::Rect& rect)
{
    const float x = RandomFloatInRange(rect.x, rect.Right());
    return {x, RandomFloatInRange(rect.y, rect.Bottom())};
}

base::Vector2 RandomNormalVector2()
{
    const float angle = RandomFloat() * 3.1415927f * 2;
    return {std::cos(angle), std::sin(angle)};
}

base::Vector2 RandomVector2WithMaxMagnitude(float maxMagnitude)
{
    const base::Vector2 direction = RandomNormalVector2();
    return direction * RandomFloat() * maxMagnitude;
}

base::Vector2 RandomVectorInCircle(float radius)
{
    const float x = RandomFloatInRange(-radius, radius);
    // Half the chord at x: radius 5 and x = 3 allow y from -4 to 4. The lower bound of 0 absorbs
    // rounding at the rim.
    const float most = std::sqrt(std::max(0.0f, radius * radius - x * x));
    return {x, RandomFloatInRange(-most, most)};
}

double BoxMullerRandomNormal(double mean, double deviation)
{
    for (;;) {
        const double u = 2 * RandomDouble() - 1;
        const double v = 2 * RandomDouble() - 1;
        const double w = u * u + v * v;
        // Pairs outside the unit circle are drawn again, as is w = 0, whose logarithm is infinite.
        // The number of random values used therefore varies.
        if (w > 0 && w < 1)
            return u * std::sqrt(-2 * std::log(w) / w) * deviation + mean;
    }
}

std::int32_t GetSeededNthRandom(std::int32_t seed, std::int32_t n)
{
    // A local generator leaves the shared sequence untouched. The cost grows with n, and a
    // negative n acts like 0.
    base::SeededRandom random(seed);
    for (; n > 0; --n)
        random.Next();
    return random.Next();
}

double GetSeededNthRandomDouble(std::int32_t seed, std::int32_t n)
{
    base::SeededRandom random(seed);
    for (; n > 0; --n)
        random.Next();
    return random.NextDouble();
}

}
