#pragma once

#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

enum class UpdateMode { DataOnly, FullUpdateWithEvents };

// Equipment, and the one way by which rewards reach the account.
class UserLootHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;
    static constexpr std::int32_t LootSlots = 6; // 6 (constant; SlotID counts from 1)
    const std::vector<Ref<LootDef>>& CurrentLoot() const; // worn items, copies with enchant and gild
    // Every item found, with Count; one may stand there twice.
    const std::vector<Ref<LootDef>>& InventoryLoot() const;
    const std::vector<LootDef*>& GetLootByHeroID(std::int32_t heroID) const;
    LootDef* GetLootByID(std::int32_t) const; // worn ones
    std::int32_t GetEquipmentCount(const LootDef&) const; // how many were found
    // Worn items whose rarity is ">=", "gte" … that one.
    std::int32_t GetLootCountComparison(std::string_view comparison, std::int32_t rarity) const;
    // A whole answer (its "actions" and packs are applied too) or a list of rewards. Credits what isn't to be shown and
    // gives the rest: the chest dialog credits what it shows, whoever shows it otherwise calls AddChestLoots.
    ChestLootList ProcessChestLoot(QuellaneGameInstance* party, const Json& loot, bool isFromRealChest, LootSourceType,
        bool forceBoringAdd = false, bool ignoreAddChestLoot = false);

    // By the first flag buffs, gate pieces, single chests, all of a season's or the stream shop's are credited unshown.
    // By the second chests aren't counted, the answer's actions do that.

    // Credits them. Without a party no gold and no active buffs.
    void AddChestLoots(QuellaneGameInstance* party, const ChestLootList&, bool skipChests);
    void OpenGenericChest(QuellaneGameInstance& party, ChestTypeDef&, std::int32_t count, LootCallback done);
    // Loot as of ProcessChestLoot.
    void OpenGenericChestPack(QuellaneGameInstance& party, ChestPack&, std::int32_t count, LootCallback done);
    void RemoveLoot(LootDef&, UpdateMode); // on this side only
    void RefreshLoot(LootDef&); // after its effects changed
    void UpdateLootBonus(LootDef&); // after gild or enchant changed
    void SetHeroLootState(Hero&, bool lootActive);
    void ApplyPigments(std::int32_t lootID, std::uint32_t pigments); // then RefreshLoot
};

}
