#pragma once

#include "engine/foundation/quad.h"

// Sums and averages of big numbers. Nothing in the game uses them yet.
namespace engine::QuadHelpers
{

// Adds in order, since the order affects the last bits.
template <class Items>
Quad Sum(const Items& items)
{
    Quad total;
    for (const auto& item : items)
        total += item;
    return total;
}

template <class Items>
std::optional<Quad> Average(const Items& items) // nothing for an empty list
{
    const auto count = std::ranges::distance(items);
    return count > 0 ? std::optional(Sum(items) / count) : std::nullopt;
}

// The sum of a value of each item: Sum(heroes, &Hero::Gold).
template <class Items, class Function>
Quad Sum(const Items& items, const Function& getQuad)
{
    Quad total;
    for (const auto& item : items)
        total += std::invoke(getQuad, item);
    return total;
}

}
