#pragma once

#include "engine/core/simple_time_remaining.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"

namespace game
{

// One thing in the shop, the same object at every refresh.
class ShopItemDef : public base::Object
{
public:
    std::string Key() const; // type + "_" + id: "premium_12", "skin_7"
    std::string Type;
    std::int32_t TypeID = 0;
    Json Data;
    Set<Symbol> Tags;
    std::string Action;
    std::string Description;
    std::string Message;
    std::string Name;
    std::string PurchasedKey;
    std::string TimeRemainingKey;
    std::string NamePlural() const;
    std::int32_t CornerGraphicID = -1;
    std::int32_t GraphicID = -1;
    std::int32_t IconGraphicID = -1;
    std::int32_t PortraitGraphicID = -1;
    std::int32_t UserRemainingStock = -1; // -1: unlimited
    std::int32_t LargeGraphicID() const;
    double PercentOff = 0;
    Rarity GetRarity() const;
    bool DisableBackButton = false;
    bool Filler = false;
    bool IsPurchased = false;
    bool NewPage = false;
    std::optional<Color> ColorTop;
    std::optional<Color> ColorBottom;
    engine::SimpleTimeRemaining TimeRemaining;
    engine::SimpleTimeRemaining SoftCostTimeRemaining;
    std::vector<Ref<Cost>> Prices;
    std::vector<PremiumItemDef*> UserItems;
    std::vector<std::string> UserItemTitles;
    std::vector<std::int32_t> UserItemGraphics;
    std::vector<Rarity> UserItemRarities;
    std::vector<std::int32_t> GraphicIDs;
    std::vector<std::string> DescriptionFonts;
    ChestLootList LootDetails;
    ChestCardDef* GetChestCardDef() const;
    UserOfferDef* OfferDef = nullptr;
};

struct Expiry {
    bool HasExpiry = false;
    engine::SimpleTimeRemaining TimeRemaining;
    std::int32_t ExpiryQuantity = 0;
    bool DoShopExpiryTimer = false;
    Callback<void()> OnStockExpiry;
};

struct ChestData {
    std::int32_t ChestID = 0;
    std::vector<std::int32_t> ChestHeroIDs;
};

struct PackData {
    bool BonusAvailable = false;
    bool BonusClaimed = false;
    ChestLootList BonusItems;
    std::string ValueKey;
};

struct HeroData {
    std::string Tags;
    std::string Align;
    std::string Role;
    std::int32_t SlotID = 0;
    std::vector<std::int32_t> SwapHeroIDs;
};

}
