#pragma once

#include "base/random.h"
#include "base/rect.h"

// Luck, all from base::SharedRandom(). The names that take a seed give the same to everybody.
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
    // The largest would be rounded up to 1, which is no place in a list.
    return std::min(static_cast<float>(RandomDouble()), 1 - std::numeric_limits<float>::epsilon() / 2);
}
inline float RandomFloatInRange(float lower, float upper)
{
    return (upper - lower) * RandomFloat() + lower;
}
base::Vector2 RandomInRect(const base::Rect& rect);
base::Vector2 RandomNormalVector2(); // of length 1
base::Vector2 RandomVector2WithMaxMagnitude(float maxMagnitude); // more of them near the centre
base::Vector2 RandomVectorInCircle(float radius);
double BoxMullerRandomNormal(double mean, double deviation);

// What a generator with this seed gives after n others.
std::int32_t GetSeededNthRandom(std::int32_t seed, std::int32_t n);
double GetSeededNthRandomDouble(std::int32_t seed, std::int32_t n);

// One of the items; none where there are none. It always takes one number.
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
// The same for items that have a nothing of their own: null, 0.
template <class Items>
auto GetRandomElement(const Items& items, base::SeededRandom& random = base::SharedRandom())
{
    const auto found = GetRandom(items, random);
    return found ? *found : std::remove_cvref_t<decltype(*found)>();
}

// The items in a random order, one number for each.
template <class Item>
void Shuffle(std::vector<Item>& list)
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

// An item with a chance of weight / sum of the weights; `fallback` where there are none. It takes one number.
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
// Of pairs, or the entries of a Dictionary, from item to weight.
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
