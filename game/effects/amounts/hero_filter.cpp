/*
 * Turns target names into formation slots and tests heroes against the filter lists in a key's
 * data. GetCountSlots works out the target and the slot it is seen from, then leaves the search to
 * FindSlots, which asks the formation. CheckFilters walks a filter list and hands its entries to
 * Passes, which picks the test by the entry's type. An entry can hold a list of its own, in which
 * case Passes calls CheckFilters again.
 */
#include "game/effects/amounts/hero_filter.h"

#include "base/small_list.h"
#include "engine/core/util/utils_comparison.h"
#include "engine/foundation/mini_utils.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/character_sheet_details.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/common_expressions.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game::Amounts
{

std::vector<FormationSlot*> FindSlots(const AmountQuestion& asked, Symbol target, FormationSlot* base,
    const Json& parameters, bool includeEmptyAndEscorts)
{
    // Gives no slots without a controller or when the base slot does not suit the target, so
    // callers can loop over the result unchecked.
    OstvarsGameController* const controller = asked.Controller();
    if (!controller || !FormationDef::BaseSlotIsOK(base, target))
        return {};
    return controller->GetFormation().ProcessTargetsFromKey(
        nullptr, target, base, parameters, includeEmptyAndEscorts, includeEmptyAndEscorts);
}

std::vector<FormationSlot*> GetCountSlots(const AmountQuestion& asked)
{
    const Json& data = asked.StackData();
    Symbol target = "all_slots"_sym;
    // "target" is read last and so wins over "targets". With neither, the search covers
    // "all_slots".
    for (const Symbol key : {"targets"_sym, "target"_sym})
        if (data[key].AsText())
            target = asked.NameOf(data[key]);

    FormationSlot* base = asked.EffectOwnerSlot();
    // The owner's slot stays the base if the effect's target has no slot.
    if (SafeRead::Bool(data, "use_effect_target_as_base_slot"_sym))
        if (FormationSlot* const slot = asked.TargetSlot())
            base = slot;
    std::vector<FormationSlot*> slots = FindSlots(asked, target, base, data);
    // What is taken out is the base slot, so after the switch above it is the target's slot and
    // not the owner's.
    if (asked.LeavesOutOwner() || SafeRead::Bool(data, "exclude_self"_sym))
        std::erase(slots, base);
    return slots;
}

namespace
{

// One of the hero's scores is the highest or lowest of all, in any of his forms. A tie counts.
bool IsEdgeStat(const AmountQuestion& asked, const Json& filter, const Hero& hero)
{
    const Symbol stat = asked.NameOf(filter["stat"_sym]);
    const bool highest = SafeRead::Bool(filter, "highest"_sym);
    const std::vector<std::int32_t> own = hero.StatsFromString(stat, DefQueryType::All);
    // Both lists run by form: edge holds the best value found so far, and isOwn tells whether the
    // asked score still has it.
    base::SmallList<std::int32_t, 8> edge;
    base::SmallList<bool, 8> isOwn;
    for (const std::int32_t value : own) {
        edge.Add(value);
        isOwn.Add(true);
    }
    for (const Symbol other : CharacterSheetDetails::StatNames()) {
        if (other == "total_ability_score"_sym)
            continue;
        const std::vector<std::int32_t> values = hero.StatsFromString(other, DefQueryType::All);
        // The lists may differ in length, so only the forms that both have are compared. The
        // comparison is strict, which is what lets a tie count: with highest, own values 16 and 12
        // against 16 and 14 leave the first form true and make the second false, so the hero
        // passes.
        for (std::size_t i = 0; i < std::min(values.size(), edge.Count()); ++i)
            if (highest ? values[i] > edge[i] : values[i] < edge[i]) {
                edge[i] = values[i];
                isOwn[i] = false;
            }
    }
    // A score without values leaves the list empty, and the hero fails.
    return std::ranges::find(isOwn, true) != isOwn.end();
}

bool HasAttackType(const AmountQuestion& asked, const Json& filter, const Hero& hero)
{
    if (!hero.BaseAttack())
        return false;
    const Set<Symbol>& types = hero.BaseAttackDamageTypes();
    const auto has = [&](const Json& name) { return types.Contains(asked.NameOf(name)); };
    // One match is enough, be it the single name or one from the list.
    return has(filter["attack"_sym]) || std::ranges::any_of(filter["attacks"_sym].Items(), has);
}

bool HasAttackCooldown(const Json& filter, const Hero& hero)
{
    const Json& value = filter["value"_sym];
    if (!hero.BaseAttack() || !filter.Has("comparison"_sym) || !filter.Has("value"_sym))
        return false;
    // The limit is a plain number or another hero's current cooldown. It stays 0 if that hero is
    // not found or has no base attack, and the comparison is then made against 0.
    float limit = 0;
    if (!value.AsDictionary())
        limit = SafeRead::Float(filter, "value"_sym);
    else if (const std::int32_t id = SafeRead::Int(value, "base_attack_cooldown_from_hero_id"_sym); id > 0)
        if (const Hero* const other = UserData::Instance().HeroHandler().GetHeroByID(id); other && other->BaseAttack())
            limit = other->BaseAttack()->CooldownTime();
    return engine::Utils::MakeComparison(
        hero.BaseAttack()->CooldownTime(), filter["comparison"_sym].AsText().value_or(""), limit);
}

bool Passes(const AmountQuestion& asked, const Json& filter, std::string_view type, Hero& hero, bool all)
{
    if (type == "tags")
        return hero.ParseTagExpression(filter["tags"_sym].AsText().value_or(""));
    if (type == "escort")
        return hero.IsEscort();
    if (type == "dead_or_escort")
        return !hero.Alive() || hero.ShouldAppearDead() || hero.IsEscort();
    if (type == "stat") {
        const std::int32_t stat = hero.StatFromString(asked.NameOf(filter["stat"_sym]));
        // "check" wins over "value" if both are there.
        const Symbol check = filter.Has("check"_sym) ? "check"_sym : "value"_sym;
        // A score of -1 fails whatever the comparison, so that it is not taken for a low score.
        return stat != -1
            && engine::Utils::MakeComparison(
                stat, filter["comparison"_sym].AsText().value_or(""), SafeRead::Int(filter, check));
    }
    if (type == "edge_stat")
        return IsEdgeStat(asked, filter, hero);
    if (type == "attack_type")
        return HasAttackType(asked, filter, hero);
    if (type == "attack_cooldown")
        return HasAttackCooldown(filter, hero);
    // Passing `all` as the fallback makes an entry without filters of its own neutral: it passes
    // in a list where all must pass and fails in one where a single pass is enough.
    if (type == "target_filters")
        return CheckFilters(asked, filter, hero, all);
    // An unknown type fails, which refuses the hero in an "and" list and has no effect in an "or"
    // list.
    return false;
}

}

bool CheckFilters(const AmountQuestion& asked, const Json& data, Hero& hero, bool fallback)
{
    // "target_filters_or" comes first, then "target_filters", and both need just one filter to
    // pass. "target_filters_and" is read only if neither is there, and needs all of them to pass.
    const bool all = !data.Has("target_filters_or"_sym) && !data.Has("target_filters"_sym);
    const Json& filters = data.Has("target_filters_or"_sym) ? data["target_filters_or"_sym]
        : all                                               ? data["target_filters_and"_sym]
                                                            : data["target_filters"_sym];
    if (filters.IsNothing())
        return fallback;
    for (const Json& filter : filters.Items()) {
        const std::string_view type = filter["type"_sym].AsText().value_or("");
        // Reached only if the filters before it have not decided the answer. The expression's
        // result is then the whole answer, in both kinds of list.
        if (type == "hero_expr") // the filters after it don't count
            return MiniUtils::AsBool(CommonExpressions::HeroExpression(
                hero.Controller(), filter["per_hero_expr"_sym].AsText().value_or(""), &hero, data));
        // The first result that differs from `all` decides: a failure ends an "and" list with
        // false, a pass ends an "or" list with true.
        if (Passes(asked, filter, type, hero, all) != all)
            return !all;
    }
    // An empty list ends here too, so it lets the hero through for "and" and refuses him for "or".
    return all;
}

}
