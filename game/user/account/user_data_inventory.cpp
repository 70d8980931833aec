/*
 * Builds the list for the inventory dialogs anew at each call, from what the handlers hold at that
 * moment. The order of the kinds is fixed by the order of the blocks, from chest packs to buffs,
 * and nothing is sorted afterwards.
 */
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/inventory/inventory_item.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

std::vector<InventoryItemData> UserData::GetInventoryItems() const
{
    using Type = InventoryItemType;
    std::vector<InventoryItemData> items;
    // A pack of 10 chests with 7 opened is listed with 3. With all 10 opened nothing is left, and
    // the pack is skipped.
    for (ChestPack* const pack : chestHandler->ChestPacks())
        if (const std::int32_t left = pack->TotalChests - pack->OpenedChests; left >= 1)
            items.emplace_back(Type::ChestPack, pack, left);
    // A chest whose id has no definition at present is left out of the list, but its count stays
    // with the handler.
    for (const auto& [id, count] : chestHandler->NonPackChestCounts())
        if (ChestTypeDef* const type = OstvarsGameDataSet::Instance().GetChestTypeDefByID(id))
            items.emplace_back(Type::Chest, type, count);
    if (redRubies > 0)
        items.emplace_back(Type::Gem, nullptr, redRubies);
    if (timeGateHandler->GatePieces > 0)
        items.emplace_back(Type::TimeGatePiece, nullptr, timeGateHandler->GatePieces);
    if (const Quad gems = specialEvents->GetCorruptedGemDisplayAmount(); gems > 0)
        items.emplace_back(Type::CorruptedGem, New<CorruptedGemInfo>(), double(gems));
    for (const auto& [kind, count] : trialsHandler->DifficultyTokenInventory)
        if (count >= 1)
            items.push_back(InventoryItemData::OfDifficultyTokens(kind, count));
    if (legendaryHandler->Points() > 0)
        items.emplace_back(Type::MultiplayerPoints, nullptr, double(legendaryHandler->Points()));
    // The buff handler has already chosen which buffs belong here, so no amount is tested.
    for (const Ref<BuffDef>& buff : buffHandler->BuffsForInventory())
        items.emplace_back(Type::Buff, buff, buff->InventoryAmount());
    return items;
}

}
