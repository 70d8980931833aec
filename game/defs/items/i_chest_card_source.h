#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// A definition that a loot card can show. Its card and loot are made once and kept: Copy before a change.
class IChestCardSource : public base::Interface
{
public:
    virtual ChestCardDef* GetChestCardDef() const = 0;
    virtual ChestLootDetails* GetChestLootDetails() const { return nullptr; } // none for some
};

}
