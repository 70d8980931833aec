#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// An entry of a list of chests: a type, or a pack of that type. A value.
class ChestItemDetails
{
public:
    ChestItemDetails(ChestTypeDef&, std::int32_t amount, ChestPack* = nullptr);
    bool operator==(const ChestItemDetails&) const = default;

    ChestTypeDef* Def = nullptr;
    Ref<ChestPack> Pack;
    std::int32_t Amount = 0;
    bool IsLastPack = false; // of its type
    bool IsPack() const { return Pack.Get() != nullptr; }
};

}
