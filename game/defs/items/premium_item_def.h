#pragma once

#include "engine/core/simple_time_remaining.h"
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
    void ReadData(const Json& record) override; // changes only what the record has
    void AllDataLoaded() override;
    std::string Name;
    std::string Description;
    std::string ValueText;
    std::string AnalyticsName; // decides its type
    std::string ShortDescription() const { return shortDescription.value_or(Description); }
    void SetShortDescription(std::string to) { shortDescription = std::move(to); }
    PremiumItemType ItemType{};
    std::int32_t FeaturedHeroID = 0; // the first hero that its loot is for
    std::vector<std::int32_t> ContainedPacks;
    Json ShopData;
    bool IsDailyDeal = false;
    bool ShowNotification = true;
    bool UseInternalPurchaseFreePremiumItemCall = false;
    ChestLootList Loot;
    ChestLootList BonusItems;
    std::vector<ChestLootDetails*> GetTypeLoot(LootType) const;
    ChestLootDetails* GetChestLoot() const; // the first with chests, or none
    std::int32_t GetOfferChestCount() const;
    std::int32_t GetOfferShinyCount() const;
    std::string GetShopItemKey() const;
    Cost BaseCost;
    Cost& ActiveCost() { return storeCost ? *storeCost : userCost; } // what this user pays
    std::string DisplayCost() const { return ShownCost().GetAmountString(); }
    std::string DisplayBaseCost() const; // without the sale
    // For a store with prices of its own. Unless they show the sale too, there is none.
    void SetStorePrice(std::string_view price);
    void SetStorePricesSuggestSale(bool);
    std::string Shop3DisplayValueText() const;
    std::string DiscountText() const { return discountText; }
    std::int32_t DiscountID() const { return discountID; }
    std::int32_t PercentOff() const;
    std::int32_t GetSaleTimeRemaining() const { return saleTimeRemaining.TimeRemaining(); }
    bool Sale() const { return onSale; }
    void RemoveSale();
    FlashSale* GetFlashSale() const { return flashSale; }
    void SetFlashSale(FlashSale* to);
    bool IsFlashSale() const { return GetFlashSale() != nullptr; }
    bool IsFree() const { return UseInternalPurchaseFreePremiumItemCall && ShownCost().Amount <= 0; } // once
    bool IsPurchased() const { return bonus != Bonus::NotBought; }
    bool BonusAvailable() const { return bonus == Bonus::Open; }
    bool BonusClaimed() const { return bonus == Bonus::Claimed; }
    void SetBonusClaimed() { bonus = Bonus::Claimed; }
    void ReadUserData(const Json&);
    void InitPatronShopPackage(PatronShopItemDef&);
    Ref<StackDisplayNotificationDef> NotificationDef;
    std::int32_t ConsoleNotificationGraphicID = 0;
    std::string ConsoleNotificationText;
    std::string NotificationShopCategory;
    std::string NotificationShopItemKey;
    std::string GetContentsText(HeroDef*, ChestTypeDef*, bool skipChests = false) const;
    std::string GetContentsText(UserOfferDef&) const;

private:
    enum class Bonus { NotBought = -1, Open, Claimed, None }; // bonus_status of the server

    void ReadProperties(const Json& record);
    void ReadNotification(const Json& record);
    void SetLoot();
    std::int32_t FindFeaturedHero() const;
    PremiumItemType FindType() const;
    std::string ShinyText(std::int32_t count) const;

    Json::List effects; // what its loot is made of
    std::optional<std::string> shortDescription;
    Ref<StackDisplayNotificationDef> ownNotice; // shown without a sale
    bool dynamic = false; // the loot doesn't come with the account
    const Cost& ShownCost() const { return storeCost ? *storeCost : userCost; }

    Cost userCost;
    Ref<Cost> storeCost; // once the store has told it
    Cost value; // of what it contains
    bool onSale = false;
    std::int32_t discountID = 0;
    std::string discountText;
    engine::SimpleTimeRemaining saleTimeRemaining;
    Bonus bonus = Bonus::NotBought;
    Weak<FlashSale> flashSale;
};

}
