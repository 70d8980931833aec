/*
 * Turns JSON requirements into texts for the player, such as which adventure or hero is needed.
 * The condition field picks the wording, and names come from the RequirementNames that the caller
 * passes in. An empty optional means there is nothing to show, because a name wasn't found, a
 * field is missing or the condition is told elsewhere. GetRequirementList leaves those out and
 * joins the other texts with their met flags; GetShortConditionString covers fewer conditions in
 * briefer wording.
 */
#include "game/defs/condition_util.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/game_text.h"

namespace game::ConditionUtil
{

using base::Json;
using base::Symbol;
using namespace base::literals;
namespace SafeRead = engine::SafeRead;

namespace
{

using Text = std::optional<std::string>;

// Shown as it stands, without a text key, in both the long and the short form.
constexpr std::string_view qualityAssurance = "Is QA";

std::string Filled(Symbol key, std::string_view fallback, std::string_view placeholder, std::string_view value)
{
    // The qualifier is needed: plain Text is the optional string type in this namespace and hides
    // the function.
    return base::Replace(game::Text(key, fallback), placeholder, value);
}

std::string Quoted(std::string_view name)
{
    return base::Concat('"', name, '"');
}

// Ends the chain of condition checks: a name that none of them matched is logged and yields no
// text, so the requirement is dropped from the list instead of showing as blank.
Text UnknownCondition(const Json& requirement)
{
    base::Log::Warning(
        base::Concat("Unknown condition for requirements: ", SafeRead::GetString(requirement, "condition"_sym)));
    return {};
}

Text AdventureText(const Json& requirement, const RequirementNames& names, Symbol key, std::string_view fallback)
{
    // Without an adventure_id there is no lookup at all, and a name that can't be found also leads
    // to no text, so a half-filled sentence is never returned.
    const Text name = requirement.Has("adventure_id"_sym)
        ? names.FindAdventure(SafeRead::Int(requirement, "adventure_id"_sym))
        : std::nullopt;
    return name ? Text(Filled(key, fallback, "$adventure", Quoted(*name))) : std::nullopt;
}

// Has two forms. Without a campaign_id it speaks of adventures in general and needs a count; with
// one it names the campaign and adds how many are completed so far.
Text AdventuresCompletedText(const Json& requirement, const RequirementNames& names, Campaigns campaigns)
{
    const std::int32_t count = SafeRead::Int(requirement, "count"_sym);
    if (!requirement.Has("campaign_id"_sym)) {
        if (requirement.Has("count"_sym))
            return TextIf(count == 1,
                {"must_have_completed_1_adventure"_sym, "Must have completed 1 adventure or variant"},
                {"must_have_completed_x_adventures"_sym, "Must have completed $count adventures or variants"},
                {{"$count", count}});
        base::Log::Error("Could not find count and campaign_id for requirement");
        return {};
    }
    // Leaving campaigns out is the caller's choice, so it returns before the lookup and logs
    // nothing.
    if (campaigns == Campaigns::LeftOut)
        return {};
    const std::int32_t id = SafeRead::Int(requirement, "campaign_id"_sym);
    const auto campaign = names.FindCampaign(id);
    if (!campaign) {
        base::Log::Error(base::Concat("Could not find campaign def with ID: ", id, " for requirement checking"));
        return {};
    }
    // A count of exactly 1 selects the singular wording; other counts, 0 included, select the
    // plural one.
    return TextIf(count == 1,
        {"must_have_completed_1_adventure_2"_sym,
            "Must have completed 1 $campaign adventure or variant ($currentCount completed)"},
        {"must_have_completed_x_adventures_2"_sym,
            "Must have completed $count $campaign adventures or variants ($currentCount completed)"},
        {{"$count", count}, {"$campaign", campaign->shortName}, {"$currentCount", campaign->adventuresCompleted}});
}

Text HeroAvailableText(const Json& requirement, const RequirementNames& names)
{
    // A single hero_id takes precedence over hero_ids. The default of -1 marks a missing field, so
    // 0 still counts as an ID.
    if (const std::int32_t id = SafeRead::Int(requirement, "hero_id"_sym, -1); id >= 0)
        return GetHeroAvailableString(id, names);
    const auto ids = SafeRead::ListInt(requirement, "hero_ids"_sym);
    if (ids.empty())
        return {};
    std::string text;
    for (const std::int32_t id : ids) {
        text += GetHeroAvailableString(id, names);
        // Puts the separator between sentences: IDs 3 and 7 give two sentences with one ". "
        // between them and none at the end.
        if (id != -1 && id != ids.back())
            text += ". ";
    }
    return text;
}

}

// Pairs requirements with conditionsMet by index, so both lists must be in the same order.
// Requirements without a text are skipped but still use up their index.
base::Dictionary<std::string, bool> GetRequirementList(const Json::List& requirements,
    const std::vector<bool>& conditionsMet, const RequirementNames& names, Campaigns campaigns)
{
    base::Dictionary<std::string, bool> list;
    for (std::size_t i = 0; i < requirements.size(); ++i)
        if (const Text text = GetRequirementString(requirements[i], names, campaigns)) {
            // A flag list that is too short counts the remaining requirements as not met.
            const bool met = i < conditionsMet.size() && conditionsMet[i];
            // Two requirements may have the same wording, and the text is the key. They share one
            // entry that is met only if both are: true and then false gives false.
            if (!list.Add(*text, met))
                list[*text] = list[*text] && met;
        }
    return list;
}

Text GetRequirementString(const Json& requirement, const RequirementNames& names, Campaigns campaigns)
{
    const std::string condition = SafeRead::GetString(requirement, "condition"_sym);
    if (condition == "adventure_complete")
        return AdventureText(requirement, names, "must_have_completed_adv_name"_sym, "Must have completed $adventure");
    if (condition == "have_hero") {
        // The name is looked up first, because the sentence makes no sense without it; an unknown
        // hero gives no text.
        const Text hero
            = requirement.Has("hero_id"_sym) ? names.FindHero(SafeRead::Int(requirement, "hero_id"_sym)) : std::nullopt;
        return hero ? Text(Filled("must_have_unlocked_hero"_sym, "Must have unlocked $hero", "$hero", Quoted(*hero)))
                    : std::nullopt;
    }
    if (condition == "adventures_completed")
        return AdventuresCompletedText(requirement, names, campaigns);
    if (condition == "is_qa")
        return std::string(qualityAssurance);
    if (condition == "hero_count_in_seats") {
        const std::int32_t count = SafeRead::Int(requirement, "count"_sym);
        return TextIf(count == 1,
            {"must_have_1_valdrun_in_bench"_sym, "Must have at least 1 valdrun in every bench slot"},
            {"must_have_x_valdruns_in_bench"_sym, "Must have at least $count valdruns in every bench slot"},
            {{"$count", count}});
    }
    if (condition == "hero_available")
        return HeroAvailableText(requirement, names);
    // Listed here so that these known conditions don't reach UnknownCondition and its warning.
    if (condition == "time_gate_open" || condition == "event_active")
        return {}; // the gate or the event tells it
    return UnknownCondition(requirement);
}

// Gives lower-case phrases without a capital for the adventure conditions. Conditions that only
// GetRequirementString knows, such as have_hero, are logged as unknown here.
Text GetShortConditionString(const Json& requirement, const RequirementNames& names)
{
    const std::string condition = SafeRead::GetString(requirement, "condition"_sym);
    if (condition == "adventure_complete")
        return AdventureText(requirement, names, "completed_adventure"_sym, "completed $adventure");
    if (condition == "adventures_completed") {
        // A missing count yields no text and, unlike in the long form, no log entry.
        if (!requirement.Has("count"_sym))
            return {};
        const std::int32_t count = SafeRead::Int(requirement, "count"_sym);
        return TextIf(count == 1, {"complete_1_adventure"_sym, "complete 1 adventure"},
            {"complete_x_adventures"_sym, "complete $count adventures"}, {{"$count", count}});
    }
    if (condition == "is_qa")
        return std::string(qualityAssurance);
    return UnknownCondition(requirement);
}

// Returns a plain string, empty for an unknown hero, so that HeroAvailableText can append the
// result without a check.
std::string GetHeroAvailableString(std::int32_t heroID, const RequirementNames& names)
{
    const Text hero = names.FindHero(heroID);
    return hero ? Filled("must_have_hero_available"_sym, "Must have $hero available", "$hero", Quoted(*hero)) : "";
}

}
