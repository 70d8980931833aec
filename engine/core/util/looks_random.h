#pragma once

#include "base/random.h"
#include "base/vector.h"

namespace engine
{

// Random numbers for what only shows: sparks, clouds, the hops of coins. The battle must not notice whether anything is
// drawn, so nothing of this takes from its numbers.
inline base::SeededRandom& LooksRandom()
{
    static base::SeededRandom random = base::SeededRandom::FromEntropy();
    return random;
}

// Between 0 and 1.
inline float LooksPart()
{
    return static_cast<float>(LooksRandom().NextDouble());
}

// A value around 0 that differs by at most half the width.
inline float LooksJitter(float width)
{
    return width * (0.5f - LooksPart());
}

// A point around 0.
inline base::Vector2 LooksInCircle(float radius)
{
    const float x = LooksJitter(2 * radius);
    return {x, LooksJitter(2 * std::sqrt(std::max(0.f, radius * radius - x * x)))};
}

}
