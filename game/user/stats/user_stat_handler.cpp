/*
 * Keeps the account's statistics and answers for them by name. GetStatValue tries serverStats, the
 * field table, the computed statistics and finally functions with a number in brackets, while
 * SetStatValue writes the field and the server entry and then fires StatChanged. AddToStatValue,
 * SetStatMax and Recount are built on these two. Code that alters a member directly, as Update
 * does, has to fire StatChanged itself. A party passed along lets its offline catch-up hear of
 * increases.
 */
#include "game/user/stats/user_stat_handler.h"

#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_range.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_field.h"

#include <bit>

namespace game
{

namespace
{

using Stats = UserStatHandler;

// Names of definitions with a number inside, and the functions that answer them.
struct NumberedName {
    // The digits stand between prefix and suffix: Valdrun12HighestLevel becomes
    // HighestValdrunLevel(12). The function has to be spelled exactly as the code that answers it
    // compares it.
    std::string_view prefix, suffix, function;
};
constexpr NumberedName numberedNames[] = {
    {"Valdrun", "EquipSlotsFull", "CountValdrunEquipSlotsFull"},
    {"Valdrun", "Recruited", "CheckValdrunOwned"},
    {"Valdrun", "HighestLevel", "HighestValdrunLevel"},
    {"Campaign", "FreePlayHighestArea", "GetHighestFreePlayAreaByCampaign"},
    {"Adventure", "VariantsCompleted", "GetNumAdventureVariantsCompleted"},
    {"ResetCurrency", "Earned", "GetFavorEarnedForResetCurrencyID"},
    {"Valdrun", "BaseDamageThisReset", "GetValdrunBaseDamageThisReset"}, // these two are the party's
    {"Valdrun", "UltimateDamageThisReset", "GetValdrunUltimateDamageThisReset"},
};

// Derived values without a member of their own. SetStatValue refuses them, except for the two
// Tuppard halves, which have setters. Listeners hear of a derived value only when StatChanged is
// fired under its own name.
const Dictionary<Symbol, Quad (*)(const Stats&)>& ComputedStats()
{
    static const Dictionary<Symbol, Quad (*)(const Stats&)> all{
        {"VarrathonMonsterMashUnpkd"_sym,
            [](const Stats& s) {
                // Counts the bits that are set: 13 is 1101 in binary and gives 3. Zero and
                // negative values give 0.
                return Quad(s.VarrathonMonsterMash > 0 ? std::popcount(std::uint32_t(s.VarrathonMonsterMash)) : 0);
            }},
        {"TuppardToAtoneOrNotToAtonehPositivePoints"_sym,
            [](const Stats& s) { return Quad(s.TuppardToAtoneOrNotToAtonehPositivePoints()); }},
        {"TuppardToAtoneOrNotToAtonehNegativePoints"_sym,
            [](const Stats& s) { return Quad(s.TuppardToAtoneOrNotToAtonehNegativePoints()); }},
        {"TuppardToAtoneOrNotToAtonePointsOver9"_sym,
            [](const Stats& s) {
                // Adds two comparisons, so the result is 0, 1 or 2. With 12 and 4 points it is 1.
                return Quad((s.TuppardToAtoneOrNotToAtonehPositivePoints() >= 9)
                    + (s.TuppardToAtoneOrNotToAtonehNegativePoints() >= 9));
            }},
        {"DulverSoulTrinketLevelSum"_sym, [](const Stats& s) { return Quad(s.DulverSoulTrinketLevelSum()); }},
        {"MissionsFailed"_sym, [](const Stats& s) { return Quad(s.MissionsCompleted - s.MissionsSucceeded); }},
        {"NumDovixCantrip100KillsCompleted"_sym,
            [](const Stats& s) {
                // Each counter is capped before adding, so a surplus in one can't make up for
                // another: 250, 40 and 100 kills give 240, and 300 needs at least 100 of each.
                return Quad(std::min(100, s.DovixCantrip1Kills) + std::min(100, s.DovixCantrip2Kills)
                    + std::min(100, s.DovixCantrip3Kills));
            }},
        {"NumUlvennaSpecsBeatArea175"_sym,
            [](const Stats& s) { return Quad(s.Area175UlvennaSpecA + s.Area175UlvennaSpecB + s.Area175UlvennaSpecC); }},
        {"HighestAreaCompletedEver"_sym, [](const Stats& s) { return Quad(s.HighestAreaCompletedEver()); }},
        {"TotalHeroLevelsAcrossAllResets"_sym, [](const Stats& s) { return Quad(s.TotalHeroLevels); }},
        {"GoldGainedAcrossAllResets"_sym, [](const Stats& s) { return s.GoldGainedAcrossAllResets(); }},
        {"EventValdrunsUnlocked"_sym, [](const Stats& s) { return Quad(s.EventValdrunsUnlocked()); }},
    };
    return all;
}

std::int32_t PackUpgradeAndHeroId(std::int32_t heroID, std::int32_t upgradeID)
{
    // The shift binds tighter than the or. The upgrade ID must stay below 2,097,152 to fit the low
    // 21 bits, and hero IDs up to 1023 keep the result positive. Hero 5 with upgrade 300 gives
    // 10,486,060.
    return upgradeID | heroID << 21;
}

}

void UserStatHandler::StatChanged(Symbol name, Quad amount)
{
    ParentUser().EventDispatcher().FireStatChanged(name, amount);
    // The capped sum has no setter, so its listeners are told whenever one of its three inputs
    // changes. The nested call ends there, as the sum's name isn't one of the three.
    if (name == "DovixCantrip1Kills"_sym || name == "DovixCantrip2Kills"_sym || name == "DovixCantrip3Kills"_sym)
        StatChanged("NumDovixCantrip100KillsCompleted"_sym);
}

Quad UserStatHandler::GetStatValue(Symbol name) const
{
    // The server's entry wins over a field of the same name, which is why SetStatValue writes
    // both.
    if (const Quad* const value = serverStats.Find(name))
        return *value;
    if (const UserStatField* const field = UserStatField::Find(name))
        return field->Get(*this);
    if (const auto* const computed = ComputedStats().Find(name))
        return (*computed)(*this);
    // Names that nothing recognizes end up here and give 0, so an unknown statistic can't be told
    // from one that is zero.
    return CallStatFunction(name.Text());
}

Quad UserStatHandler::CallStatFunction(std::string_view name) const
{
    const std::size_t bracket = name.find('(');
    if (bracket == name.npos || !name.ends_with(')'))
        return 0;
    const std::string_view function = name.substr(0, bracket);
    // For HighestValdrunLevel(12) the bracket is at 19 and the size is 23, so two characters are
    // taken from position 20. The length can't drop below zero, because an opening bracket was
    // found and a closing one ends the name.
    const auto number = base::ParseInteger(name.substr(bracket + 1, name.size() - bracket - 2));
    // Without the range check, 4294967301 would be cut down to 5 and answer for the wrong ID.
    if (!number || !std::in_range<std::int32_t>(*number))
        return 0;
    const std::int32_t id = static_cast<std::int32_t>(*number);
    if (function == "CountValdrunEquipSlotsFull")
        return CountValdrunEquipSlotsFull(id);
    if (function == "CheckValdrunOwned")
        return std::int32_t(CheckValdrunOwned(id));
    if (function == "HighestValdrunLevel")
        return HighestValdrunLevel(id);
    if (function == "GetHighestFreePlayAreaByCampaign")
        return HighestFreePlayAreaByCampaign.Get(id);
    if (function == "GetNumAdventureVariantsCompleted")
        return GetNumAdventureVariantsCompleted(id);
    if (function == "GetNumPatronVariantsCompleted")
        return GetNumPatronVariantsCompleted(id);
    if (function == "GetFavorEarnedForResetCurrencyID")
        return GetFavorEarnedForResetCurrencyID(id);
    if (function == "GetChestsOpenedByType")
        return GetChestsOpenedByType(id);
    return 0;
}

bool UserStatHandler::SetStatValue(Symbol name, Quad value, QuellaneGameInstance* party)
{
    // Must come before the write, since the increase is measured against the old value.
    if (party)
        TellCatchUp(*party, name, value - GetStatValue(name));
    bool isStored = true;
    if (const UserStatField* const field = UserStatField::Find(name))
        field->Set(*this, value);
    else if (name == "TuppardToAtoneOrNotToAtonehPositivePoints"_sym)
        SetTuppardToAtoneOrNotToAtonehPositivePoints(static_cast<std::int32_t>(value));
    else if (name == "TuppardToAtoneOrNotToAtonehNegativePoints"_sym)
        SetTuppardToAtoneOrNotToAtonehNegativePoints(static_cast<std::int32_t>(value));
    else
        isStored = false;
    // Not an else branch: a name can be both a field and a server entry, and GetStatValue would go
    // on returning the old number if only the field were written.
    if (Quad* const server = serverStats.Find(name)) {
        *server = value;
        isStored = true;
    }
    // Fires even when the value is the same as before. Callers that want to avoid this compare
    // first, as Recount and SetStatMax do.
    if (isStored)
        StatChanged(name);
    return isStored;
}

void UserStatHandler::TellCatchUp(QuellaneGameInstance& party, Symbol name, Quad increase)
{
    // Decreases are not reported, nor is anything outside offline mode.
    if (increase > 0 && party.InOfflineMode() && party.OfflineHandler())
        party.OfflineHandler()->AppendOfflineStat(name, increase);
}

void UserStatHandler::IncrementStatValue(Symbol name, QuellaneGameInstance* party)
{
    AddToStatValue(name, 1, party);
}

void UserStatHandler::AddToStatValue(Symbol name, Quad amount, QuellaneGameInstance* party)
{
    // For a party that isn't in the foreground, a stored statistic goes to StacksDataBinderHandler
    // instead of being written here. SetStatValue is skipped on this path, so catch-up has to be
    // told separately. Computed names aren't stored and take the path below.
    if (party && !party->IsForgroundInstance() && (UserStatField::Find(name) || serverStats.Find(name))) {
        TellCatchUp(*party, name, amount);
        return StacksDataBinderHandler::AddToAccountStat(*party, name, amount);
    }
    SetStatValue(name, GetStatValue(name) + amount, party);
}

bool UserStatHandler::SetStatMax(Symbol name, Quad amount, QuellaneGameInstance* party)
{
    // An equal amount doesn't count as greater, so reaching the same record again fires no event.
    const bool isGreater = amount > GetStatValue(name);
    if (isGreater)
        SetStatValue(name, amount, party);
    return isGreater;
}

void UserStatHandler::Raise(Symbol flag)
{
    // Raising a flag that is already 1 does nothing, so its listeners hear of it once.
    SetStatMax(flag, 1);
}

void UserStatHandler::Recount(Symbol name, Quad value)
{
    if (GetStatValue(name) != value)
        SetStatValue(name, value);
}

std::int64_t UserStatHandler::GetFieldValue(Symbol name) const
{
    const UserStatField* const field = UserStatField::Find(name);
    // Looks only at the member, without serverStats or computed values, and leaves other names to
    // the parent class.
    return field ? static_cast<std::int64_t>(field->Get(*this)) : UserDataHandler::GetFieldValue(name);
}

void UserStatHandler::SetFieldValue(Symbol name, std::int64_t value)
{
    // Stores without firing StatChanged and without updating a server entry of the same name.
    if (const UserStatField* const field = UserStatField::Find(name))
        field->Set(*this, value);
    else
        UserDataHandler::SetFieldValue(name, value);
}

Symbol UserStatHandler::TranslateStatNameForBetterAccess(std::string_view name)
{
    // The size must be strictly greater so that at least one character is left for the number. The
    // digit test below is true for empty text, and ValdrunRecruited would otherwise become
    // CheckValdrunOwned() with no ID.
    for (const auto& [prefix, suffix, function] : numberedNames)
        if (name.size() > prefix.size() + suffix.size() && name.starts_with(prefix) && name.ends_with(suffix)) {
            const std::string_view number = name.substr(prefix.size(), name.size() - prefix.size() - suffix.size());
            if (std::ranges::all_of(number, [](char c) { return c >= '0' && c <= '9'; }))
                return Symbol(base::Concat(function, "(", number, ")"));
        }
    return Symbol(name);
}

void UserStatHandler::UpdateStatsByStatKey(const Json& stats)
{
    if (const Json::Dictionary* const all = stats.AsDictionary())
        for (const auto& [key, value] : *all)
            UpdateStatByStatKey(key.Text(), value);
}

void UserStatHandler::UpdateStatByStatKey(std::string_view key, const Json& value)
{
    // These keys carry an ID in their name and belong to no single field, so they are handled
    // before the lookup by key.
    if (key.starts_with("chests_opened_type_") || key.starts_with("forced_win_counter_")) {
        ReadKeyedStat(key, value);
        return;
    }
    const std::optional<Quad> number = Quad::ConvertTo(value);
    if (!number) {
        base::Log::Warning(base::Concat("The server's statistic ", key, " is no number"));
        return;
    }
    // Some keys aren't their field's name in small letters.
    const auto fields = UserStatField::All();
    // Goes through the table by saved key, since Find knows only names. This is how
    // "chests_opened" reaches TreasureChestsOpened, which no change of letter case would produce.
    const auto field = std::ranges::find_if(
        fields, [&](const UserStatField& each) { return !each.Key.IsEmpty() && each.Key.Text() == key; });
    // The order is field key, then server entry under the key as it stands, then the camel-case
    // spelling. If no Symbol comes out of this, the value is dropped.
    const std::optional<Symbol> name = field != fields.end() ? field->Name
        : serverStats.Contains(Symbol::Existing(key).value_or(Symbol()))
        ? Symbol::Existing(key)
        : Symbol::Existing(engine::Utils::ToCamelCase(key));
    if (name)
        SetStatValue(*name, *number);
}

void UserStatHandler::UpdateResets(const Json& answer)
{
    if (!answer.Has("new_resets_number"_sym))
        return;
    const std::int32_t resets = answer.Read("new_resets_number"_sym, 0);
    ParentUser().SaveHandler().Log(base::Concat("UserStatHandler.UpdateResets() new_resets_number=", resets));
    // Only ever raises the count: with 12 resets here, an answer of 11 changes nothing.
    SetStatMax("Resets"_sym, resets);
}

void UserStatHandler::Update(float elapsed, bool)
{
    CountChangedHeroes();
    sessionPlayTimeCounter += elapsed;
    if (sessionPlayTimeCounter >= 1) {
        // Whole seconds are moved over and the fraction stays for the next call. A counter of 0.5
        // plus 2.5 elapsed gives 3 seconds and leaves 0, with a single event for all three.
        const double seconds = std::floor(sessionPlayTimeCounter);
        sessionPlayTimeCounter -= seconds;
        SecondsPlayed += static_cast<std::int32_t>(seconds);
        StatChanged("SecondsPlayed"_sym);
    }
}

Json UserStatHandler::GetAdWatchSaveData()
{
    Json data;
    // Reading also resets the counter, so the caller must keep the result: a second call gives
    // empty data until more ads are watched.
    if (adsWatched > 0)
        data.Set("ads_watched"_sym, std::exchange(adsWatched, 0));
    return data;
}

// --- Computed

std::int32_t UserStatHandler::DulverSoulTrinketLevelSum() const
{
    std::int32_t sum = 0;
    for (const auto& [campaign, level] : DulverSoulTrinketLevelByCampaignId)
        sum += level;
    return sum;
}

void UserStatHandler::DulverSetSoulTrinketLevelForCampaignId(std::int32_t campaignID, std::int32_t level)
{
    // A campaign's level never goes down here, and an unchanged level fires no event.
    if (DulverSoulTrinketLevelByCampaignId.Get(campaignID) >= level)
        return;
    DulverSoulTrinketLevelByCampaignId[campaignID] = level;
    StatChanged("DulverSoulTrinketLevelSum"_sym);
}

void UserStatHandler::SetTuppardToAtoneOrNotToAtonehPositivePoints(std::int32_t to)
{
    // Positive points take the low eight bits and negative points the bits above, so 12 and 3 are
    // packed as 780. Points beyond 255 would spill into the other half. Each setter reads the
    // other half back to preserve it.
    TuppardToAtoneOrNotToAtonePacked = to | TuppardToAtoneOrNotToAtonehNegativePoints() << 8;
}

void UserStatHandler::SetTuppardToAtoneOrNotToAtonehNegativePoints(std::int32_t to)
{
    TuppardToAtoneOrNotToAtonePacked = to << 8 | TuppardToAtoneOrNotToAtonehPositivePoints();
}

Quad UserStatHandler::GoldGainedAcrossAllResets() const
{
    // Gold of the current runs isn't part of the earlier total, so each party's is added: 1000
    // before, 200 and 50 now make 1250.
    Quad sum = GoldGainedOnPreviousResets;
    for (QuellaneGameInstance* party : Game::Instance().GameInstances())
        sum += party->StatHandler().GoldGained;
    return sum;
}

std::int32_t UserStatHandler::CountValdrunEquipSlotsFull(std::int32_t heroID) const
{
    const Hero* const hero = ParentUser().HeroHandler().GetHeroByID(heroID);
    return hero ? hero->CountEquipSlotsFull() : 0;
}

bool UserStatHandler::CheckValdrunOwned(std::int32_t heroID) const
{
    const Hero* const hero = ParentUser().HeroHandler().GetHeroByID(heroID);
    // A hero object may exist without being recruited, so finding it isn't enough.
    return hero && hero->Owned;
}

std::int32_t UserStatHandler::HighestValdrunLevel(std::int32_t heroID) const
{
    const Hero* const hero = ParentUser().HeroHandler().GetHeroByID(heroID);
    // The current level may be below the record or already past it, so the larger one counts:
    // level 40 with a record of 310 gives 310.
    return std::max(hero ? hero->Level() : 0, highestValdrunLevels.Get(heroID));
}

std::int32_t UserStatHandler::GetNumAdventureVariantsCompleted(std::int32_t adventureID) const
{
    return numVariantAdventuresCompletedByAdventure.Get(adventureID);
}

std::int32_t UserStatHandler::GetNumPatronVariantsCompleted(std::int32_t patronID) const
{
    return numPatronVariantsCompletedByPatronId.Get(patronID);
}

double UserStatHandler::GetFavorEarnedForResetCurrencyID(std::int32_t currencyID) const
{
    const ResetCurrencyDef* const currency = ParentUser().ResetCurrencyHandler().GetResetCurrencyByID(currencyID);
    return currency ? currency->AmountEarned : 0;
}

std::int32_t UserStatHandler::GetChestsOpenedByType(std::int32_t typeID) const
{
    return chestsOpenedByType.Get(typeID);
}

std::int32_t UserStatHandler::EventValdrunsUnlocked() const
{
    return static_cast<std::int32_t>(std::ranges::count_if(ParentUser().HeroHandler().Heroes(),
        [](const Hero* hero) { return hero->Owned && hero->Def().HasTag("event"_sym); }));
}

// --- Bonuses to the progress of season quests

void UserStatHandler::SetCachedSeasonChallengeStat(EffectKey& key, std::optional<Quad> amount)
{
    // Only an effect whose source gives both a hero and an upgrade is cached, because the two IDs
    // form the entry's key. A passed amount of 0 still overrides the effect's own amount; only an
    // absent one falls back to it.
    const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(key.Source());
    const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(key.Source());
    if (hero && upgrade)
        SetSeasonChallengeBonus(
            PackUpgradeAndHeroId(hero->Def().ID, upgrade->ID), amount ? *amount : key.GetDefaultComputedAmount());
}

void UserStatHandler::SetSeasonChallengeBonus(std::int32_t packedID, Quad amount)
{
    // The index operator creates a missing entry, whose bonus of 0 leaves the multiplier
    // unchanged.
    Quad& bonus = seasonChallengeBonuses[packedID];
    if (bonus == amount)
        return;
    bonus = amount;
    StatChanged(Symbol(base::Concat("buff_season_challenge_progress_", packedID)));
}

void UserStatHandler::ClearCachedSeasonChallengeStatForHero(Hero& hero)
{
    OstvarsGameController* const controller = hero.Controller();
    if (!controller)
        return;
    // Sets the hero's bonuses to 0 instead of removing the entries, so that listeners are told
    // through SetSeasonChallengeBonus.
    for (EffectKey* key :
        controller->ActiveCampaign().EffectKeys().GetEffectsByKey(
            "buff_season_challenge_progress"_sym, ParentMode::DontIncludeParents, &controller->ControllerQueryParams()))
        if (OstvarsObjects::GetThisAs<Hero>(key->Source()) == &hero)
            SetCachedSeasonChallengeStat(*key, 0);
}

Quad UserStatHandler::GetTotalSeasonChallengeBonusMultiplier() const
{
    // Bonuses multiply instead of adding up: 50 and 20 percent give 1.5 * 1.2 = 1.8. Without
    // entries the result is 1.
    Quad product = 1;
    for (const auto& [packedID, percent] : seasonChallengeBonuses)
        product *= 1 + percent / 100;
    return product;
}

}
