#pragma once

#include "base/object.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

enum class InventoryItemType {
    ChestPack,
    Chest,
    Buff,
    Gem,
    DialogShortcut,
    TimeGatePiece,
    DifficultyTokens,
    MultiplayerPoints,
    CorruptedGem
};

// A value, equal when all fields are.
struct InventoryItemData {
    InventoryItemData(InventoryItemType, base::Object* definition, double amount);
    InventoryItemType Type{};
    Ref<game::ChestPack> ChestPack;
    ChestTypeDef* ChestDef = nullptr;
    Ref<game::BuffDef> BuffDef;
    std::string Name;
    double Amount = 0;
    std::int32_t GraphicID = 0;
};

}
