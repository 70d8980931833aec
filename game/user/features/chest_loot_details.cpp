/*
 * Turns one reward record into typed amounts and ids, and into the card that shows them. ReadData
 * resets the object, finds the LootType by the record's type name or else by its keys, and lets
 * ReadKind fill the fields of that one kind. SetDetails then runs the Show methods, which work
 * from those fields, often by copying a definition's card, so reading has to come before showing.
 * Of skips all this and builds an object from a ready card. GetText and Key work on the finished
 * fields.
 */
#include "game/user/features/chest_loot_details.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/click_skin_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/familiar_skin_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace Utils = engine::Utils;

namespace
{

constexpr std::int32_t legendaryPointsGraphic = 11040;

// "Gain $amount Gems"
template <class T>
std::string TextWithAmount(Symbol key, std::string_view english, const T& amount)
{
    return Text(key, english, {{"$amount", amount}});
}

std::int32_t WholeNumber(Quad amount)
{
    // The amount must fit 32 bits. Gold doesn't pass through here, and Amount itself keeps what
    // was read.
    return static_cast<std::int32_t>(amount);
}

// " x3", nothing for a single one.
std::string TimesText(std::int32_t count)
{
    return count >= 2 ? base::Concat(" x", count) : std::string();
}

using Kind = std::pair<Symbol, LootType>;

// Several names lead to one type, so the type alone doesn't tell which name the record had. That
// is why ReadData has to look for "weekly_party_chests" once more.
LootType TypeByName(Symbol name)
{
    static const Dictionary<Symbol, LootType> types = {
        {"loot"_sym, LootType::Loot},
        {"promotion_loot"_sym, LootType::Loot},
        {"generic_chests"_sym, LootType::Chest},
        {"rare_chests"_sym, LootType::Chest},
        {"event_chests"_sym, LootType::Chest},
        {"weekly_party_chests"_sym, LootType::Chest},
        {"activate_buff"_sym, LootType::ActiveBuff},
        {"season_buff"_sym, LootType::SeasonBuff},
        {"award_buff"_sym, LootType::Buff},
        {"unlock_valdrun"_sym, LootType::Hero},
        {"skin"_sym, LootType::Skin},
        {"valdrun_skin"_sym, LootType::Skin},
        {"click_skin"_sym, LootType::ClickSkin},
        {"valdrun_feat"_sym, LootType::Feat},
        {"familiar"_sym, LootType::Familiar},
        {"familiar_skin"_sym, LootType::FamiliarSkin},
        {"time_gate_piece"_sym, LootType::TimeGatePiece},
        {"patron_currency"_sym, LootType::PatronCurrency},
        {"tikkor_crafting_pieces"_sym, LootType::TikkorCraftPiece},
        {"tikkor_core"_sym, LootType::TikkorCore},
        {"unlock_tikkor_core"_sym, LootType::TikkorCore},
        {"tikkor_core_exp"_sym, LootType::TikkorCoreExp},
        {"award_tikkor_core_exp"_sym, LootType::TikkorCoreExp},
        {"trials_start_currency"_sym, LootType::TrialsStartCurrency},
        {"legendary_currency"_sym, LootType::LegendaryCurrency},
        {"scales_of_zhavarr"_sym, LootType::LegendaryCurrency},
        {"award_gems"_sym, LootType::Gem},
        {"gems"_sym, LootType::Gem},
        {"external"_sym, LootType::External},
        {"set_item_levels"_sym, LootType::SetItemLevels},
        {"season_pass"_sym, LootType::SeasonPass},
        {"season_pass_plus"_sym, LootType::SeasonPassPlus},
        {"season_reward_tier"_sym, LootType::SeasonBoost},
        {"corrupted_gems"_sym, LootType::CorruptedGems},
    };
    return types.Get(name);
}

// For records that don't name their type. The first key that is there decides.
LootType TypeByKeys(const Json& data)
{
    // A list and not a Dictionary because the order ranks the keys: a record with chest_type_id
    // and hero_id is a Chest, as chest_type_id stands earlier. Only the key's presence counts, so
    // one with the value 0 decides too. A new key has to be put where its rank belongs.
    static const std::vector<Kind> keys = {
        {"add_gold_amount"_sym, LootType::Gold},
        {"award_gems"_sym, LootType::Gem},
        {"add_soft_currency"_sym, LootType::Gem},
        {"gems"_sym, LootType::Gem},
        {"add_time_gate_key_piece"_sym, LootType::TimeGatePiece},
        {"unlock_tikkor_core"_sym, LootType::TikkorCore},
        {"award_tikkor_core_exp"_sym, LootType::TikkorCoreExp},
        {"tikkor_crafting_pieces"_sym, LootType::TikkorCraftPiece},
        {"add_tikkor_crafting_pieces"_sym, LootType::TikkorCraftPiece},
        {"add_trials_campaign_currency"_sym, LootType::TrialsStartCurrency},
        {"add_legendary_currency"_sym, LootType::LegendaryCurrency},
        {"add_item_id"_sym, LootType::Loot},
        {"disenchant_item_id"_sym, LootType::Loot},
        {"loot_id"_sym, LootType::Loot},
        {"add_buff_id"_sym, LootType::ActiveBuff},
        {"add_inventory_buff_id"_sym, LootType::Buff},
        {"buff_id"_sym, LootType::Buff},
        {"unlock_season_buff"_sym, LootType::SeasonBuff},
        {"chest_type_id"_sym, LootType::Chest},
        {"add_chest"_sym, LootType::Chest},
        {"chest_id"_sym, LootType::Chest},
        {"hero_id"_sym, LootType::Hero},
        {"add_familiar_id"_sym, LootType::Familiar},
        {"familiar_id"_sym, LootType::Familiar},
        {"unlock_hero_feat"_sym, LootType::Feat},
        {"feat_id"_sym, LootType::Feat},
        {"unlock_hero_skin"_sym, LootType::Skin},
        {"skin_id"_sym, LootType::Skin},
        {"hero_skin_id"_sym, LootType::Skin},
        {"unlock_click_skin"_sym, LootType::ClickSkin},
        {"click_skin_id"_sym, LootType::ClickSkin},
        {"unlock_familiar_skin"_sym, LootType::FamiliarSkin},
        {"familiar_skin_id"_sym, LootType::FamiliarSkin},
        {"add_tile_id"_sym, LootType::Tile},
        {"tile_id"_sym, LootType::Tile},
        {"display_external_card"_sym, LootType::External},
        {"new_levels"_sym, LootType::SetItemLevels},
        {"unlock_season_pass"_sym, LootType::SeasonPass},
        {"unlock_season_pass_plus"_sym, LootType::SeasonPassPlus},
        {"buy_reward_tier"_sym, LootType::SeasonBoost},
        {"add_red_gems"_sym, LootType::DrevaskelGems},
        {"award_corrupted_gems"_sym, LootType::CorruptedGems},
    };
    const auto found = std::ranges::find_if(keys, [&data](const Kind& kind) { return data.Has(kind.first); });
    return found == keys.end() ? LootType::None : found->second;
}

// The type name goes first, then the loot_item text, then the keys. None means no answer, so the
// next step is tried. {"add_gold_amount": 500} has neither type nor loot_item and becomes Gold by
// its key.
LootType TypeOf(const Json& data)
{
    LootType type = LootType::None;
    if (data.Has("type"_sym))
        type = TypeByName(SafeRead::GetSymbol(data, "type"_sym));
    // TypeByKeys has no key for patron currency, so {"loot_item": "patron_currency", "patron_id":
    // 3} would end as None without this.
    if (type == LootType::None && SafeRead::FindString(data, "loot_item"_sym) == "patron_currency")
        type = LootType::PatronCurrency;
    return type == LootType::None ? TypeByKeys(data) : type;
}

// The value of the first key that is there.
Quad FirstAmount(const Json& data, std::initializer_list<Symbol> keys, Quad fallback)
{
    // Presence decides, not size: {"count": 0, "amount": 5}, asked for count before amount, gives
    // 0. ReadKind passes the Amount it already has as the fallback, so a record without the
    // special key keeps its general count.
    for (const Symbol key : keys)
        if (data.Has(key))
            return SafeRead::Quad(data, key);
    return fallback;
}

std::int32_t FirstID(const Json& data, std::initializer_list<Symbol> keys)
{
    for (const Symbol key : keys)
        if (data.Has(key))
            return SafeRead::Int(data, key);
    // 0 stands for no id: Key leaves it out, ShowChests takes the gold chest for it, and GetText
    // lets the caller's hero or chest fill the gap.
    return 0;
}

std::string GetGemDescription(Rarity rarity)
{
    // Epic gems share the "rare" texts, since there are only three kinds. The number is drawn anew
    // on each call, so the same record can get another text when it is read again. A possible key
    // is gem_flavor_uncommon_3.
    const std::string_view kind = rarity <= Rarity::Common ? "common"
        : rarity == Rarity::Uncommon                       ? "uncommon"
                                                           : "rare";
    return Text(Symbol(base::Concat("gem_flavor_", kind, "_", Utils::GetRandom(1, 7))));
}

std::int32_t GoldGraphic(Quad amount)
{
    // Ordered from the highest limit down, as the loop takes the first one that is exceeded. An
    // amount equal to a limit belongs to the step below: 1000 gives 212 and 1001 gives 213.
    // 5,000,000 is above 100,000 but not above 100,000,000, and gives 214.
    constexpr std::pair<double, std::int32_t> graphics[] = {
        {100'000'000'000'000.0, 217}, {100'000'000'000.0, 216}, {100'000'000.0, 215}, {100'000.0, 214}, {1000.0, 213}};
    for (const auto& [above, graphic] : graphics)
        if (amount > above)
            return graphic;
    return 212;
}

}

ChestLootDetails::ChestLootDetails(const Json& data, bool isFromRealChest, LootSourceType source)
{
    // A record that is nothing leaves the fields at their initial values. Of counts on that, and
    // so does the reset in ReadData, which builds an object from an empty record and would
    // otherwise call itself without end.
    if (!data.IsNothing())
        ReadData(data);
    IsFromRealChest = isFromRealChest;
    LootSource = source;
}

Ref<ChestLootDetails> ChestLootDetails::Of(
    LootType type, std::int32_t id, Field idField, Field amountField, const ChestCardDef& card, std::int32_t amount)
{
    // The two member pointers choose the kind's own fields, so id and amount land both there and
    // in the general TypeID and Amount. With AddChestID, AddChestAmount, id 5 and amount 3, TypeID
    // and AddChestID become 5, Amount and AddChestAmount 3. SetDetails doesn't run, so the card is
    // the one passed in.
    const auto details = New<ChestLootDetails>(Json(), true);
    details->Type = type;
    details->TypeID = details.Get()->*idField = id;
    details->Amount = details.Get()->*amountField = amount;
    details->CopyDetails(card);
    return details;
}

// --- Names

std::string ChestLootDetails::TypeString() const
{
    // These aren't the names TypeByName reads: Gem is "gem" here, but "gems" or "award_gems"
    // there. Key is built from them, so a changed name changes the keys as well.
    static const Dictionary<LootType, std::string_view> names = {
        {LootType::None, "none"},
        {LootType::Gold, "gold"},
        {LootType::Gem, "gem"},
        {LootType::Loot, "loot"},
        {LootType::Buff, "buff"},
        {LootType::ActiveBuff, "active_buff"},
        {LootType::SeasonBuff, "season_buff"},
        {LootType::Hero, "hero"},
        {LootType::Chest, "chest"},
        {LootType::Familiar, "familiar"},
        {LootType::Tile, "tile"},
        {LootType::TikkorCraftPiece, "tikkor_crafting_piece"},
        {LootType::TikkorCore, "tikkor_core"},
        {LootType::TikkorCoreExp, "tikkor_core_exp"},
        {LootType::TimeGatePiece, "time_gate_piece"},
        {LootType::TrialsStartCurrency, "trials_start_currency"},
        {LootType::LegendaryCurrency, "legendary_currency"},
        {LootType::Skin, "skin"},
        {LootType::Feat, "feat"},
        {LootType::ClickSkin, "click_skin"},
        {LootType::FamiliarSkin, "familiar_skin"},
        {LootType::PatronCurrency, "patron_currency"},
        {LootType::DrevaskelGems, "drevaskel_gems"},
        {LootType::SetItemLevels, "set_item_levels"},
        {LootType::SeasonPass, "season_pass"},
        {LootType::SeasonPassPlus, "season_pass_plus"},
        {LootType::SeasonBoost, "season_reward_tier"},
        {LootType::CorruptedGems, "corrupted_gems"},
        {LootType::TikkorComponents, "tikkor_components"},
    };
    return std::string(names.Get(Type));
}

std::string ChestLootDetails::Key() const
{
    // A Chest with TypeID 7 gives chest_7, while gold, which has no id, gives plain gold.
    return TypeID >= 1 ? base::Concat(TypeString(), "_", TypeID) : TypeString();
}

std::string ChestLootDetails::GetText(HeroDef* hero, ChestTypeDef* chest) const
{
    // The three cases below are for rewards with an amount but no id, where the card can't name
    // the thing yet. The caller's hero or chest then supplies the name. Without it only the prefix
    // is left, which is empty unless the card is golden.
    const std::string prefix
        = CardShininess == Shininess::Gold ? Text("golden_epic_contents"_sym) + " " : std::string();
    if (AddChestAmount >= 1 && AddChestID == 0)
        return chest ? prefix + chest->GetChestCardDef(AddChestAmount).CardName : prefix;
    if (AddHeroAmount >= 1 && AddHeroID == 0)
        return hero ? hero->GetChestCardDef()->CardName : prefix;
    if (AddLootAmount >= 1 && AddLootID == 0) {
        // An item without an id is the golden epic of the given hero, found by GoldenEpicID, and
        // the prefix goes before its name. The hero case above leaves the prefix out.
        const LootDef* const item = hero ? OstvarsGameDataSet::Instance().GetLootDefByID(hero->GoldenEpicID) : nullptr;
        return item ? prefix + item->GetChestCardDef()->CardName : prefix;
    }
    return prefix + CardName;
}

// --- Reading

void ChestLootDetails::ReadData(const Json& data)
{
    *this = ChestLootDetails({}, IsFromRealChest, LootSource);
    // The reset above keeps just IsFromRealChest and LootSource, so nothing of an earlier record
    // survives a second call. TypeOf has to run before ReadKind, whose switch depends on Type.
    Type = TypeOf(data);
    IsUserOfferChest = SafeRead::FindString(data, "type"_sym) == "weekly_party_chests";
    // The general amount, one if the record gives none. ReadKind may replace it with the value of
    // a more special key, such as award_gems.
    Amount = FirstAmount(data, {"count"_sym, "num"_sym, "amount"_sym}, 1);
    CardLootAction = SafeRead::GetSymbol(data, "loot_action"_sym);
    if (data.Has("rarity"_sym))
        CardRarity = GetRarity(SafeRead::Int(data, "rarity"_sym), Rarity::Common);
    ReadKind(data);
    // ShowSeasonPass looks at these flags and not at Type, so they have to be set before
    // SetDetails.
    UnlockSeasonPass = Type == LootType::SeasonPass;
    UnlockSeasonPassPlus = Type == LootType::SeasonPassPlus;
    UnlockSeasonBoost = Type == LootType::SeasonBoost;
    SetDetails();
    // Comes after SetDetails so that the record's value wins over whatever shine the card brought,
    // the gild of an External card included. The clamp keeps the cast within 0 to 2: 5 becomes 2
    // and -1 becomes 0.
    if (data.Has("gild_level"_sym))
        CardShininess = static_cast<Shininess>(std::clamp(SafeRead::Int(data, "gild_level"_sym), 0, 2));
}

void ChestLootDetails::ReadKind(const Json& data)
{
    const auto readID
        = [&](std::int32_t& id, std::initializer_list<Symbol> keys) { id = TypeID = FirstID(data, keys); };
    // Uses the Amount read before the switch, so the kinds that go through here need count, num or
    // amount to give more than one.
    const auto readItem = [&](std::int32_t& amount, std::int32_t& id, std::initializer_list<Symbol> keys) {
        amount = WholeNumber(Amount);
        readID(id, keys);
    };
    switch (Type) {
    case LootType::Gold:
        AddGoldAmount = Amount = SafeRead::Quad(data, "add_gold_amount"_sym, Amount);
        break;
    case LootType::Gem:
        // A special key beats the general count: {"award_gems": 200, "count": 3} gives 200, while
        // {"type": "gems", "count": 50} gives 50.
        Amount = FirstAmount(data, {"gems"_sym, "award_gems"_sym, "add_soft_currency"_sym}, Amount);
        AddSoftCurrencyAmount = WholeNumber(Amount);
        break;
    case LootType::CorruptedGems:
        Amount = FirstAmount(data, {"award_corrupted_gems"_sym, "corrupted_gems"_sym}, Amount);
        AddCorruptedGems = WholeNumber(Amount);
        break;
    case LootType::TimeGatePiece:
        Amount = FirstAmount(data, {"count"_sym, "num"_sym}, Amount);
        AddTimeGatePieceAmount = WholeNumber(Amount);
        break;
    case LootType::PatronCurrency:
        AddPatronCurrencyAmount = static_cast<double>(Amount);
        readID(AddPatronCurrencyID, {"patron_id"_sym});
        break;
    case LootType::TikkorCraftPiece:
        Amount = FirstAmount(data, {"tikkor_crafting_pieces"_sym, "add_tikkor_crafting_pieces"_sym}, Amount);
        AddTikkorCraftPieceAmount = WholeNumber(Amount);
        break;
    case LootType::TikkorCore:
        readID(UnlockTikkorCoreID, {"tikkor_core_id"_sym, "unlock_tikkor_core"_sym});
        break;
    case LootType::TikkorCoreExp:
        // Only TypeID takes the core's id here, and the experience comes from
        // award_tikkor_core_exp alone, whatever count says.
        TypeID = SafeRead::Int(data, "tikkor_core_id"_sym);
        Amount = SafeRead::Quad(data, "award_tikkor_core_exp"_sym);
        AddTikkorCoreEXP = WholeNumber(Amount);
        break;
    case LootType::TrialsStartCurrency:
        Amount = SafeRead::Quad(data, "add_trials_campaign_currency"_sym, Amount);
        AddTrialsStartCurrencyAmount = WholeNumber(Amount);
        // A record without a currency_type counts as "any", which picks the prismatic vial in
        // ShowPieces.
        AddTrialsStartCurrencyType = SafeRead::GetSymbol(data, "currency_type"_sym, "any"_sym);
        break;
    case LootType::LegendaryCurrency:
        // For an amount above zero SetDetails later writes name, graphic and rarity once more, so
        // the card ends as Legendary and not Epic, with the amount in its name. Description and
        // Count come only from here.
        AddLegendaryCurrencyAmount = Amount = SafeRead::Quad(data, "add_legendary_currency"_sym, Amount);
        CardName = Text("multiplayer_points_name"_sym, "Scales of Zhavarr");
        CardDescription = Text(
            "scales_of_zhavarr_desc"_sym, "Scales of Zhavarr can be used to forge and upgrade Legendary equipment");
        CardGraphic = legendaryPointsGraphic;
        CardRarity = Rarity::Epic;
        ChestCardType = CardType::LegendaryCurrency;
        Count = WholeNumber(Amount);
        break;
    case LootType::Loot:
        ReadItem(data);
        break;
    case LootType::Buff:
        readItem(AddBuffAmount, AddBuffID, {"buff_id"_sym, "add_inventory_buff_id"_sym});
        break;
    case LootType::ActiveBuff:
        readItem(AddActiveBuffAmount, AddActiveBuffID, {"buff_id"_sym, "add_buff_id"_sym, "add_inventory_buff_id"_sym});
        break;
    case LootType::SeasonBuff:
        readID(AddSeasonBuffID, {"unlock_season_buff"_sym});
        break;
    case LootType::Chest:
        readItem(AddChestAmount, AddChestID, {"chest_type_id"_sym, "add_chest_id"_sym, "add_chest"_sym});
        AddChestShinyAmount = SafeRead::Int(data, "shinies"_sym);
        break;
    case LootType::Hero:
        readItem(AddHeroAmount, AddHeroID, {"hero_id"_sym});
        break;
    case LootType::Familiar:
        readItem(AddFamiliarAmount, AddFamiliarID, {"familiar_id"_sym, "add_familiar_id"_sym});
        break;
    case LootType::Feat:
        readItem(AddFeatAmount, AddFeatID, {"feat_id"_sym, "unlock_hero_feat"_sym});
        break;
    case LootType::Skin:
        readItem(AddSkinAmount, AddSkinID, {"skin_id"_sym, "hero_skin_id"_sym, "unlock_hero_skin"_sym});
        break;
    case LootType::ClickSkin:
        readItem(AddClickSkinAmount, AddClickSkinID, {"click_skin_id"_sym, "unlock_click_skin"_sym});
        break;
    case LootType::FamiliarSkin:
        readItem(AddFamiliarSkinAmount, AddFamiliarSkinID, {"familiar_skin_id"_sym, "unlock_familiar_skin"_sym});
        break;
    case LootType::Tile:
        readItem(AddTileAmount, AddTileID, {"tile_id"_sym, "add_tile_id"_sym});
        break;
    case LootType::DrevaskelGems:
        AddDrevaskelRedGemsAmount = SafeRead::Int(data, "add_red_gems"_sym);
        Amount = AddDrevaskelRedGemsAmount;
        break;
    case LootType::External:
        AddExternalAmount = WholeNumber(Amount);
        // This card comes whole from the record: no definition is asked, and none of the Show
        // methods touches it. ReadData puts gild_level over gild if the record has both.
        ChestCardType = CardType::External;
        CardGraphic = SafeRead::Int(data, "graphic_id"_sym);
        CardName = SafeRead::GetString(data, "name"_sym);
        CardDescription = SafeRead::GetString(data, "message"_sym);
        CardShininess = static_cast<Shininess>(std::clamp(SafeRead::Int(data, "gild"_sym), 0, 2));
        break;
    case LootType::SetItemLevels:
        ReadItemLevels(data);
        break;
    default:
        break;
    }
}

void ChestLootDetails::ReadItem(const Json& data)
{
    AddLootAmount = WholeNumber(Amount);
    AddLootID = TypeID = FirstID(data, {"loot_id"_sym, "add_item_id"_sym});
    RemoveLootID = SafeRead::Int(data, "remove_item_id"_sym);
    // Here the item is given up, not gained. Clearing the add fields keeps ShowItems from showing
    // it as a gain: with disenchant_item_id 12 and disenchant_amount 3, AddLootAmount and
    // AddLootID are 0, DisenchantLootAmount is 3 and TypeID is 12. Without disenchant_amount the
    // general count is used.
    if (data.Has("disenchant_item_id"_sym)) {
        AddLootAmount = AddLootID = 0;
        Amount = SafeRead::Quad(data, "disenchant_amount"_sym, Amount);
        DisenchantLootAmount = WholeNumber(Amount);
        DisenchantLootID = TypeID = SafeRead::Int(data, "disenchant_item_id"_sym);
    }
    if (const Json& recovered = data["recover_inventory_buff"_sym]; recovered.AsDictionary()) {
        RecoverBuffAmount = SafeRead::Int(recovered, "count"_sym, 1);
        RecoverBuffID = SafeRead::Int(recovered, "id"_sym);
    }
}

void ChestLootDetails::ReadItemLevels(const Json& data)
{
    const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(SafeRead::Int(data, "hero_id"_sym));
    // An unknown hero leaves the card untouched and SetItemLevelsHeroID unset, and the new levels
    // aren't read either.
    if (!hero)
        return;
    CardName = Text("item_level"_sym, "Item Level");
    CardTitle = Utils::Replace(
        TextWithAmount("ilevels_for_hero_gear"_sym, "$amount levels for $name's gear", Amount), "$name", hero->Name());
    ChestCardType = CardType::Hero;
    CardGraphic = hero->Graphic;
    SetItemLevelsHeroID = hero->ID;
    if (data.Has("new_levels"_sym))
        NewItemLevelsBySlotID = SafeRead::DictIntDouble(data, "new_levels"_sym);
}

// --- The card

// Fills the card. If the record has several rewards, the last one is shown.
void ChestLootDetails::SetDetails()
{
    if (IsUserOfferChest && AddChestAmount < 1)
        base::Log::Error("UserLootHandler: Loot handler data claims to be a user offer but chest amount is zero!");
    // All the Show methods run, whatever the Type, and leave the card alone if their own fields
    // aren't set. Moving a call would change which reward wins where fields of several kinds are
    // set.
    ShowCurrencies();
    ShowPieces();
    ShowItems();
    ShowChests();
    ShowCollectibles();
    ShowSeasonPass();
    if (AddLegendaryCurrencyAmount > 0) {
        const std::string amount = Utils::FormatBigNumber(AddLegendaryCurrencyAmount);
        ChestCardType = CardType::LegendaryCurrency;
        CardName = amount + " " + Text("multiplayer_points_name"_sym, "Scales of Zhavarr");
        CardTitle = TextWithAmount("gain_amount_multiplayer_points"_sym, "Gain $amount Scales of Zhavarr", amount);
        CardGraphic = legendaryPointsGraphic;
        CardRarity = Rarity::Legendary;
    }
}

void ChestLootDetails::ShowCurrencies()
{
    if (AddGoldAmount > 0) {
        ChestCardType = CardType::Gold;
        CardName = Text("goober_gold_name"_sym, "Gold");
        CardDescription = Text("hefty_bag_of_gold"_sym, "A hefty bag of gold!");
        CardTitle = TextWithAmount(
            "gain_amount_gold_coins"_sym, "Gain $amount Gold Coins", Utils::FormatBigNumber(AddGoldAmount));
        CardGraphic = GoldGraphic(AddGoldAmount);
    }
    if (const std::int32_t gems = AddSoftCurrencyAmount; gems > 0) {
        const std::string amount = Utils::FormatNumber(gems);
        ChestCardType = CardType::Gems;
        CardName = amount + " " + Text("gems"_sym, "Gems");
        CardTitle = TextWithAmount("gain_amount_gems"_sym, "Gain $amount Gems", amount);
        // An amount equal to a limit belongs to the higher step: 99 is Common, 100 Uncommon, 1000
        // Rare and 5000 Epic. This replaces a rarity from the record, and must be set before the
        // description and the graphic, which are chosen by it. Rare and Epic share graphic 709.
        CardRarity = gems < 100 ? Rarity::Common
            : gems < 1000       ? Rarity::Uncommon
            : gems < 5000       ? Rarity::Rare
                                : Rarity::Epic;
        CardDescription = GetGemDescription(CardRarity);
        CardGraphic = CardRarity == Rarity::Common ? 557 : CardRarity == Rarity::Uncommon ? 708 : 709;
    }
    if (const std::int32_t gems = AddCorruptedGems; gems > 0) {
        const std::string amount = Utils::FormatNumber(gems);
        ChestCardType = CardType::CorruptedGems;
        CardName = amount + " " + Text("corrupted_gems_plural"_sym, "Corrupted Gems");
        CardTitle = TextWithAmount("gain_amount_corrupted_gems"_sym, "Gain $amount Corrupted Gems", amount);
        CardGraphic = 18788;
        // Tested from the top down, each limit included: 21,000 is Rare, 20,999 Uncommon. There is
        // no Common step.
        CardRarity = gems >= 120'000 ? Rarity::Legendary
            : gems >= 44'000         ? Rarity::Epic
            : gems >= 21'000         ? Rarity::Rare
                                     : Rarity::Uncommon;
    }
}

void ChestLootDetails::ShowPieces()
{
    if (AddTimeGatePieceAmount > 0) {
        CardName = Text("time_gate_piece"_sym, "Time Gate Piece") + TimesText(AddTimeGatePieceAmount);
        CardDescription = Text("combine_six_to_open_time_gate"_sym, "Combine 6 pieces to open a time gate!");
        CardGraphic = 3378;
        CardRarity = Rarity::Rare;
    }
    if (AddPatronCurrencyAmount > 0) {
        CardName = Utils::FormatBigNumber(AddPatronCurrencyAmount) + " ";
        // For an unknown patron the name stays a bare number and the graphic as it was. Only an
        // amount of exactly 1 takes the singular name.
        if (const PatronDef* const patron = OstvarsGameDataSet::Instance().GetPatronDefByID(AddPatronCurrencyID)) {
            CardName += AddPatronCurrencyAmount == 1 ? patron->CurrencyName : patron->CurrencyNamePlural;
            CardGraphic = patron->CurrencyGraphicID;
        }
        CardDescription = CardName;
    }
    if (const std::int32_t count = AddTikkorCraftPieceAmount; count > 0) {
        CardName = Text("tikkor_component_pieces"_sym, "Tikkor Component Pieces");
        CardDescription = Text("to_upgrade_tikkor_components"_sym, "To upgrade Tikkor Components");
        CardTitle = count == 1
            ? Text("gain_one_tikkor_component"_sym, "Gain 1 Tikkor Component Piece")
            : TextWithAmount("gain_amount_tikkor_components"_sym, "Gain $amount Tikkor Component Pieces", count);
        CardGraphic = 8013;
        CardRarity = Rarity::Rare;
    }
    if (const std::int32_t count = AddTrialsStartCurrencyAmount; count > 0) {
        // The prismatic vial is Epic in any number. All other types show the lesser vial, whose
        // rarity grows with the count: 1 is Common, 2 Uncommon, 3 and 4 Rare, 5 and more Epic.
        if (AddTrialsStartCurrencyType == "any"_sym) {
            CardName = Text("trials_start_currency_any"_sym, "Prismatic Vial of Zhavarr Blood");
            CardGraphic = 11038;
            CardRarity = Rarity::Epic;
        } else {
            CardName = Text("trials_start_currency"_sym, "Lesser Vial of Zhavarr Blood");
            CardGraphic = 11039;
            CardRarity = count == 1 ? Rarity::Common
                : count == 2        ? Rarity::Uncommon
                : count <= 4        ? Rarity::Rare
                                    : Rarity::Epic;
        }
        CardName += TimesText(count);
        CardDescription = Text("trials_start_currency_desc"_sym, "Used to start Trials of Zhavarr campaigns!");
    }
}

void ChestLootDetails::ShowCardOf(const IChestCardSource* source)
{
    // Takes the results of the lookups untested: with no definition, or one without a card, the
    // card stays as it was. The amounts and ids that ReadKind set stay as well.
    if (const ChestCardDef* const card = source ? source->GetChestCardDef() : nullptr)
        CopyDetails(*card);
}

void ChestLootDetails::ShowItems()
{
    const OstvarsGameDataSet& defs = OstvarsGameDataSet::Instance();
    if (AddLootAmount > 0)
        ShowCardOf(defs.GetLootDefByID(AddLootID));
    if (DisenchantLootAmount > 0) {
        ShowCardOf(defs.GetLootDefByID(DisenchantLootID));
        CardDisenchantPoints = DisenchantLootAmount;
    }
    if (RecoverBuffAmount > 0) {
        const BuffDef* const buff = defs.GetBuffDefByID(RecoverBuffID);
        // Adds a message to the item's card and leaves the rest of it alone. Two buffs give "2x"
        // before the name; an unknown buff leaves the name empty.
        FlipMessage = Utils::Replace(
            TextWithAmount("loot_recovered_from_upgrade"_sym, "$amount $lootName recovered from this upgrade.",
                base::Concat(RecoverBuffAmount, "x")),
            "$lootName", buff ? buff->Name : std::string());
    }
    // The Type test lets a buff with an amount of 0 show its card too, with a Count of 0.
    if (Type == LootType::Buff || AddBuffAmount > 0) {
        ShowCardOf(defs.GetBuffDefByID(AddBuffID));
        Count = AddBuffAmount; // the definition's card shows one
    }
    if (AddActiveBuffAmount > 0)
        ShowCardOf(defs.GetBuffDefByID(AddActiveBuffID));
}

void ChestLootDetails::ShowChests()
{
    if (AddChestAmount <= 0)
        return;
    Count = AddChestAmount;
    // Chests don't go through ShowCardOf because their card depends on how many there are. A
    // missing id means the gold chest.
    const ChestTypeDef* const chest = OstvarsGameDataSet::Instance().GetChestTypeDefByID(
        AddChestID == 0 ? ChestTypeDef::GOLD_CHEST_ID : AddChestID);
    if (chest) {
        CopyDetails(chest->GetChestCardDef(AddChestAmount));
        return;
    }
    // The definitions don't have this chest, so its card can't be built. The loot action tells a
    // purchase from a redeemed code and chooses the words, so it has to be read before it is reset
    // below.
    const std::string message = CardLootAction == "new_store_generic_chest"_sym
        ? Text("USERLOOTHANDLER_LOOKS_LIKE_TEXT"_sym,
              "Looks like you bought a new type of chest. Please reload you game to see the new chest!")
        : Text("redeem_code_reload_game"_sym,
              "Looks like you are trying to redeem a code for a new type of chest. Please reload you game to see the "
              "new "
              "chest!");
    // A side effect of reading: each ReadData of such a record opens the box again.
    GameDialogs::Instance().ShowPrettyMessageBox(message, Text("ok_button"_sym, "OK"), Text("got_it"_sym, "Got it!"));
    CardLootAction = "none"_sym;
    ChestCardType = CardType::Gold;
    CardName = Text("reload"_sym, "Reload!");
    CardDescription = Text("reload_for_new_chest"_sym, "Reload for a new Chest!");
    CardTitle = Text("reload_the_game"_sym, "Default");
    CardGraphic = 1013;
}

void ChestLootDetails::ShowCollectibles()
{
    const OstvarsGameDataSet& defs = OstvarsGameDataSet::Instance();
    if (AddHeroAmount > 0)
        ShowCardOf(defs.GetHeroDefByID(AddHeroID));
    if (AddFamiliarAmount > 0)
        ShowCardOf(defs.GetFamiliarDefByID(AddFamiliarID));
    // Goes by the id and not by the amount, so a feat shows its card even with a count of 0.
    if (AddFeatID > 0)
        ShowCardOf(defs.GetHeroFeatDefByID(AddFeatID));
    if (AddSkinAmount > 0)
        ShowCardOf(defs.GetHeroSkinDefByID(AddSkinID));
    if (AddClickSkinAmount > 0)
        ShowCardOf(defs.GetClickSkinDefByID(AddClickSkinID));
    if (AddFamiliarSkinAmount > 0)
        ShowCardOf(defs.GetFamiliarSkinDefByID(AddFamiliarSkinID));
    if (AddTileAmount > 0)
        ShowCardOf(defs.GetTikkorPieceDefByID(AddTileID));
    if (UnlockTikkorCoreID > 0)
        ShowCardOf(defs.GetTikkorCoreDefByID(UnlockTikkorCoreID));
}

void ChestLootDetails::ShowSeasonPass()
{
    // Without this the season's graphic below would replace the picture of every other reward.
    if (!UnlockSeasonPass && !UnlockSeasonPassPlus)
        return;
    if (UnlockSeasonPassPlus) {
        CardName = Text("season_pass_plus"_sym, "Season Pass Plus");
        CardDescription = Text("season_pass_plus_card_desc"_sym,
            "Unlocks the ability to claim exclusive Season rewards and gives Season XP and Favor!");
        CardRarity = Rarity::Legendary;
    } else {
        CardName = Text("season_pass"_sym, "Season Pass");
        CardDescription = Text("season_desc_short"_sym, "Unlocks the ability to claim exclusive Season rewards!");
        CardRarity = Rarity::Epic;
    }
    // Both passes share the picture that the seasons handler has at this moment, so UserData has
    // to be there before such a record is read.
    CardGraphic = UserData::Instance().SeasonsHandler().SeasonPassGraphicID;
}

}
