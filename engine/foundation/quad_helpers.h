#pragma once

#include "engine/foundation/quad.h"

namespace engine::QuadHelpers
{

// Added in their order: the last bits depend on it.
template <class Items>
Quad Sum(const Items& items)
{
    Quad total;
    for (const auto& item : items)
        total += item;
    return total;
}

template <class Items>
std::optional<Quad> Average(const Items& items) // of nothing there is none
{
    const auto count = std::ranges::distance(items);
    return count > 0 ? std::optional(Sum(items) / count) : std::nullopt;
}

// Of an amount that each of them has: Sum(heroes, &Hero::Gold).
template <class Items, class Function>
Quad Sum(const Items& items, const Function& getQuad)
{
    Quad total;
    for (const auto& item : items)
        total += std::invoke(getQuad, item);
    return total;
}

}
