#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// What a loot card can show. Both are made once and kept by the definition: Copy before you change one.
class IChestCardSource : public base::Interface
{
public:
    virtual ChestCardDef* GetChestCardDef() const = 0;
    virtual ChestLootDetails* GetChestLootDetails() const { return nullptr; } // none for some
};

}
