#pragma once

#include "game/defs/forward.h"
#include "game/defs/items/chest_card_def.h"
#include "game/names.h"

namespace game
{

enum class LootType {
    None = 0,
    Gold,
    Gem,
    Loot,
    Buff,
    ActiveBuff = 5,
    SeasonBuff,
    Hero,
    Chest,
    Familiar,
    Tile = 10,
    TikkorCraftPiece,
    TikkorCore,
    TikkorCoreExp,
    TimeGatePiece,
    TrialsStartCurrency = 15,
    LegendaryCurrency,
    Skin,
    Feat,
    ClickSkin,
    FamiliarSkin = 20,
    PatronCurrency,
    DrevaskelGems,
    FlashSale,
    PatronShopPurchase,
    External = 25,
    SetItemLevels,
    SeasonPass,
    SeasonPassPlus,
    SeasonBoost,
    CorruptedGems = 30,
    TikkorComponents
};

// The origin of a reward.
enum class LootSourceType {
    Unknown = 0,
    Premium = 1,
    Boss = 2,
    GenericChest = 4,
    PatronShop = 8,
    Promotion = 16,
    Challenge = 32,
    Seasons = 64,
    FreeItem = 128,
    CorruptedGemShop = 256,
    StreamShop = 512
};

// One reward, and the card that shows it (CardGraphic, CardRarity …: see ChestCardDef). Held by Ref: list, card and
// dialog share it. All fields may be written; 0 means that nothing of the kind is added.
class ChestLootDetails : public ChestCardDef
{
public:
    // Reads the data of an answer and fills the card. Without data all amounts are 0.
    explicit ChestLootDetails(
        const Json& data = {}, bool isFromRealChest = false, LootSourceType source = LootSourceType::Unknown);
    // Makes a reward of `amount` of one thing, from a real chest. The fields are those of its kind, such as AddBuffID
    // and AddBuffAmount.
    using Field = std::int32_t ChestLootDetails::*;
    static Ref<ChestLootDetails> Of(
        LootType, std::int32_t id, Field idField, Field amountField, const ChestCardDef&, std::int32_t amount = 1);
    LootType Type{};
    std::int32_t TypeID = 0;
    Quad Amount;
    LootSourceType LootSource{};
    bool IsFromRealChest = false;
    std::int32_t AddLootAmount = 0;
    std::int32_t AddLootID = 0;
    std::int32_t AddBuffAmount = 0;
    std::int32_t AddBuffID = 0;
    std::int32_t AddActiveBuffAmount = 0;
    std::int32_t AddActiveBuffID = 0;
    std::int32_t AddChestAmount = 0;
    std::int32_t AddChestID = 0;
    std::int32_t AddHeroAmount = 0;
    std::int32_t AddHeroID = 0;
    std::int32_t AddFamiliarAmount = 0;
    std::int32_t AddFamiliarID = 0;
    std::int32_t AddFeatAmount = 0;
    std::int32_t AddFeatID = 0;
    std::int32_t AddSkinAmount = 0;
    std::int32_t AddSkinID = 0;
    std::int32_t AddClickSkinAmount = 0;
    std::int32_t AddClickSkinID = 0;
    std::int32_t AddFamiliarSkinAmount = 0;
    std::int32_t AddFamiliarSkinID = 0;
    std::int32_t AddTileAmount = 0;
    std::int32_t AddTileID = 0;
    std::int32_t RecoverBuffAmount = 0;
    std::int32_t RecoverBuffID = 0;
    std::int32_t DisenchantLootAmount = 0;
    std::int32_t DisenchantLootID = 0;
    std::int32_t AddSoftCurrencyAmount = 0; // gems
    std::int32_t AddCorruptedGems = 0;
    std::int32_t AddTimeGatePieceAmount = 0;
    std::int32_t AddTikkorCraftPieceAmount = 0;
    std::int32_t AddTrialsStartCurrencyAmount = 0;
    std::int32_t AddChestShinyAmount = 0;
    std::int32_t AddSeasonBuffID = 0;
    std::int32_t AddPatronCurrencyID = 0;
    std::int32_t AddTikkorCoreEXP = 0; // for core TypeID
    std::int32_t UnlockTikkorCoreID = 0;
    std::int32_t AddDrevaskelRedGemsAmount = 0;
    std::int32_t AddExternalAmount = 0;
    std::int32_t RemoveLootID = 0;
    std::int32_t DisenchantForPreviousRarity = 0;
    std::int32_t SetItemLevelsHeroID = 0;
    std::int32_t ShowMoreLoot = 0; // how many more this one stands for
    Quad AddGoldAmount;
    Quad AddLegendaryCurrencyAmount;
    double AddPatronCurrencyAmount = 0;
    Symbol AddTrialsStartCurrencyType; // "any", "normal"
    Dictionary<std::int32_t, double> NewItemLevelsBySlotID;
    bool UnlockSeasonPass = false;
    bool UnlockSeasonPassPlus = false;
    bool UnlockSeasonBoost = false;
    bool IsUserOfferChest = false;
    std::string TypeString() const; // "chest", "tikkor_core"; empty for some
    std::string Key() const; // "chest_2", without an id "chest"
    // A line of text for an offer. Hero and chest replace those that the offer leaves open.
    std::string GetText(HeroDef*, ChestTypeDef*) const;
    void ReadData(const Json&); // starts over; only source and IsFromRealChest stay
    void SetDetails(); // fills the card anew after amounts were changed

private:
    void ReadKind(const Json&);
    void ReadItem(const Json&);
    void ReadItemLevels(const Json&);
    void ShowCurrencies();
    void ShowPieces();
    void ShowItems();
    void ShowChests();
    void ShowCollectibles();
    void ShowSeasonPass();
    void ShowCardOf(const IChestCardSource*); // none: the card stays
};

}
