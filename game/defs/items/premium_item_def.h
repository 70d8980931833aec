#pragma once

#include "engine/data/data_def.h"
#include "game/defs/cost.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

enum class PremiumItemType {
    Unknown,
    BundlePack,
    FamiliarPack,
    FoundersPack,
    RenownPack,
    SkinAndFeatPack,
    StarterPack,
    ThemePack,
    WildOffer,
    DailyDeal
};

// Sold for real money. The account writes its price and sale into it.
class PremiumItemDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::string Description;
    std::string ValueText;
    std::string ShortDescription() const;
    PremiumItemType ItemType{};
    std::int32_t FeaturedHeroID = 0;
    std::vector<std::int32_t> ContainedPacks;
    Json ShopData;
    bool IsDailyDeal = false;
    bool ShowNotification = true;
    bool UseInternalPurchaseFreePremiumItemCall = false;
    ChestLootList Loot;
    ChestLootList BonusItems;
    std::span<ChestLootDetails* const> GetTypeLoot(LootType) const;
    ChestLootDetails* GetChestLoot() const;
    std::int32_t GetOfferChestCount() const;
    std::int32_t GetOfferShinyCount() const;
    std::string GetShopItemKey() const;
    Cost BaseCost;
    Cost& ActiveCost();
    std::string DisplayCost() const;
    std::string DisplayBaseCost() const;
    std::string Shop3DisplayValueText() const;
    std::string DiscountText() const;
    std::int32_t DiscountID() const;
    std::int32_t PercentOff() const;
    std::int32_t GetSaleTimeRemaining() const; // seconds
    bool Sale() const;
    void RemoveSale();
    FlashSale* GetFlashSale() const;
    void SetFlashSale(FlashSale*);
    bool IsFlashSale() const;
    bool IsPurchased() const;
    bool BonusAvailable() const;
    bool BonusClaimed() const;
    void SetBonusClaimed();
    void ReadUserData(const Json&);
    void InitPatronShopPackage(PatronShopItemDef&);
    Ref<StackDisplayNotificationDef> NotificationDef;
    std::int32_t ConsoleNotificationGraphicID = 0;
    std::string ConsoleNotificationText;
    std::string NotificationShopCategory;
    std::string NotificationShopItemKey;
    std::string GetContentsText(HeroDef*, ChestTypeDef*, bool skipChests = false) const;
    std::string GetContentsText(UserOfferDef&) const;
};

}
