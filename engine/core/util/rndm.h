#pragma once

#include "base/forward.h"

namespace engine
{

// Repeatable random numbers. A seed of 0 always gives the same number.
// Nothing in the game makes one yet.
class Rndm
{
public:
    explicit Rndm(std::uint32_t seed = 1) : _seed(seed), _currentSeed(seed) { }

    std::uint32_t seed() const { return _seed; }
    void SetSeed(std::uint32_t seed) { _seed = _currentSeed = seed; }
    std::uint32_t currentSeed() const { return _currentSeed; }

    double random() // between 0 and 1, exclusive
    {
        _currentSeed = _currentSeed * 16807u % 2147483647u; // unsigned overflow is intended
        return _currentSeed / 2147483647.0 + 2.33e-10;
    }
    double getDouble(double min, double max) { return min + (max - min) * random(); }
    double getDouble(double below) { return getDouble(0, below); }
    std::int32_t getInteger(std::int32_t min, std::int32_t below)
    {
        return static_cast<std::int32_t>(std::floor(getDouble(min, below)));
    }
    std::int32_t getInteger(std::int32_t below) { return getInteger(0, below); }

private:
    std::uint32_t _seed;
    std::uint32_t _currentSeed;
};

}
