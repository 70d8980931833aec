#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// A value.
class ChestItemDetails
{
public:
    ChestItemDetails(ChestTypeDef&, std::int32_t amount, ChestPack* = nullptr);
    ChestTypeDef* Def = nullptr;
    Ref<ChestPack> Pack;
    std::int32_t Amount = 0;
    bool IsLastPack = false;
    bool IsPack() const;
};

}
