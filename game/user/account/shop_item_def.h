#pragma once

#include "engine/core/simple_time_remaining.h"
#include "engine/core/simple_timer.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/defs/items/rarity.h"
#include "game/names.h"

namespace game
{

// A part of the stock that is only there until a certain time.
struct Expiry {
    bool HasExpiry = false;
    engine::SimpleTimeRemaining TimeRemaining;
    std::int32_t ExpiryQuantity = 0;
    bool DoShopExpiryTimer = false; // the item itself takes it out of the stock
};

struct ChestData {
    std::int32_t ChestID = 0;
    std::vector<std::int32_t> ChestHeroIDs; // heroes whose equipment the chest holds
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
    std::int32_t SlotID = 0; // his seat
    std::vector<std::int32_t> SwapHeroIDs; // owned ones
    const engine::SimpleTimeRemaining* TimeToEvent = nullptr; // of the hero's definition
    std::int32_t Popularity = 0;
};

// One thing in the shop, the same object at every refresh. Three layers describe it, each over the one before: its
// definition, the definition's shop data, and what the server says about the item.
//
// Its sources are split: shop_item_def.cpp (reading, shop data) and shop_item_definitions.cpp (definitions).
class ShopItemDef : public base::Object
{
public:
    static std::string KeyOf(std::string_view type, std::int32_t typeID); // "premium_12", "skin_7"
    std::string Key() const { return KeyOf(Type, TypeID); }

    std::string Type;
    std::int32_t TypeID = 0;
    Json DefData; // shop data of its definition
    Json Data; // of the last answer
    Set<Symbol> Tags; // only ever added to
    std::string Action;
    std::string Name;
    std::string NamePlural() const { return namePlural.value_or(Name); }
    std::string Description;
    std::vector<std::string> DescriptionFonts;
    std::string Message;
    std::string PurchaseKey;
    std::string PurchasedKey;
    std::string TimeRemainingKey;

    std::int32_t GraphicID = 0;
    std::int32_t LargeGraphicID() const { return largeGraphicID >= 1 ? largeGraphicID : GraphicID; }
    std::int32_t PortraitGraphicID = 0;
    std::int32_t IconGraphicID = 0;
    std::int32_t CornerGraphicID = 0;
    std::vector<std::int32_t> GraphicIDs; // of offers
    std::vector<std::int32_t> PreloadGraphicIDs;
    Rarity GetRarity() const { return rarity; }
    std::optional<Color> ColorTop;
    std::optional<Color> ColorBottom;

    bool DisableBackButton = false;
    bool Filler = false;
    bool IsPurchased = false;
    bool NewPage = false;
    // The item asks for its display data to be applied again; UserShopHandler resets them.
    bool PreviewDisplayDataDirty = false;
    bool ViewDisplayDataDirty = false;

    double PercentOff = 0;
    engine::SimpleTimeRemaining TimeRemaining;
    engine::SimpleTimeRemaining SoftCostTimeRemaining;
    std::vector<Ref<Cost>> Prices;
    std::int32_t UserRemainingStock = 0; // -1: unlimited
    game::Expiry Expiry;
    Callback<void()> OnStockExpiry;

    std::vector<PremiumItemDef*> UserItems;
    // Values that replace those of UserItems, by position. Lists may be shorter.
    std::vector<std::string> UserItemTitles;
    std::vector<std::int32_t> UserItemGraphics;
    std::vector<Rarity> UserItemRarities;
    std::vector<std::string> ShownTypes;

    ChestLootList LootDetails;
    ChestCardDef* GetChestCardDef() const { return chestCard; } // or none
    Ref<UserOfferDef> OfferDef; // of offers
    game::ChestData ChestData;
    game::HeroData HeroData;
    game::PackData PackData;

    void ReadData(const Json& item); // again at each refresh; what the answer doesn't name stays, except an offer

private:
    void EndOffer();
    void ReadShopData(const Json&);
    void ReadExpiry(const Json&);
    void StockExpired();

    void InitFromDefinition();
    void Init(const ChestTypeDef&);
    void Init(PremiumItemDef&);
    void Init(HeroDef&);
    void Init(HeroSkinDef&);
    void Init(const BuffDef&);
    void Init(const LootDef&);
    void Init(const HeroFeatDef&);
    void Init(const UserOfferDef&);
    void Init(const CorruptedGemShopItemDef&);
    // For familiars, their skins and click skins, which differ only in their graphics.
    template <class Def>
    void InitBought(Def&, std::int32_t graphic, std::int32_t icon);
    void InitForHero(const HeroDef&, std::int32_t icon, std::string_view description);
    void SetGraphics(std::int32_t graphic, std::int32_t large, std::int32_t icon);

    std::optional<std::string> namePlural;
    std::int32_t largeGraphicID = 0;
    Rarity rarity{};
    Ref<ChestCardDef> chestCard;
    engine::SimpleTimer expiryTimer;
    bool expiryDateKnown = false;
};

}
