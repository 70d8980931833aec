/*
 * Describes one reward of a season: its place on the track, its price, what has to be unlocked or
 * bought before it, and the effects it gives. The two data hooks, ReadData() and AllDataLoaded(),
 * come from DataDef, while the chest card methods let the reward stand wherever an
 * IChestCardSource is expected. The private Make methods each turn one effect into a card.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/defs/progress/season_reward_tier_def.h"
#include "game/names.h"

namespace game
{

enum class SeasonRewardType {
    Unknown,
    SeasonBuff,
    Chests,
    Buff,
    ItemLevels,
    ValdrunSkin,
    Feat,
    LegendaryCurrency,
    TikkorCore,
    TikkorCoreExp,
    SeasonFavor,
    SeasonCurrency,
    TimeGatePieces,
    Familiar,
    Loot,
    Gems,
    ClickSkin
};

class SeasonRewardDef : public engine::DataDef, public IChestCardSource
{
public:
    ChestCardDef* GetChestCardDef() const override; // none while what it shows isn't there
    // A reward has a card but no loot details, so callers that ask for details must accept null.
    ChestLootDetails* GetChestLootDetails() const override { return nullptr; }
    base::Object& AsObject() override { return *this; }
    void ReadData(const Json& record) override;
    void AllDataLoaded() override;
    std::string Name;
    std::int32_t SeasonID = 0;
    std::int32_t TierID = 0;
    std::int32_t SmallGraphicID = 0;
    std::int32_t GraphicID = 0;
    std::int32_t Cost = 0;
    std::int32_t RequiredLevel = 0;
    std::int32_t CoolRank = 0;
    // Not owned; null until it is set, so check it before use on a fresh object.
    SeasonRewardTierDef* RewardTierDef = nullptr;
    bool RequiresPass = false;
    bool IsRepeatable = false;
    Rect Position; // whole numbers
    Rarity GetRarity() const { return rarity; }
    // Value-initialised, which gives Unknown, the first enumerator.
    SeasonRewardType Type{};
    Json::List Effects; // the first one decides the type
    std::vector<std::int32_t> UnlockSeasonBuffIDs;
    // Requirements, 0 for none.
    std::int32_t ReqTierIDUnlocked = 0;
    // Zero or less means no such condition; RequiresAllTierItemsBought() tests for more than zero.
    std::int32_t ReqTierIDForMustHaveBoughtItems = 0;
    std::int32_t ReqHeroIDUnlocked = 0;
    std::int32_t ReqHeroIDForMustHaveEquipment = 0;
    std::int32_t ReqCoreIDForHasSpecificTikkorCore = 0;
    bool RequiresAllTierItemsBought() const { return ReqTierIDForMustHaveBoughtItems > 0; }
    bool HasMultipleRewardEffects() const { return Effects.size() > 1; }
    // Rewards share the id limit of the tiers: 100000 still belongs to the table, 100001 counts as
    // generated.
    bool IsGenerated() const { return ID > SeasonRewardTierDef::GreatestTableID; }
    Ref<SeasonRewardDef> Copy() const;

private:
    void ReadRequirements(const Json& record);
    Ref<ChestCardDef> MakeCard(const Json& effect) const;
    Ref<ChestCardDef> MakeCoreExpCard(const Json& effect) const;
    Ref<ChestCardDef> MakeFavorCard(const Json& effect) const;
    Ref<ChestCardDef> MakeCurrencyCard(const Json& effect) const;

    Rarity rarity{};
    // Mutable, so that const methods such as GetChestCardDef() can set it.
    mutable Ref<ChestCardDef> chestCard;
};

}
