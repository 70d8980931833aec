#pragma once

#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/effects/forward.h"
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

    // --- Equipment (user_loot_handler.cpp)

    static constexpr std::int32_t LootSlots = 6; // SlotID counts from 1
    const std::vector<Ref<LootDef>>& CurrentLoot() const { return currentLoot; } // worn: copies with enchant and gild
    const std::vector<Ref<LootDef>>& InventoryLoot() const { return inventoryLoot; } // all that was found, with Count
    const std::vector<LootDef*>& GetLootByHeroID(std::int32_t heroID) const;
    LootDef* GetLootByID(std::int32_t) const; // worn ones
    std::int32_t GetEquipmentCount(const LootDef&) const; // how many were found
    // Worn items whose rarity is ">=", "gte" … that one.
    std::int32_t GetLootCountComparison(std::string_view comparison, std::int32_t rarity) const;
    void RemoveLoot(LootDef&, UpdateMode); // on this side only
    void RefreshLoot(LootDef&); // after its effects changed
    void UpdateLootBonus(LootDef&); // after gild or enchant changed
    void SetHeroLootState(Hero&, bool lootActive);
    void ApplyPigments(std::int32_t lootID, std::uint32_t pigments); // then RefreshLoot

    // --- Rewards and chests (loot_awarding.cpp)

    // A whole answer (its "actions" and packs are applied too) or a list of rewards. Credits what isn't to be shown and
    // gives the rest: the chest dialog credits what it shows, other callers use AddChestLoots.
    //
    // forceBoringAdd credits buffs, gate pieces, single chests, and all of a season or the stream shop unshown. With
    // ignoreAddChestLoot chests aren't counted: the answer's actions do that.
    ChestLootList ProcessChestLoot(QuellaneGameInstance* party, const Json& loot, bool isFromRealChest, LootSourceType,
        bool forceBoringAdd = false, bool ignoreAddChestLoot = false);
    // Credits rewards. Without a party gold and active buffs are left out.
    void AddChestLoots(QuellaneGameInstance* party, const ChestLootList&, bool skipChests);
    // Counts the chests among them, for answers whose actions don't.
    void AddChests(const ChestLootList&);
    // Credits what no chest dialog shows, but for its chests: they are counted already.
    void CreditUnshown(const ChestLootList&);
    // `done` gets the loot as ProcessChestLoot returns it.
    void OpenGenericChest(QuellaneGameInstance& party, ChestTypeDef&, std::int32_t count, LootCallback done);
    void OpenGenericChestPack(QuellaneGameInstance& party, ChestPack&, std::int32_t count, LootCallback done);

    void ReadData(const Json& details) override;
    void InitActive() override;
    void ResetActive() override;
    void ResetData(bool gameWasActive) override;
    void InstanceActivated(QuellaneGameInstance& party) override;
    void InstanceDeactivated(QuellaneGameInstance& party) override;

private:
    // Actions and notices that are left after rewards were credited, once for all of them.
    struct Consequences;

    struct ItemEffects {
        std::vector<Ref<Effect>> own;
        std::vector<Ref<Effect>> legendary;
        std::vector<Ref<Effect>> pigments;
    };

    void ReadItem(const Json& record);
    void IndexLoot();
    void CountFound(const LootDef&, std::int32_t count);
    void HeroChangedInstance(Hero&);
    void SetLootStates(QuellaneGameInstance& party, bool lootActive);
    void AddLootEffects(LootDef&);
    void RemoveLootEffects(const LootDef&);
    bool HasActiveEffects(const LootDef&) const;
    void AddLoot(LootDef&, Consequences&);
    void TakeOff(LootDef&, Consequences&);
    void AddToWorn(const LootDef& duplicate, std::int32_t enchant, Shininess, Consequences&);

    void Credit(QuellaneGameInstance* party, const ChestLootDetails&, bool skipChests, Consequences&);
    void CreditItem(const ChestLootDetails&, Consequences&);
    void CreditCollectibles(const ChestLootDetails&);
    void SetItemLevels(const ChestLootDetails&);
    void Tell(QuellaneGameInstance* party, const Consequences&);
    ChestLootList ReadLoot(QuellaneGameInstance* party, const Json::List& rewards, bool isFromRealChest, LootSourceType,
        bool forceBoringAdd, bool ignoreAddChestLoot);
    void Open(QuellaneGameInstance& party, ChestTypeDef&, std::optional<std::int32_t> packID, std::int32_t count,
        LootCallback done);

    std::vector<Ref<LootDef>> currentLoot;
    std::vector<Ref<LootDef>> inventoryLoot;
    Dictionary<std::int32_t, std::vector<LootDef*>> lootByHeroID; // of the current loot
    Dictionary<std::int32_t, ItemEffects> effects; // by item id
    Dictionary<std::int32_t, OstvarsGameController*> activeIn; // hero id: where the effects of his items act
    bool inited = false;
};

}
