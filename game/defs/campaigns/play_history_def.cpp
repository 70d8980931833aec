/*
 * Turns the records of the play journal into texts, icons and before-and-after values for display.
 * ReadData clears the entry, reads its date, id and party, and then ReadInfo passes the details to
 * the reader for the entry's type. Each type has its own info member, whose Active flag tells that
 * it is in use. The date must be read before the details, because the text for a redeemed code
 * contains it. Names and graphics are looked up in the shared data set, so the definitions have to
 * be loaded before any entry is read.
 */
#include "game/defs/campaigns/play_history_def.h"

#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/offline/offline_results.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/field_reader.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/defs/server_dates.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/party/user_instance_data.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

using engine::Utils::Replace;

constexpr std::int32_t coreExpGraphic = 8764;
constexpr std::int32_t coreGraphic = 8014;

std::string Rounded(double amount)
{
    return engine::Utils::FormatBigNumber(amount, true, 4, 4, 3);
}

// A lone first value serves as a plain count, two values as before and after. Values that aren't
// passed stay unset, which differs from zero.
PlayHistoryIconInfo Icon(
    std::int32_t graphic, Quad first, std::optional<Quad> second = {}, std::optional<Quad> difference = {})
{
    return {.Graphic = engine::GraphicFactory::Instance().GetGraphicDefByID(graphic),
        .Value1 = first,
        .Value2 = second,
        .Diff = difference,
        .Tooltip = {}};
}

// For the entries of a dictionary whose keys are ids.
template <class Code>
void ForEachID(const Json& entries, const Code& code)
{
    // Anything but a dictionary results in no calls, and keys that aren't whole numbers are passed
    // over, so callers needn't check whether the field is there.
    if (const Json::Dictionary* const byID = entries.AsDictionary())
        for (const auto& [key, value] : *byID)
            if (const auto id = base::ParseInteger(key.Text()))
                code(static_cast<std::int32_t>(*id), value);
}

// Gives an empty name for ids up to 0, which includes the -1 that ReadData uses when the entry
// names no party. An id without a party, such as 7, gives INVALID_PARTY_7.
std::string PartyNameOf(std::int32_t id)
{
    if (id <= 0)
        return {};
    const UserInstanceData* const party = UserData::Instance().GetInstanceData(id);
    return party ? party->CustomName : base::Concat("INVALID_PARTY_", id);
}

std::string ItemName(const Json& loot, Symbol key)
{
    // An unknown item gives an empty name, which simply removes the placeholder from the text.
    const LootDef* const item = OstvarsGameDataSet::Instance().GetLootDefByID(SafeRead::Int(loot, key));
    return item ? item->Name : std::string();
}

// One thing that a code gave, in words.
std::string RedeemedText(const Json& loot)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // The first field that matches decides the text, so the order of these checks counts when a
    // record has several of them.
    if (loot.Has("add_gold_amount"_sym))
        return Text("recieved_amount_gold"_sym, "Recieved $amount Gold",
            {{"$amount", engine::Utils::FormatBigNumber(SafeRead::Quad(loot, "add_gold_amount"_sym), false, 4, 4, 3)}});
    if (loot.Has("add_item_id"_sym)) {
        const LootDef* const item = definitions.GetLootDefByID(SafeRead::Int(loot, "add_item_id"_sym));
        const HeroDef* const hero = item ? definitions.GetHeroDefByID(item->HeroID) : nullptr;
        // The text with a hero is chosen when the item is known and its HeroID leads to a hero.
        const std::string text = hero
            ? Text("recieved_item_for_valdrun"_sym, "Recieved item: $itemName for $valdrunName")
            : Text("recieved_item"_sym, "Recieved item: $itemName");
        // The second replacement finds nothing in the text without a hero, so both texts can take
        // the same path.
        return Replace(Replace(text, "$itemName", item ? item->Name : std::string()), "$valdrunName",
            hero ? hero->Name() : std::string());
    }
    if (loot.Has("disenchant_item_id"_sym)) {
        const std::string text
            = Text("recieved_duplicate_item"_sym, "Received duplicate item: $itemName and Disenchanted");
        const std::string named = Replace(text, "$itemName", ItemName(loot, "disenchant_item_id"_sym));
        // Without the new total there are no points to show, and the sentence ends with the item.
        if (!loot.Has("new_disenchant_points"_sym))
            return named;
        // The record holds the total afterwards and the amount gained, so the old total is worked
        // out: 120 after a gain of 20 reads as from 100 to 120.
        const std::int32_t after = SafeRead::Int(loot, "new_disenchant_points"_sym);
        const std::string points
            = Text("disenchanted_points_from_to"_sym, "Disenchanted Points from $oldAmount to $newAmount",
                {{"$oldAmount", after - SafeRead::Int(loot, "disenchant_amount"_sym)}});
        return base::Concat(named, " (", Replace(points, "$newAmount", after), ")");
    }
    // A chest without a count stands for one.
    if (SafeRead::GetString(loot, "loot_item"_sym) == "rare_chest")
        return Text("recieved_rare_chest"_sym, "Recieved Rare Chest x$amount",
            {{"$amount", SafeRead::Int(loot, "count"_sym, 1)}});
    return Text("recieved_some_loot"_sym, "Recieved Some Loot");
}

}

void PlayHistoryDef::SetServerOffset(std::string_view serverDate)
{
    ServerDates::SetServerNow(serverDate);
}

void PlayHistoryDef::Clear()
{
    // The assignment below resets each member to its default, including ones added later, so
    // whatever must survive has to be saved here and put back.
    const std::int32_t area = AreaID;
    *this = PlayHistoryDef();
    AreaID = area;
}

void PlayHistoryDef::ReadData(const Json& entry)
{
    // Needed when the same object reads another entry: several readers append to lists or add to
    // sums, and old values would mix with the new ones.
    Clear();
    ReadDate(SafeRead::GetString(entry, "history_date"_sym));
    PlayHistoryId = SafeRead::Int(entry, "play_history_id"_sym);
    PartyName = PartyNameOf(SafeRead::Int(entry, "instance_id"_sym, -1));
    // The cast accepts any number. One that has no case in ReadInfo ends below its switch, where
    // the entry is marked to be skipped.
    ReadInfo(static_cast<HistoryType>(SafeRead::Int(entry, "type"_sym)), entry["info"_sym]);
}

void PlayHistoryDef::ReadDate(const std::string& text)
{
    // Set first as a fallback: if the date can't be read, the entry shows the server's own text
    // and Date keeps its default.
    DisplayDate = text;
    if (engine::Utils::ServerDateStringToDateTime(text) == base::Date()) // unreadable
        return;
    Date = ServerDates::ToLocal(text);
    DisplayDate = ServerDates::ForDisplay(Date);
}

void PlayHistoryDef::ReadInfo(HistoryType type, const Json& info)
{
    constexpr std::string_view indent = "\t ";
    // Each case returns, so the code after the switch is for unknown types alone. A case for a new
    // type must return as well, or its entry will be skipped with a warning.
    switch (type) {
    case HistoryType::Chests:
        return ReadChests(info);
    case HistoryType::Resets:
        DisplayString = base::Concat(indent, Text("reset_and_earned"_sym, "Reset and earned"));
        return ReadReset(info);
    case HistoryType::PremiumPurchases:
        DisplayString
            = base::Concat(indent, Text("preformed_purchase_and_obtained"_sym, "Performed a purchase and obtained"));
        return ReadPremium(info);
    case HistoryType::RedeemedCoupons:
        return ReadRedeemed(info);
    case HistoryType::SpendEventTokens:
        // Assigns the whole struct, so fields not listed go back to their defaults.
        EventTokenSpentInfoInstance = {.Active = true,
            .TokensBefore = SafeRead::Double(info["event_tokens"_sym], "before"_sym),
            .TokensAfter = SafeRead::Double(info["event_tokens"_sym], "after"_sym),
            .EventID = SafeRead::Int(info, "event_id"_sym)};
        return;
    case HistoryType::Talent:
        return ReadTalent(info);
    case HistoryType::UseBuff:
        return ReadBuffs(info);
    case HistoryType::BossLoot:
        // Must run before the text is made, which uses the area number it reads.
        ReadBossLoot(info);
        DisplayString
            = Text("area_boss_loot"_sym, "Area $areaNum Boss Loot", {{"$areaNum", BossInfoInstance.AreaNumber}});
        return;
    case HistoryType::WelcomeBack:
        ReadWelcomeBack(info);
        // A missing gold_before is read as -1, and such an entry has nothing to compare, so it is
        // left out.
        skip = WelcomeBackInstance.GoldBefore == -1;
        return;
    case HistoryType::PurchaseFamiliar:
        return ReadFamiliar(info);
    case HistoryType::SpendCurrency:
        return ReadSpentCurrency(info);
    case HistoryType::TikkorAutomation:
        return ReadTikkor(info);
    case HistoryType::TrialsRewards:
        DisplayString = base::Concat(indent, Text("trial"_sym, "Trial"));
        return ReadTrial(info);
    case HistoryType::WelcomeBackV2:
        WelcomeBackV2Instance = {.Active = true, .Results = New<OfflineResults>(info)};
        return;
    case HistoryType::LootAwarded:
        return ReadAwardedLoot(info);
    }
    skip = true;
    base::Log::Warning(base::Concat("Unknown journal entry: ", static_cast<std::int32_t>(type)));
}

void PlayHistoryDef::ReadReset(const Json& info)
{
    PlayHistoryResetInfo& reset = ResetInfoInstance;
    reset.Active = true;
    const Json& rewards = info["adventure_rewards"_sym];
    // Works out the difference per chest: 3 before and 5 after is stored as 2, and a falling count
    // as a negative number.
    ForEachID(rewards["chest_changes"_sym], [&reset](std::int32_t chest, const Json& change) {
        const std::int32_t more = SafeRead::Int(change, "after"_sym, -1) - SafeRead::Int(change, "before"_sym, -1);
        // Chests whose count stayed the same are left out of the list.
        if (more != 0)
            reset.ChestIdAndChangeAmount.emplace_back(chest, more);
    });
    reset.AfterGems = SafeRead::Double(rewards, "total_red_rubies"_sym);
    reset.BeforeGems = SafeRead::Double(rewards, "red_rubies_before"_sym);
    const Json& favor = info["reset_currency"_sym];
    reset.BeforeResetCurrency = SafeRead::Double(favor, "current"_sym);
    reset.AfterResetCurrency = SafeRead::Double(favor, "after"_sym);
    reset.GainedCurrency = SafeRead::Double(favor, "gained"_sym);
    // If the record has no graphic, the default of the struct is kept.
    reset.ResetCurrencyGraphic = SafeRead::Int(favor, "graphic_id"_sym, reset.ResetCurrencyGraphic);
}

void PlayHistoryDef::ReadPremium(const Json& info)
{
    PlayHistoryPremiumInfo& premium = PremiumInfoInstance;
    premium.Active = true;
    const Json& chests = info["chest_inventory"_sym];
    // The two inventories are kept apart, so a chest id may be in one and not in the other; a
    // reader of these maps must allow for that. A count that can't be converted becomes 0.
    ForEachID(chests["before"_sym],
        [&premium](std::int32_t chest, const Json& count) { premium.ChestsBefore[chest] = count.To<std::int32_t>(0); });
    ForEachID(chests["after"_sym],
        [&premium](std::int32_t chest, const Json& count) { premium.ChestsAfter[chest] = count.To<std::int32_t>(0); });
    for (const Json* loot : SafeRead::ListDictStrObj(info, "loot"_sym))
        premium.Loot.push_back(New<ChestLootDetails>(*loot, false, LootSourceType::Premium));
}

void PlayHistoryDef::ReadRedeemed(const Json& info)
{
    PlayHistoryRedeemInfo& redeemed = RedeemInfoInstance;
    redeemed.Active = true;
    // DisplayDate has been set by ReadDate at this point.
    const std::string text = Text("redeemed_code_on_date"_sym, "Redeemed Code $code on $date");
    DisplayString = Replace(Replace(text, "$date", DisplayDate), "$code", SafeRead::GetString(info, "code"_sym));
    const Json& results = info["redeem_results"_sym];
    // A failed code still gives an active entry, but without any loot.
    if (!SafeRead::Bool(results, "success"_sym)) {
        // The reason itself is the key of the text. If that has no text, or just blanks, no line
        // is added, so the entry doesn't end in an empty one.
        const Symbol reason = SafeRead::GetSymbol(results, "failure_reason"_sym);
        if (const std::string why = Text(reason, ""); !base::Trim(why).empty())
            DisplayString += "\n" + why;
        return;
    }
    for (const Json* loot : SafeRead::ListDictStrObj(results, "loot_details"_sym)) {
        // Read up front since three of the branches use it. Chests and buffs are listed one by
        // one, while key pieces are summed, so that 2 and 3 pieces become 5. Other loot is added
        // to the sentence in words.
        const std::int32_t count = SafeRead::Int(loot, "count"_sym);
        if (loot->Has("chest_type_id"_sym))
            redeemed.ChestIdsAndCounts.emplace_back(SafeRead::Int(loot, "chest_type_id"_sym), count);
        else if (loot->Has("add_inventory_buff_id"_sym))
            redeemed.BuffIdsAndCounts.emplace_back(SafeRead::Int(loot, "add_inventory_buff_id"_sym), count);
        else if (loot->Has("add_time_gate_key_piece"_sym))
            redeemed.TimegateKeyPieces += count;
        else
            DisplayString += " " + RedeemedText(*loot);
    }
}

void PlayHistoryDef::ReadTalent(const Json& info)
{
    // Leaves the talent info inactive, so there is nothing to show for it.
    if (!info.Has("action"_sym))
        return;
    PlayHistoryIconsInfo& talent = TalentInfoInstance;
    talent.Active = true;
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // These helpers let the branches below work with definitions that aren't found: the name is
    // then empty and the graphic 0.
    const auto currency = [&](Symbol key) { return definitions.GetResetCurrencyDefByID(SafeRead::Int(info, key)); };
    const auto nameOf = [](const auto* def) { return def ? def->Name : std::string(); };
    const auto graphicOf = [](const ResetCurrencyDef* def) { return def ? def->GraphicID : 0; };
    const auto amount = [&info](Symbol key) { return SafeRead::Double(info, key); };
    // For an action not handled below, an error is logged and the entry stays active with neither
    // title nor icons.
    const std::string action = SafeRead::GetString(info, "action"_sym);
    const ResetCurrencyDef* const favor = currency("reset_currency_id"_sym);
    if (action == "buy_upgrade") {
        const auto* const upgrade = definitions.GetResetUpgradeDefByID(SafeRead::Int(info, "reset_upgrade_id"_sym));
        const std::string text
            = Text("purchased_item_with_currency"_sym, "Purchased $itemName with $amount $currencyName");
        talent.Title
            = Replace(Replace(Replace(text, "$amount", Rounded(amount("cost"_sym))), "$currencyName", nameOf(favor)),
                "$itemName", nameOf(upgrade));
        // One icon that shows the balance of the currency before and after the purchase.
        talent.Icons = {Icon(graphicOf(favor), amount("currency_before"_sym), amount("currency_after"_sym))};
    } else if (action == "reset_upgrades") {
        talent.Title
            = Text("reset_blessings_for"_sym, "Reset blessings for $favorName", {{"$favorName", nameOf(favor)}});
        talent.Icons = {Icon(graphicOf(favor), amount("currency_before"_sym), amount("currency_after"_sym))};
    } else if (action == "convert") {
        const ResetCurrencyDef* const from = currency("from_currency_id"_sym);
        const ResetCurrencyDef* const to = currency("to_currency_id"_sym);
        const std::string text = Text("converted_from_to"_sym, "Converted $fromCurrency to $toCurrency");
        talent.Title = Replace(Replace(text, "$fromCurrency", nameOf(from)), "$toCurrency", nameOf(to));
        // The first icon shows the converted amount going down to zero, not the balance:
        // converting 50 reads as 50 to 0. The second one shows the real balances of the currency
        // received.
        talent.Icons = {Icon(graphicOf(from), amount("amount_converted"_sym), Quad(0)),
            Icon(graphicOf(to), amount("to_currency_before"_sym), amount("to_currency_after"_sym))};
    } else
        base::Log::Error("Unknown talent play history");
}

void PlayHistoryDef::ReadBuffs(const Json& info)
{
    PlayHistoryBuffInfo& buffs = BuffInfoInstance;
    buffs.Active = true;
    ForEachID(info["buff_use_details"_sym], [&buffs](std::int32_t buff, const Json& use) {
        // A buff is taken with both counts or not at all, so BuffsBefore and BuffsAfter have the
        // same ids.
        if (!use.Has("before"_sym) || !use.Has("after"_sym))
            return;
        buffs.BuffsBefore[buff] = SafeRead::Int(use, "before"_sym);
        buffs.BuffsAfter[buff] = SafeRead::Int(use, "after"_sym);
    });
}

void PlayHistoryDef::ReadBossLoot(const Json& info)
{
    PlayHistoryBossInfo& boss = BossInfoInstance;
    boss.AreaNumber = SafeRead::Int(info, "area_id"_sym);
    // The presence of the field decides, so an empty list still makes the entry active.
    boss.Active = info.Has("loot"_sym);
    for (const Json* loot : SafeRead::ListDictStrObj(info, "loot"_sym)) {
        // The record gives the new total and the gain, so the old total is their difference: 500
        // after a gain of 20 means 480 before. If several entries add gems, the last one counts.
        if (loot->Has("add_soft_currency"_sym)) {
            boss.AfterGems = SafeRead::Int(loot, "after"_sym);
            boss.BeforeGems = boss.AfterGems - SafeRead::Int(loot, "add_soft_currency"_sym);
        }
        // Not an alternative to the check above, as one entry may carry both. Counts for the same
        // chest add up: 1 and 2 give 3.
        if (loot->Has("add_chest"_sym))
            boss.ChestIDToChestCount[SafeRead::Int(loot, "add_chest"_sym)] += SafeRead::Int(loot, "count"_sym);
    }
}

void PlayHistoryDef::ReadWelcomeBack(const Json& info)
{
    // The -1 for missing gold is a marker that ReadInfo tests, so it must be kept the same in both
    // places. The other numbers have no such marker.
    WelcomeBackInstance = {.Active = true,
        .GoldBefore = base::RoundEven(SafeRead::Double(info, "gold_before"_sym, -1)),
        .GoldAfter = base::RoundEven(SafeRead::Double(info, "gold_after"_sym, -1)),
        .TokensBefore = SafeRead::Int(info, "tokens_before"_sym),
        .TokensAfter = SafeRead::Int(info, "tokens_after"_sym),
        .AreaBefore = SafeRead::Int(info, "area_before"_sym),
        .AreaAfter = SafeRead::Int(info, "area_after"_sym),
        .EventID = SafeRead::Int(info, "event_id"_sym)};
}

void PlayHistoryDef::ReadFamiliar(const Json& info)
{
    PlayHistoryFamiliarInfo& bought = FamiliarInfoInstance;
    bought.Active = true;
    // May be null if the familiar isn't known, so users of the info have to check it.
    bought.Familiar = OstvarsGameDataSet::Instance().GetFamiliarDefByID(SafeRead::Int(info, "familiar"_sym));
    const Json& currency = info["currency"_sym];
    bought.CurrencyGraphicId = SafeRead::Int(currency, "graphic_id"_sym, -1);
    bought.CurrencyBefore = SafeRead::Double(currency, "before"_sym);
    bought.CurrencyAfter = SafeRead::Double(currency, "after"_sym);
    // The currency values are already stored here; what stays empty is the title, which needs the
    // familiar's name.
    if (!bought.Familiar)
        return;
    const std::string text = Text("purchased_item_with_currency"_sym, "Purchased $itemName with $amount $currencyName");
    // The currency's name comes straight from the record's type, while its price is shortened by
    // Rounded.
    const std::string priced = Replace(Replace(text, "$amount", Rounded(SafeRead::Double(currency, "gained"_sym))),
        "$currencyName", SafeRead::GetString(currency, "type"_sym));
    bought.Title = Replace(priced, "$itemName", bought.Familiar->Name);
}

// Only gems are shown.
void PlayHistoryDef::ReadSpentCurrency(const Json& info)
{
    PlayHistoryIconsInfo& spent = SpendCurrencyInstance;
    // Set before the type is checked, so spending another currency gives an active entry with no
    // icons.
    spent.Active = true;
    if (SafeRead::GetString(info, "type"_sym) != "gems")
        return;
    // The amount is used when there is no count.
    const double amount = SafeRead::Double(info, "count"_sym, SafeRead::Double(info, "amount"_sym));
    spent.Icons.push_back(Icon(
        UIConstants::GemGraphicID, SafeRead::Double(info, "before"_sym), SafeRead::Double(info, "after"_sym), amount));
    // Other purchases keep the gem icon and have no title.
    if (SafeRead::GetString(info, "extra_info"_sym) != "purchase_tikkor_core")
        return;
    spent.Title = Text("purchased_core_for_gems"_sym, "Purchased Tikkor Core for $amount gems",
        {{"$amount", base::GeneralText(amount)}});
    // Comes second, after the gems that paid for it, with a count of one.
    spent.Icons.push_back(Icon(coreGraphic, 1));
}

void PlayHistoryDef::ReadTikkor(const Json& info)
{
    if (!info.Has("action"_sym))
        return;
    PlayHistoryIconsInfo& tikkor = TikkorInfoInstance;
    tikkor.Active = true;
    // The entry is already active here, so an unknown action leaves it with an empty title and no
    // icons.
    if (SafeRead::GetString(info, "action"_sym) != "core_level_up")
        return base::Log::Error("Unknown tikkor play history");
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const std::int32_t coreID = SafeRead::Int(info, "core_id"_sym);
    const TikkorCoreDef* const core = definitions.GetTikkorCoreDefByID(coreID);
    // Both texts leave $level in place, to be filled in once below. A core without a definition is
    // named by its number.
    const std::string text = core
        ? Text("core_name_reached_level"_sym, "$coreName Reached Level $level", {{"$coreName", core->Name}})
        : Text("core_reached_level"_sym, "Core $coreNum Reached Level $level", {{"$coreNum", coreID}});
    tikkor.Title = Replace(text, "$level", SafeRead::Int(info, "level"_sym));
    const auto rewards = SafeRead::ListDictStrObj(info, "rewards"_sym);
    // The icon is taken from the first reward; further ones aren't looked at. With no reward or an
    // unknown chest the graphic is 0.
    const ChestTypeDef* const chest = rewards.empty()
        ? nullptr
        : definitions.GetChestTypeDefByID(SafeRead::Int(rewards.front(), "chest_type_id"_sym));
    // The chest comes first with a count of one, then the experience before and after the level
    // was reached.
    tikkor.Icons = {Icon(chest ? chest->GraphicID : 0, 1),
        Icon(coreExpGraphic, SafeRead::Int(info, "prev_exp"_sym), Quad(SafeRead::Int(info, "curr_exp"_sym)))};
}

// Either a list of changes, or two dictionaries of them.
void PlayHistoryDef::ReadTrial(const Json& info)
{
    PlayHistoryTrialInfo& trial = TrialInfoInstance;
    trial.Active = true;
    // Both shapes of the rewards go through this, so they end up as the same kind of item.
    const auto add = [&trial](const Json& change) {
        trial.Items.push_back({.GraphicID = SafeRead::Int(change, "graphic_id"_sym),
            .Before = SafeRead::Double(change, "before"_sym),
            .After = SafeRead::Double(change, "after"_sym)});
    };
    const Json& rewards = info["rewards"_sym];
    std::ranges::for_each(rewards.Items(), add);
    // Chests come before stats in the list. The keys aren't needed, because each change brings its
    // own graphic and values.
    for (const Symbol group : {"chest_changes"_sym, "stat_changes"_sym})
        if (const Json::Dictionary* const changes = rewards[group].AsDictionary())
            for (const auto& [key, change] : *changes)
                add(change);
}

}
