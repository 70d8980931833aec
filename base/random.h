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

private:
    std::int32_t table[56] = {};
    std::int32_t next = 0;
    std::int32_t other = 21;
};

}
