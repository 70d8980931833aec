#pragma once

#include "base/random.h"
#include "base/rect.h"

// Random values from base::SharedRandom(). Functions with a seed give repeatable results.
namespace engine::Utils
{

inline std::int32_t RandomInt()
{
    return base::SharedRandom().Next();
}
inline std::int32_t GetRandom(std::int32_t from = 0, std::int32_t below = std::numeric_limits<std::int32_t>::max())
{
    return base::SharedRandom().Next(from, below);
}
inline double RandomDouble() // from 0 to below 1
{
    return base::SharedRandom().NextDouble();
}
inline float RandomFloat()
{
    // Rounding to float could give 1, which would be outside a list.
    return std::min(static_cast<float>(RandomDouble()), 1 - std::numeric_limits<float>::epsilon() / 2);
}
inline float RandomFloatInRange(float lower, float upper)
{
    return (upper - lower) * RandomFloat() + lower;
}
base::Vector2 RandomInRect(const base::Rect& rect);
base::Vector2 RandomNormalVector2(); // of length 1
base::Vector2 RandomVector2WithMaxMagnitude(float maxMagnitude); // denser near the centre
base::Vector2 RandomVectorInCircle(float radius);
double BoxMullerRandomNormal(double mean, double deviation);

// The number that follows n others of a generator with this seed.
std::int32_t GetSeededNthRandom(std::int32_t seed, std::int32_t n);
double GetSeededNthRandomDouble(std::int32_t seed, std::int32_t n);

// A random item; nothing if there are none. Always uses one random number.
template <class Items>
auto GetRandom(const Items& items, base::SeededRandom& random = base::SharedRandom())
    -> std::optional<std::remove_cvref_t<decltype(*items.begin())>>
{
    std::int32_t count = 0;
    for (auto item = items.begin(); item != items.end(); ++item)
        ++count;
    std::int32_t index = random.Next(0, count);
    if (count == 0)
        return {};
    auto item = items.begin();
    while (index-- > 0)
        ++item;
    return *item;
}
// GetRandom for items that can be null or 0.
template <class Items>
auto GetRandomElement(const Items& items, base::SeededRandom& random = base::SharedRandom())
{
    const auto found = GetRandom(items, random);
    return found ? *found : std::remove_cvref_t<decltype(*found)>();
}

// Shuffles the items, using one random number for each.
template <class List>
void Shuffle(List& list)
{
    for (std::size_t i = 0; i < list.size(); ++i)
        std::swap(list[i], list[i + static_cast<std::size_t>(RandomDouble() * static_cast<double>(list.size() - i))]);
}

namespace detail
{

template <class Pairs>
auto FirstOf(const Pairs& pairs)
{
    const auto& [first, second] = *pairs.begin();
    return first;
}

}

// Selects an item with a probability proportional to its weight; `fallback` if there are none. Uses one random number.
template <class Items, class Weight, class Item = std::remove_cvref_t<decltype(*std::declval<const Items&>().begin())>>
Item WeightedRandomSelector(const Items& items, const Weight& weightOf, std::type_identity_t<Item> fallback)
{
    float sum = 0;
    for (const auto& item : items)
        sum += static_cast<float>(std::invoke(weightOf, item));
    const float threshold = sum * RandomFloat();
    float total = 0;
    for (const auto& item : items) {
        total += static_cast<float>(std::invoke(weightOf, item));
        if (threshold <= total)
            return item;
    }
    return fallback;
}
// For pairs or a Dictionary of items and weights.
template <class Pairs, class Item = decltype(detail::FirstOf(std::declval<const Pairs&>()))>
Item WeightedRandomSelector(const Pairs& weights, std::type_identity_t<Item> fallback)
{
    float sum = 0;
    for (const auto& [item, weight] : weights)
        sum += weight;
    const float threshold = sum * RandomFloat();
    float total = 0;
    for (const auto& [item, weight] : weights) {
        total += weight;
        if (threshold <= total)
            return item;
    }
    return fallback;
}

}
