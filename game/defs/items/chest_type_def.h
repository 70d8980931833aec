/*
 * Describes one kind of chest: its texts, graphics, price, and the cards and loot it shows.
 * ReadData takes these from a JSON record. The kind tests below are worked out from the ID, the
 * number of Heroes and the currency of the cost, independently of each other, so one chest can
 * pass several. Cards and loot sit in mutable dictionaries, so that const getters can add to them.
 */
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
    void AllDataLoaded() override;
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
    std::int32_t ResetForcedWin = -1;
    std::vector<std::int32_t> Heroes; // heroes whose equipment the chest holds
    std::vector<std::int32_t> PremiumItemIDs;
    bool IsPremium = false;
    bool IsUserOfferChest = false;
    // Hands out the chest's own cost, so a change made through it also changes what IsPatronChest
    // and PatronID answer.
    Cost& GetCost() { return *cost; }
    std::vector<Cost> SoftCosts() const; // gems, or tokens while their event runs
    Json Details;
    Json ShopData;
    bool IsBaseChest() const { return ID == SILVER_CHEST_ID || ID == GOLD_CHEST_ID; }
    // Goes by the number of heroes alone: two entries in Heroes make an event chest, one makes a
    // hero chest, none makes neither.
    bool IsEventChest() const { return Heroes.size() > 1; }
    bool IsHeroChest() const { return Heroes.size() == 1; }
    bool IsPatronChest() const { return cost->Type == CostType::PatronCurrency; }
    // DefID is taken as a patron only when the currency is PatronCurrency; 0 stands for no patron.
    std::int32_t PatronID() const { return IsPatronChest() ? cost->DefID : 0; }
    PromotionDef* ActivePromotion() const; // of the account's, or none
    std::vector<std::int32_t> GetChestHeroIDs() const; // of base and patron chests those that the account owns
    std::string GetShopItemKey() const;
    ChestCardDef& GetChestCardDef(std::int32_t count = 1) const;
    ChestLootDetails& GetChestLootDetails(std::int32_t count = 1) const; // both are kept for each count
    std::int32_t GetPityTimer() const;
    std::string GetPityString(std::int32_t pityCount = -1) const; // below 0: that of GetPityTimer
    Ref<ChestTypeDef> Copy() const;

private:
    void ReadDetails();
    std::string DescribeCards() const;
    bool IsPromotedBy(const PromotionDef&) const;

    // The handle is const, so the chest keeps the same Cost object for life, though its contents
    // can change.
    const Ref<Cost> cost = New<Cost>();
    std::int32_t minRarity = 0;
    std::int32_t maxRarity = 0;
    mutable Dictionary<std::int32_t, Ref<ChestCardDef>> cards;
    mutable Dictionary<std::int32_t, Ref<ChestLootDetails>> loot;
};

}
