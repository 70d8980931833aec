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

template <class Items, class Function>
Quad Sum(const Items& items, const Function& getQuad)
{
    Quad total;
    for (const auto& item : items)
        total += getQuad(item);
    return total;
}

}
