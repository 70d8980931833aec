#pragma once

#include "base/forward.h"

namespace engine
{

// Repeatable random numbers with 15 bits.
// Nothing in the game makes one yet.
class DeterministicRNG
{
public:
    static constexpr std::int32_t RANGE = 32767;

    explicit DeterministicRNG(std::uint64_t seed = 240772) : x(static_cast<std::uint32_t>(seed)) { }

    std::int32_t Next() // from 0 to RANGE
    {
        x = 214013 * x + 2531011;
        return static_cast<std::int32_t>(x >> 16 & 0x7FFF);
    }
    double NextDouble() { return Next() / static_cast<double>(RANGE); } // includes 0 and 1

private:
    std::uint32_t x;
};

}
