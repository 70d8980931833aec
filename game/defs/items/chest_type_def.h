#pragma once

#include "engine/data/data_def.h"
#include "game/defs/cost.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class ChestTypeDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    static constexpr std::int32_t SILVER_CHEST_ID = 1;
    static constexpr std::int32_t GOLD_CHEST_ID = 2;
    std::string Name;
    std::string NamePlural;
    std::string ShortName;
    std::string CardDescription;
    std::int32_t GraphicID = 0;
    std::int32_t StoreGraphicID = 0;
    std::int32_t InventoryGraphicID = 0;
    std::int32_t EventLogoGraphicID = 0;
    std::int32_t LootCount = 0;
    std::int32_t StreamRewardGraphicID = -1;
    std::int32_t FirstForcedWin = -1; // −1: no pity timer
    std::vector<std::int32_t> Heroes;
    std::vector<std::int32_t> PremiumItemIDs;
    bool IsPremium = false;
    bool IsUserOfferChest = false;
    Cost& GetCost();
    std::vector<Cost> SoftCosts;
    Json Details;
    Json ShopData;
    bool IsEventChest() const;
    bool IsHeroChest() const;
    bool IsPatronChest() const;
    std::int32_t PatronID() const;
    PromotionDef* ActivePromotion() const;
    std::vector<std::int32_t> GetChestHeroIDs() const;
    std::string GetShopItemKey() const;
    ChestCardDef& GetChestCardDef(std::int32_t count = 1) const;
    ChestLootDetails& GetChestLootDetails(std::int32_t count = 1); // kept for each count
    std::int32_t GetPityTimer() const;
    std::string GetPityString(std::int32_t pityCount = -1) const;
    Ref<ChestTypeDef> Copy() const;
};

}
