/*
 * Reads what a kind of chest contains and costs, and turns that into the texts, cards and loot
 * details that the shop and inventory show. ReadData takes the raw record, and AllDataLoaded
 * writes the description, which needs the names of heroes and patrons from other definitions.
 * Cards and loot details are kept by the number of chests they stand for, and objects that were
 * handed out stay the same when the definition is read again. Questions about promotions, events,
 * owned heroes and guaranteed wins are answered from the current user data at each call.
 */
#include "game/defs/items/chest_type_def.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/utils_number.h"
#include "game/app/game_settings.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/features/promotion_def.h"
#include "game/defs/field_reader.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/features/user_promotion_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

// These four IDs choose their own description in DescribeCards. The one for components also
// changes the wording in GetPityString.
constexpr std::int32_t goldSupplyChest = 37;
constexpr std::int32_t tikkorComponentChest = 230;
constexpr std::int32_t electrumChest = 282;
constexpr std::int32_t trialsChest = 323;

}

void ChestTypeDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("name"_sym, Name);
    read("graphic_id"_sym, GraphicID);
    read("store_graphic_id"_sym, StoreGraphicID);
    // The name has to be read first, since the plural is made from it when the data has none:
    // "Gold Chest" becomes "Gold Chests".
    NamePlural = SafeRead::GetString(record, "name_plural"_sym, Name + "s");
    // Without a dictionary of details the fields that come from it keep the values they had.
    if (!record["details"_sym].AsDictionary())
        return;
    Details = record["details"_sym];
    ReadDetails();
}

void ChestTypeDef::ReadDetails()
{
    const Json& details = Details;
    const FieldReader read(details);
    IsPremium = SafeRead::Bool(details, "gold_is_quantum"_sym);
    read("inventory_graphic_id"_sym, InventoryGraphicID);
    read("stream_reward_graphic_id"_sym, StreamRewardGraphicID);
    read("short_name"_sym, ShortName);
    CardDescription = SafeRead::GetString(details, "card_description"_sym);
    const Json& forcedWin = details["forced_win"_sym];
    // Tells two cases apart: a chest without "forced_win" gets -1 for both counts, while one that
    // has it but lacks a count gets 0 for that count.
    const std::int32_t missing = forcedWin.AsDictionary() ? 0 : -1;
    FirstForcedWin = SafeRead::Int(forcedWin, "first_count"_sym, missing);
    ResetForcedWin = SafeRead::Int(forcedWin, "reset_count"_sym, missing);
    LootCount = SafeRead::Int(details, "num_items"_sym);
    minRarity = SafeRead::Int(details, "min_rarity"_sym);
    maxRarity = SafeRead::Int(details, "max_rarity"_sym);
    // Emptied first because a definition can be read more than once. If several item rewards name
    // heroes, the last one counts.
    Heroes.clear();
    for (const Json* reward : SafeRead::ListDictStrObj(details, "rewards"_sym))
        if (SafeRead::GetString(reward, "reward"_sym) == "item" && reward->Has("for_ostvars"_sym))
            Heroes = SafeRead::ListInt(reward, "for_ostvars"_sym);
    EventLogoGraphicID = SafeRead::Int(details, "event_logo_graphic_id"_sym);
    if (details.Has("cost"_sym))
        cost->ReadData(details["cost"_sym]);
    // A list in the data goes first. The fixed lists are only for premium chests without one, so
    // IsPremium must be known by now.
    if (details.Has("premium_item_ids"_sym))
        PremiumItemIDs = SafeRead::ListInt(details, "premium_item_ids"_sym);
    else if (IsPremium)
        PremiumItemIDs = IsBaseChest() ? std::vector{1, 2, 3, 4} : std::vector{6, 7, 8, 9};
    read("shop_data"_sym, ShopData);
}

void ChestTypeDef::AllDataLoaded()
{
    // Comes before the cards are rebuilt, because each new card takes this description. A
    // description from the data is kept.
    if (CardDescription.empty())
        CardDescription = DescribeCards();
    // Other definitions have asked for cards while they were read, and this one may have been read again.
    for (const auto& [count, card] : std::exchange(cards, {})) {
        // The old cards were moved out of the map, so this call builds a new one from the current
        // fields. Its details go into the old object, which then takes its place again, and
        // whoever holds that object sees the new contents.
        card->CopyDetails(GetChestCardDef(count));
        cards[count] = card;
    }
    for (const auto& [count, details] : loot)
        details->CopyDetails(GetChestCardDef(count));
}

std::string ChestTypeDef::DescribeCards() const
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const GameLanguage language = GameSettings::Instance().Language();
    std::vector<std::string> names;
    // IDs without a definition are skipped, so the list names only heroes that exist.
    for (const std::int32_t id : Heroes)
        if (const HeroDef* const hero = definitions.GetHeroDefByID(id))
            names.push_back(hero->Name());
    const std::string heroes = base::Join(names, language == GameLanguage::Chinese ? "，" : ", ");
    const PatronDef* const patron = definitions.GetPatronDefByID(PatronID());

    std::string text;
    // The fixed IDs are tested before the general kinds, so such a chest keeps its own text even
    // if it is also, say, a hero chest. The last branch serves all that is left.
    if (ID == goldSupplyChest)
        text = Text("card_desc_potions_and_contracts"_sym,
            "$number cards between $minRarity and $maxRarity with potions and contracts.");
    else if (ID == tikkorComponentChest)
        text = Text("card_desc_tikkor_components"_sym,
            "$number cards between $minRarity and $maxRarity with random Tikkor Components.");
    else if (ID == electrumChest)
        text = Text("card_desc_gear_for_any_valdruns"_sym,
            "$number cards between $minRarity and $maxRarity with gear for any Valdrun you have unlocked.");
    else if (ID == trialsChest)
        text = Text("card_desc_trails"_sym,
            "$number cards between $minRarity and $maxRarity with scrolls for Trials of Zhavarr.");
    else if (IsPatronChest())
        text = Text("card_desc_meet_patron_qualifications_2"_sym,
            "$number cards between $minRarity and $maxRarity with gear for valdruns who meet the qualifications for "
            "$patronName.");
    else if (IsHeroChest())
        text = Text(
            "card_desc_gear_for_hero"_sym, "$number cards between $minRarity and $maxRarity with gear for $heroName.");
    else if (IsEventChest())
        text = Text("card_desc_gear_for_hero_list"_sym,
            "$number cards between $minRarity and $maxRarity with gear for: $heroNameList.");
    else
        text = Text("card_desc_non_event_valdruns"_sym,
            "$number cards between $minRarity and $maxRarity with gear for non-event valdruns.");

    // Number words are used in English only. With 12 cards the word comes back empty, and the
    // digits "12" are used instead.
    std::string number = language == GameLanguage::English ? engine::Utils::NumberToString(LootCount) : std::string();
    if (number.empty()) // there are words up to ten
        number = std::to_string(LootCount);
    // Rarity names are put in lower case because they stand in the middle of a sentence. A number
    // that is no rarity is shown as Trash.
    const auto rarity
        = [](std::int32_t value) { return base::ToLower(GetRarityText(GetRarity(value, Rarity::Trash))); };
    const std::pair<std::string_view, std::string> values[] = {
        {"$number", number},
        {"$minRarity", rarity(minRarity)},
        {"$maxRarity", rarity(maxRarity)},
        {"$patronName", patron ? patron->Name : std::string()},
        {"$heroNameList", heroes}, // before $heroName, with which it begins
        {"$heroName", heroes},
    };
    for (const auto& [placeholder, value] : values)
        text = base::Replace(text, placeholder, value);
    return text;
}

std::vector<Cost> ChestTypeDef::SoftCosts() const
{
    // Event currency counts only while its own event is the active one: a chest priced for event 5
    // has no soft cost during event 6 or when there is no event.
    const auto isOfActiveEvent = [this] {
        const SpecialEventHandler* const event = UserData::Instance().SpecialEvents().GetActiveEvent();
        return event && event->EventID == cost->DefID;
    };
    // The event is looked up only for a cost in event currency, where DefID is compared with an
    // event's ID.
    if (cost->Type == CostType::Gems || (cost->Type == CostType::EventCurrency && isOfActiveEvent()))
        return {*cost};
    return {};
}

PromotionDef* ChestTypeDef::ActivePromotion() const
{
    PromotionDef* first = nullptr;
    // The lowest PromotionID wins whatever the order of the list: if 9 and 4 both fit, the result
    // is 4. Null means that none fits.
    for (PromotionDef* promotion : UserData::Instance().PromotionHandler().Promotions())
        if (IsPromotedBy(*promotion) && (!first || promotion->PromotionID < first->PromotionID))
            first = promotion;
    return first;
}

bool ChestTypeDef::IsPromotedBy(const PromotionDef& promotion) const
{
    // The kinds are tested in turn, and each one decides by itself: a rare chest promotion is for
    // the gold chest only and never reaches the event tests.
    if (promotion.ForRareChest())
        return ID == GOLD_CHEST_ID;
    if (!promotion.ForEvent())
        return false;
    // IsHeroChest is asked first so that front is not called on the empty list of some other
    // chest. Only the first hero is compared.
    if (promotion.ForHeroChest())
        return IsHeroChest() && Heroes.front() == promotion.HeroID;
    const SpecialEventHandler* const event = UserData::Instance().SpecialEvents().GetEvent(promotion.EventID);
    // An event that the user data doesn't know promotes nothing.
    return event && event->PremiumChestTypeID() == ID;
}

std::vector<std::int32_t> ChestTypeDef::GetChestHeroIDs() const
{
    // Other chests give the list from their data, including heroes that the player doesn't own
    // yet.
    if (!IsBaseChest() && !IsPatronChest())
        return Heroes;
    UserData& user = UserData::Instance();
    // For base and patron chests the list depends on the account, so it is made anew at each call
    // and can grow when a hero is unlocked or qualifies.
    std::vector<Hero*> heroes
        = IsBaseChest() ? user.HeroHandler().Heroes() : user.PatronHandler().GetPatronEligibleHeroes(PatronID());
    std::vector<std::int32_t> ids;
    for (const Hero* hero : heroes)
        if (hero->Owned)
            ids.push_back(hero->Def().ID);
    return ids;
}

std::string ChestTypeDef::GetShopItemKey() const
{
    // Chest 37 gives "chest_37".
    return base::Concat("chest_", ID);
}

ChestCardDef& ChestTypeDef::GetChestCardDef(std::int32_t count) const
{
    // One card for each count, built at the first request. The reference into the map lets the new
    // card be stored in place.
    Ref<ChestCardDef>& card = cards[count];
    if (card)
        return *card;
    // A single chest shows its name, any other count the number and the plural, such as "5 Gold
    // Chests".
    card = ChestCardDef::Of(CardType::Chest, Rarity::Epic, count == 1 ? Name : base::Concat(count, " ", NamePlural),
        CardDescription, StoreGraphicID);
    return *card;
}

ChestLootDetails& ChestTypeDef::GetChestLootDetails(std::int32_t count) const
{
    // Building the details may add to the map of cards but not to this one, so the reference stays
    // good while they are made.
    Ref<ChestLootDetails>& details = loot[count];
    if (!details)
        details = ChestLootDetails::Of(LootType::Chest, ID, &ChestLootDetails::AddChestID,
            &ChestLootDetails::AddChestAmount, GetChestCardDef(count), count);
    return *details;
}

std::int32_t ChestTypeDef::GetPityTimer() const
{
    // The counter is kept per chest type, under a key such as "forced_win_counter_230". Until the
    // user has one, the first count from the data applies.
    return UserData::Instance().StatHandler().ForcedWinCounter.Get(
        base::Concat("forced_win_counter_", ID), FirstForcedWin);
}

std::string ChestTypeDef::GetPityString(std::int32_t pityCount) const
{
    // A negative argument asks for the user's own counter. Zero or more is taken as given, which
    // allows a text for another count.
    const std::int32_t count = pityCount < 0 ? GetPityTimer() : pityCount;
    const bool components = ID == tikkorComponentChest;
    // A count of 1 or less means the very next chest. A count of 4 gives "1 of the next 4 chests".
    if (count <= 1)
        return components
            ? Text("guaranteed_epic_component_next_chest"_sym, "Guaranteed Epic Component in the next chest.")
            : Text("guaranteed_epic_next_chest"_sym, "Guaranteed Epic Equipment in the next chest.");
    const std::string text = components
        ? Text("guaranteed_epic_component_next_x_chests"_sym,
              "Guaranteed Epic Component in 1 of the next $number chests.")
        : Text("guaranteed_epic_next_x_chests"_sym, "Guaranteed Epic Equipment in 1 of the next $number chests.");
    return engine::Utils::Replace(text, "$number", count);
}

// Copies the fields below and no others. Nothing calls this yet.
Ref<ChestTypeDef> ChestTypeDef::Copy() const
{
    // Cards and loot details start empty, so the copy builds its own from the fields it was given.
    // The cost is copied by value into the copy's own object, so a change to one doesn't reach the
    // other.
    const auto copy = New<ChestTypeDef>();
    copy->ID = ID;
    copy->Name = Name;
    copy->NamePlural = NamePlural;
    copy->GraphicID = GraphicID;
    copy->StoreGraphicID = StoreGraphicID;
    copy->Details = Details;
    copy->CardDescription = CardDescription;
    copy->LootCount = LootCount;
    copy->minRarity = minRarity;
    copy->maxRarity = maxRarity;
    copy->EventLogoGraphicID = EventLogoGraphicID;
    copy->Heroes = Heroes;
    copy->PremiumItemIDs = PremiumItemIDs;
    *copy->cost = *cost;
    return copy;
}

}
