#pragma once

#include "base/forward.h"

namespace base
{

// Gives the same numbers for a seed here and on the server: events, shops and layouts depend on it.
class SeededRandom
{
public:
    explicit SeededRandom(std::int32_t seed);
    static SeededRandom FromEntropy();

    std::int32_t Next(); // from 0 to below 2^31 - 1
    std::int32_t Next(std::int32_t from, std::int32_t below);
    double NextDouble(); // from 0 to below 1
    float NextFloat(float from, float to); // both included

private:
    std::int32_t table[56] = {};
    std::int32_t next = 0;
    std::int32_t other = 21;
};

// The game's random numbers, seeded from entropy. Main thread only. Tests and recorded runs replace it by a seeded one.
SeededRandom& SharedRandom();

// A second generator, for results that must repeat for a seed without changing the sequence of the first: const Scoped
// drawing(EngineRandom(), SeededRandom(seed));
SeededRandom& EngineRandom();

}
