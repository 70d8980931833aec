/*
 * Makes a repeatable stream of numbers by subtracting table entries that lie 21 places apart and
 * writing the result over one of them. The constructor fills the table from the seed. Every kind
 * of draw goes through Next(), so each moves its generator on by one step, whatever range is asked
 * for. Places 1 to 55 of the table take part; place 0 stays idle.
 */
#include "base/random.h"

#include "base/codec.h"

namespace base
{

namespace
{

constexpr std::int32_t modulus = 2147483647;

// The seeding relies on integer overflow.
std::int32_t Difference(std::int32_t a, std::int32_t b)
{
    const auto d = static_cast<std::int32_t>(static_cast<std::uint32_t>(a) - static_cast<std::uint32_t>(b));
    return d < 0 ? static_cast<std::int32_t>(static_cast<std::uint32_t>(d) + modulus) : d;
}

}

SeededRandom::SeededRandom(std::int32_t seed)
{
    // The smallest 32-bit integer has no positive counterpart, so std::abs can't take it.
    const std::int32_t magnitude = seed == std::numeric_limits<std::int32_t>::min() ? modulus : std::abs(seed);
    std::int32_t v = static_cast<std::int32_t>(161803398u - static_cast<std::uint32_t>(magnitude));
    table[55] = v;
    std::int32_t k = 1;
    for (int i = 1; i < 55; ++i) {
        // 21 and 55 share no factor, so j visits each place from 1 to 54 once: 21, 42, 8 and so
        // on.
        const int j = 21 * i % 55;
        table[j] = k;
        k = Difference(v, k);
        v = table[j];
    }
    for (int round = 0; round < 4; ++round)
        for (int i = 1; i < 56; ++i)
            table[i] = Difference(table[i], table[1 + (i + 30) % 55]);
}

SeededRandom SeededRandom::FromEntropy()
{
    std::int32_t seed;
    std::memcpy(&seed, RandomBytes(sizeof seed).data(), sizeof seed);
    return SeededRandom(seed);
}

std::int32_t SeededRandom::Next()
{
    next = next == 55 ? 1 : next + 1;
    other = other == 55 ? 1 : other + 1;
    std::int32_t r
        = static_cast<std::int32_t>(static_cast<std::uint32_t>(table[next]) - static_cast<std::uint32_t>(table[other]));
    if (r == modulus)
        --r;
    if (r < 0)
        r += modulus;
    return table[next] = r;
}

double SeededRandom::NextDouble()
{
    return Next() * (1.0 / modulus);
}

std::int32_t SeededRandom::Next(std::int32_t from, std::int32_t below)
{
    // In 64 bits, because the distance may not fit in 32: from -2000000000 to 2000000000 it is
    // 4000000000.
    const std::int64_t range = std::int64_t(below) - from;
    return static_cast<std::int32_t>(from + static_cast<std::int64_t>(NextDouble() * static_cast<double>(range)));
}

float SeededRandom::NextFloat(float from, float to)
{
    // The largest draw is modulus - 1, so this divisor lets the factor reach 1 and the result
    // reach to.
    return std::lerp(from, to, static_cast<float>(Next() * (1.0 / (modulus - 1))));
}

SeededRandom& SharedRandom()
{
    static SeededRandom random = SeededRandom::FromEntropy();
    return random;
}

SeededRandom& EngineRandom()
{
    static SeededRandom random = SeededRandom::FromEntropy();
    return random;
}

}
