/*
 * Judges an area, a party's game instance and the adventure being played, each with a word table
 * that its PassesFilter hands to PassesWords. For an adventure the campaign, its current objective
 * and the party are first gathered in a Played, so that each word can reach all three. Many words
 * end in a comparison with a number from the filter, while others pass the rest of their text on
 * to the hero or upgrade filters. A number that is missing or cannot be read fails the word.
 */
#include "engine/core/util/utils_comparison.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/utils_number.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/items/buff_def.h"
#include "game/effects/heroes/brathe/brathe_accursed_specter_handler.h"
#include "game/effects/heroes/ombrisca/ombrisca_spore_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/filters/challenge_filters.h"
#include "game/user/stats/filters/filter_words.h"

namespace game
{

namespace
{

using Text = std::string_view;

// Takes a number with no operator before it, so "50" passes for 50 and above. Words after the
// first are ignored.
bool IsAtLeast(std::int32_t value, Text text)
{
    const std::optional<std::int32_t> least = FilterParameters(text).Int(0);
    return least && value >= *least;
}

// Both are seconds. A start in the future is never recent.
bool IsWithin(std::uint32_t now, std::uint32_t start, Text seconds)
{
    const std::optional<std::int32_t> most = FilterParameters(seconds).Int(0);
    // The unsigned difference wraps, so a start ten seconds ahead gives 4294967286, more than a
    // 32-bit limit can allow. The limit is widened to 64 bits so that a negative one stays
    // negative; as an unsigned number, -1 would let everything through.
    return most && now - start <= std::int64_t(*most);
}

// --- Areas

bool HasWeather(const Area& area, Text weather)
{
    const WeatherType now = area.GameController().GetWeatherType();
    // With no parameter any weather but None will do. Otherwise the current weather must be the
    // one that is named.
    return weather.empty() ? now != WeatherType::None : now == AreaDef::GetWeatherFromString(Symbol(weather));
}

// The written number stands on the left: "num_monsters,lt,5" wants more than five.
bool ComparesMonsters(const Area& area, Text text)
{
    const FilterParameters given(text);
    if (!given.HasAtLeast(2, "AreaParseFunctions->num_monsters"))
        return false;
    const std::optional<std::int32_t> number = given.Int(1);
    // With 7 monsters on the screen, "lt,5" asks whether 5 is less than 7 and passes. Compares
    // would put the count on the left, so it cannot be used here.
    return number && engine::Utils::MakeComparison(*number, given[0], area.NumMonstersOnScreen());
}

// The member pointer says which figure to read, and its class also fixes the handler type that is
// looked up for the upgrade. Without that handler the word fails, even where a count of zero would
// have passed.
template <class Handler>
bool ComparesAbility(
    const Area& area, std::int32_t upgradeID, std::int32_t (Handler::*count)() const, Text text, Text filter)
{
    const Handler* const handler
        = area.GameController().GameInstance().HeroHandler().GetUpgradeHandler<Handler>(upgradeID);
    return handler && Compares((handler->*count)(), text, filter);
}

// An area without an AreaLevel counts as level 0, so "level,0" passes for it and "level_min,1"
// does not.
std::int32_t LevelOf(const Area& area)
{
    const AreaLevel* const level = area.GetAreaLevel();
    return level ? level->Level() : 0;
}

constexpr FilterWord<Area> areaWords[] = {
    {"level", [](Area& area, Text text) { return IsID(LevelOf(area), text); }},
    {"level_min", [](Area& area, Text text) { return IsAtLeast(LevelOf(area), text); }},
    {"weather", [](Area& area, Text text) { return HasWeather(area, text); }},
    {"time", [](Area& area, Text text) { return IsWithin(engine::Utils::NowTime(), area.StartTime(), text); }},
    {"num_monsters", [](Area& area, Text text) { return ComparesMonsters(area, text); }},
    {"num_monsters_infected_with_ombrisca_spore",
        [](Area& area, Text text) {
            return ComparesAbility(area, 13250, &OmbriscaSporeHandler::NumMonsterSpores, text,
                "AreaParseFunctions->num_monsters_infected_with_ombrisca_spore");
        }},
    {"num_brathe_accursed_specters",
        [](Area& area, Text text) {
            return ComparesAbility(area, 13241, &BratheAccursedSpecterHandler::SpawnedSpectersCount, text,
                "AreaParseFunctions->num_brathe_accursed_specters");
        }},
};

// --- Parties

std::int32_t CountPotions(QuellaneGameInstance& party)
{
    // Active buffs without the IsBuffPotion mark are left out of the count.
    return static_cast<std::int32_t>(std::ranges::count_if(
        party.BuffHandler().ActiveBuffs(), [](const Ref<BuffDef>& buff) { return buff->IsBuffPotion; }));
}

// For damage and gold the filter's number is held against the result of OrdersOfMagnitude, so it
// has to be an order of magnitude and not an amount.
constexpr FilterWord<QuellaneGameInstance> partyWords[] = {
    {"active_potions",
        [](QuellaneGameInstance& party, Text text) {
            return Compares(CountPotions(party), text, "UserParseFunctions->active_potions");
        }},
    {"damage_dealt_orders_of_mag",
        [](QuellaneGameInstance& party, Text text) {
            return Compares(engine::Utils::OrdersOfMagnitude(party.StatHandler().ThisResetDamageDealt), text,
                "UserParseFunctions->damage_dealt_orders_of_mag");
        }},
    {"gold_earned_orders_of_mag",
        [](QuellaneGameInstance& party, Text text) {
            return Compares(engine::Utils::OrdersOfMagnitude(party.StatHandler().GoldGained), text,
                "UserParseFunctions->gold_earned_orders_of_mag");
        }},
};

// --- Adventures

struct Played {
    // These are references, so a Played must not outlive the campaign, the objective or the party.
    // PassesFilter builds one for a single call.
    ActiveCampaignData& Campaign;
    AdventureDef& Adventure;
    QuellaneGameInstance& Party;
};

bool IsDoneBefore(const Played& played)
{
    // A repeatable adventure never counts as done, whatever its records say. For the others either
    // of the two records is enough.
    return !played.Adventure.IsRepeatable()
        && (played.Adventure.LocalComplete(played.Party) || played.Adventure.Completed(played.Party));
}

bool HasTimeScaleFrom(const Played& played, Text upgrade)
{
    // A source that is no upgrade becomes null and is turned down by PassesFilter, even if the
    // filter is empty.
    return std::ranges::any_of(played.Party.GetTimeScaleSources(),
        [&](IEffectSource* source) { return PassesFilter(OstvarsObjects::GetThisAs<UpgradeDef>(source), upgrade); });
}

// "id", "index" and "stacks", each with a number.
bool HasUpgradeStacks(const Played& played, Text text)
{
    const FilterParameters given(text);
    // What the filter leaves out stays 0. For index and stacks that is a usable value, but an id
    // of 0 means that none was given, and the word fails below.
    std::int32_t id = 0, index = 0, stacks = 0;
    // The pairs may come in any order, and a later one replaces an earlier one of the same name.
    // In "id,13250,stacks,3" word 0 picks id and ++i reads 13250, then word 2 picks stacks and
    // reads 3, while index stays 0.
    for (std::size_t i = 0; i < given.Count(); ++i) {
        const Text word = given[i];
        std::int32_t* const value = word == "id" ? &id
            : word == "index"                    ? &index
            : word == "stacks"                   ? &stacks
                                                 : nullptr;
        // Only the unknown word itself is skipped. What follows it is looked at as a name again,
        // so a number behind it is skipped the same way.
        if (!value)
            continue;
        const std::optional<std::int32_t> number = given.Int(++i);
        if (!number)
            return false;
        *value = *number;
    }
    const EffectKeyHandler* const handler
        = id != 0 ? played.Party.HeroHandler().GetActiveUpgradeEffectHandler(id, index) : nullptr;
    // The handler must exist even if no stacks are asked for, so an upgrade without an active one
    // fails.
    return handler && handler->GetStackCount() >= stacks;
}

Hero* HeroWithMostDamage(const Played& played)
{
    // The statistics hold only the hero's id, so he is looked up among the user's heroes. If that
    // gives null, highest_damage_hero fails.
    return UserData::Instance().HeroHandler().GetHeroByID(
        played.Party.StatHandler().ThisResetHighestBaseDamageDealtHeroID);
}

using Adventure = const Played;

// Exactly one of free_play, variant and base holds for an adventure, since the last two leave out
// the repeatable ones and differ in IsVariant. The completed area is taken as one below the
// highest available, so with area 51 available "highest_completed_area,50" passes and 51 does not.
constexpr FilterWord<Adventure> adventureWords[] = {
    {"id", [](Adventure& played, Text text) { return IsID(played.Adventure.ID, text); }},
    {"campaign_id", [](Adventure& played, Text text) { return IsID(played.Adventure.CampaignID, text); }},
    {"complete", [](Adventure& played, Text) { return IsDoneBefore(played); }},
    {"free_play", [](Adventure& played, Text) { return played.Adventure.IsRepeatable(); }},
    {"variant",
        [](Adventure& played, Text) { return !played.Adventure.IsRepeatable() && played.Adventure.IsVariant(); }},
    {"base", [](Adventure& played, Text) { return !played.Adventure.IsRepeatable() && !played.Adventure.IsVariant(); }},
    {"event", [](Adventure& played, Text) { return played.Adventure.IsEvent(); }},
    {"not_event", [](Adventure& played, Text) { return !played.Adventure.IsEvent(); }},
    {"time_gate", [](Adventure& played, Text) { return played.Adventure.IsTimeGate; }},
    {"patron", [](Adventure& played, Text) { return played.Party.PatronHandler().HasPatronActive(); }},
    {"not_patron", [](Adventure& played, Text) { return !played.Party.PatronHandler().HasPatronActive(); }},
    {"highest_available_area",
        [](Adventure& played, Text text) { return IsAtLeast(played.Campaign.HighestAvailableAreaLevel(), text); }},
    {"highest_completed_area",
        [](Adventure& played, Text text) { return IsAtLeast(played.Campaign.HighestAvailableAreaLevel() - 1, text); }},
    {"highest_damage_hero",
        [](Adventure& played, Text text) { return PassesFilter(HeroWithMostDamage(played), text); }},
    {"highest_hit_hero",
        [](Adventure& played, Text text) { return PassesFilter(played.Campaign.HighestHitHero(), text); }},
    {"time",
        [](Adventure& played, Text text) {
            // This start is measured against the server's reference time, while the area word of
            // the same name uses NowTime.
            return IsWithin(
                UserData::Instance().ServerReferenceTime(), played.Party.StatHandler().LastChooseObjectiveTime, text);
        }},
    {"time_scale_from_upgrade", [](Adventure& played, Text text) { return HasTimeScaleFrom(played, text); }},
    {"upgrade_stacks", [](Adventure& played, Text text) { return HasUpgradeStacks(played, text); }},
};

}

bool PassesFilter(Area* area, std::string_view filter)
{
    return area && PassesWords(*area, filter, areaWords);
}

bool PassesFilter(QuellaneGameInstance* party, std::string_view filter)
{
    return party && PassesWords(*party, filter, partyWords);
}

bool PassesFilter(const AdventureParm& parm, std::string_view filter)
{
    ActiveCampaignData& campaign = parm.ActiveCampaign;
    // Without an objective there is no adventure for the words to ask about, so only an empty
    // filter passes. The test must come before the objective is dereferenced below.
    if (!campaign.CurrentObjective())
        return filter.empty();
    // It is const because adventureWords is a table for const Played, and PassesWords needs the
    // same type from both.
    const Played played{campaign, *campaign.CurrentObjective(), campaign.GameInstance()};
    return PassesWords(played, filter, adventureWords);
}

}
