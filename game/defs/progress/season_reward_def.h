#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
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
    ChestCardDef* GetChestCardDef() const override;
    void ReadData(const Json& record) override;
    std::string Name;
    std::int32_t SeasonID = 0;
    std::int32_t TierID = 0;
    std::int32_t SmallGraphicID = 0;
    std::int32_t GraphicID = 0;
    std::int32_t Cost = 0;
    std::int32_t RequiredLevel = 0;
    std::int32_t CoolRank = 0;
    SeasonRewardTierDef* RewardTierDef = nullptr;
    bool RequiresPass = false;
    bool IsRepeatable = false;
    Rect Position; // whole numbers
    Rarity GetRarity() const;
    SeasonRewardType Type{};
    Json::List Effects;
    std::vector<std::int32_t> UnlockSeasonBuffIDs;
    std::int32_t ReqTierIDUnlocked = 0;
    std::int32_t ReqTierIDForMustHaveBoughtItems = 0;
    std::int32_t ReqHeroIDUnlocked = 0;
    std::int32_t ReqHeroIDForMustHaveEquipment = 0;
    std::int32_t ReqCoreIDForHasSpecificTikkorCore = 0; // 0 none
    bool RequiresAllTierItemsBought() const;
    bool HasMultipleRewardEffects() const;
    bool IsGenerated() const; // no loot details, the card may be none
    Ref<SeasonRewardDef> Copy() const;
};

}
