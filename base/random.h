#pragma once

#include "base/forward.h"

namespace base
{

// Repeats its numbers for a seed, here and on the server: events, shops and layouts are drawn from it.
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

// The luck of the game: made from entropy, main thread only. A recorded run or a test puts a seeded one in its place.
SeededRandom& SharedRandom();

// A second one, for what must come out the same for a seed without taking a number from the first:
// const Scoped drawing(EngineRandom(), SeededRandom(seed));
SeededRandom& EngineRandom();

}
