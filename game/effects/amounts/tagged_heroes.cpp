/*
 * Scales effect amounts by the heroes in the formation who carry a tag, pass a comparison of
 * scores or stand in certain places. The public functions check that the settings they need are
 * present and then hand over to a few shared helpers, which get slots from FindSlots, skip the
 * empty ones and count the heroes that qualify. Which heroes are left out, such as escorts or the
 * effect's owner, differs between the helpers, so two similar counts can disagree for the same
 * party. Results are computed afresh on each call and nothing is stored here.
 */
#include "base/text.h"
#include "engine/core/util/utils_comparison.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/amounts/amount_functions.h"
#include "game/effects/amounts/arithmetic.h"
#include "game/effects/amounts/hero_filter.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

#include <ranges>

// Amounts and counts for each hero with a tag, or one whose scores pass a comparison.
namespace game::Amounts
{

namespace
{

// No tag at all accepts any hero; a tag that is present is evaluated as an expression.
bool Matches(const Hero& hero, std::optional<std::string_view> tag)
{
    return !tag || hero.ParseTagExpression(*tag);
}

std::int32_t CountTagged(const AmountQuestion& asked, Symbol target, std::string_view tag)
{
    // The owner can be left out either by the question itself or by "exclude_self" in the data.
    // IsOwnersKind then decides which heroes fall under that.
    const bool withoutOwner = asked.LeavesOutOwner() || SafeRead::Bool(asked.Data(), "exclude_self"_sym);
    std::int32_t count = 0;
    for (const FormationSlot* const slot : FindSlots(asked, target, asked.EffectOwnerSlot(), asked.Data(), false))
        if (Hero* const hero = slot->GetHero())
            count += Matches(*hero, tag) && !(withoutOwner && asked.IsOwnersKind(*hero))
                && CheckFilters(asked, asked.Data(), *hero, true);
    return count;
}

// The amount that "add_upgrade_bonus_by_target" keys add to an ability for each of their own targets.
Quad BonusByTarget(const AmountQuestion& asked, Symbol target, std::string_view tag)
{
    const EffectKeyCollection* const bonuses = asked.Key->ParentEffect().EffectBonuses();
    // Some targets are relative to the owner's slot. If that slot doesn't suit the target, there
    // is nothing to search from and the bonus is 0.
    if (!bonuses || !FormationDef::BaseSlotIsOK(asked.EffectOwnerSlot(), target))
        return 0;
    Quad sum;
    for (EffectKey* const bonus :
        bonuses->GetEffectsByKey("add_upgrade_bonus_by_target"_sym, ParentMode::DontIncludeParents)) {
        if (!bonus->Data().Has("targets"_sym))
            continue;
        const Quad amount = bonus->GetDefaultComputedAmount();
        // The target name is read through a question made for the bonus key, because it stands in
        // that key's data and not in the data of the ability being computed.
        const Symbol targets = asked.For(*bonus).Name("targets"_sym);
        // Adds the bonus once for each matching target: a key worth 10 with three matching heroes
        // adds 30, and further keys add theirs on top. Escorts never count here.
        for (const FormationSlot* const slot : FindSlots(asked, targets, asked.EffectOwnerSlot(), bonus->Data()))
            if (const Hero* const hero = slot->GetHero(); hero && !hero->IsEscort() && Matches(*hero, tag))
                sum += amount;
    }
    return sum;
}

// The limit caps the number of heroes before the amount is applied, while the bonus is added
// afterwards and escapes the limit. With an amount of 50, 6 heroes, a limit of 4 and a bonus of
// 30, the plain form gives 50 * 4 + 30 = 230.
Quad PerTagged(const AmountQuestion& asked, Symbol target, bool multiplies)
{
    const std::string_view tag = asked.Text("tag"_sym);
    std::int32_t count = CountTagged(asked, target, tag);
    if (asked.Data().Has("limit"_sym))
        count = std::min(count, SafeRead::Int(asked.Data(), "limit"_sym));
    return (multiplies ? CompoundFor(asked, asked.Amount, count) : asked.Amount * count)
        + BonusByTarget(asked, target, tag);
}

// Counts the rule's tags that some hero has.
Quad PerUniqueTag(const AmountQuestion& asked, Symbol ruleName)
{
    const GameRuleDef* const rule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName(ruleName);
    if (!rule || !asked.RunningController())
        return 0;
    // The slots don't depend on the tag, so they are looked up once and reused for all tags of the
    // rule.
    const std::vector<FormationSlot*> slots = FindSlots(asked, "all_slots"_sym, asked.EffectOwnerSlot());
    const auto count = std::ranges::count_if(rule->Rule["tags"_sym].Items(), [&](const Json& tag) {
        // The search stops at the first fitting hero, so a tag counts once however many heroes
        // share it. Three heroes with one tag and a fourth with another give 2. A hero with
        // several of the rule's tags can satisfy each of them.
        return std::ranges::any_of(slots, [&](const FormationSlot* slot) {
            Hero* const hero = slot->GetHero();
            return hero && !hero->IsEscort() && hero->ParseTagExpression(tag.AsText().value_or(""))
                && !(asked.LeavesOutOwner() && asked.IsOwnersKind(*hero))
                && CheckFilters(asked, asked.Data(), *hero, true);
        });
    });
    return Compound(asked.Amount, static_cast<double>(count));
}

}

// Both settings are required; without them the count is 0, which ReducePerTaggedOstvar relies on
// to leave its amount unreduced.
Quad CountTaggedOstvar(const AmountQuestion& asked)
{
    if (!asked.Data().Has("targets"_sym) || !asked.Data().Has("tag"_sym))
        return 0;
    return CountTagged(asked, asked.Name("targets"_sym), asked.Text("tag"_sym));
}

Quad PerTaggedOstvar(const AmountQuestion& asked)
{
    if (!asked.Data().Has("targets"_sym) || !asked.Data().Has("tag"_sym) || !asked.Controller())
        return 0;
    // The same code serves two function names; the one ending in "_mult" compounds the amount
    // instead of multiplying it by the count.
    return PerTagged(asked, asked.Name("targets"_sym), asked.IsFunction("per_tagged_ostvar_mult"_sym));
}

Quad CountAnyTaggedOstvar(const AmountQuestion& asked)
{
    return asked.Data().Has("tag"_sym) ? CountTagged(asked, "all_slots"_sym, asked.Text("tag"_sym)) : 0;
}

Quad PerAnyTaggedOstvar(const AmountQuestion& asked)
{
    if (!asked.Data().Has("tag"_sym) || !asked.Controller())
        return 0;
    return PerTagged(asked, "all_slots"_sym, asked.IsFunction("per_any_tagged_ostvar_mult"_sym));
}

Quad AdditionalPerAnyTaggedOstvar(const AmountQuestion& asked)
{
    if (!asked.Data().Has("additional_amount"_sym))
        return asked.Amount;
    // The base amount is added once, and only the additional amount goes through the per-hero
    // calculation, including its limit and bonuses. A base of 100 and an additional 20 for each of
    // 3 heroes give 160 when no bonus applies.
    return asked.Amount + PerAnyTaggedOstvar(asked.With(SafeRead::Quad(asked.Data(), "additional_amount"_sym)));
}

Quad ReducePerTaggedOstvar(const AmountQuestion& asked)
{
    // An amount of 100 with a reduction of 15 and 4 tagged heroes gives 40; with 7 heroes it would
    // be -5 and is held at 0.
    return Quad::Max(0, asked.Amount - SafeRead::Quad(asked.Data(), "reduction"_sym) * CountTaggedOstvar(asked));
}

Quad IncreaseDecreasePerTaggedOstvar(const AmountQuestion& asked)
{
    const Json& data = asked.Data();
    if (!data.Has("targets"_sym) || !data.Has("increase_tag"_sym) || !data.Has("decrease_amount"_sym)
        || !data.Has("decrease_tag"_sym))
        return 0;
    std::int32_t more = 0;
    std::int32_t less = 0;
    for (const FormationSlot* const slot : FindSlots(asked, asked.Name("targets"_sym), asked.EffectOwnerSlot()))
        if (const Hero* const hero = slot->GetHero()) {
            // The two tags are tested independently, so a hero with both counts on both sides.
            more += hero->ParseTagExpression(asked.Text("increase_tag"_sym));
            less += hero->ParseTagExpression(asked.Text("decrease_tag"_sym));
        }
    // With an amount of 30 for 3 heroes and a decrease of 20 for 2 heroes, the result is 90 - 40 =
    // 50. A negative balance becomes 0.
    return Quad::Max(0, asked.Amount * more - SafeRead::Quad(data, "decrease_amount"_sym) * less);
}

Quad PerUniqueRaceOstvar(const AmountQuestion& asked)
{
    return PerUniqueTag(asked, "race_tags"_sym);
}

Quad PerUniqueClassOstvar(const AmountQuestion& asked)
{
    return PerUniqueTag(asked, "class_tags"_sym);
}

Quad PerUniqueAlignmentOstvar(const AmountQuestion& asked)
{
    return PerUniqueTag(asked, "alignment_tags"_sym);
}

// --- Comparisons

namespace
{

// One parsed comparison, built once and then applied to each hero. The string views own no text,
// so the strings behind them must outlive this object; it is meant to live only for the duration
// of a count.
struct Comparison {
    std::string_view compare; // a score, or "effects_by_id:12|34"
    Symbol score; // `compare` as a Symbol
    std::string_view comparison;
    Quad check;
};

// Tries the text as a score first; a negative answer means it isn't one, and the text is then read
// as a prefix and a list separated by a colon. For "effects_by_id" the hero passes as soon as the
// number of keys from any one listed effect satisfies the comparison.
bool Holds(const Hero& hero, const Comparison& wanted)
{
    const std::int32_t stat = hero.StatFromString(wanted.score);
    if (stat >= 0)
        return engine::Utils::MakeComparison(stat, wanted.comparison, wanted.check);
    const std::size_t colon = wanted.compare.find(':');
    if (colon == wanted.compare.npos)
        return false;
    if (wanted.compare.substr(0, colon) != "effects_by_id")
        return true;
    std::string_view ids = wanted.compare.substr(colon + 1);
    // Anything after a second colon is dropped, so only the list of ids is split. From
    // "effects_by_id:12|34" this leaves "12|34", and the loop looks at 12 and then 34.
    ids = ids.substr(0, ids.find(':'));
    for (const auto id : ids | std::views::split('|')) {
        const auto number = Json(std::string_view(id.begin(), id.end())).As<std::int32_t>();
        const EffectDef* const def = number ? OstvarsGameDataSet::Instance().GetEffectDefByID(*number) : nullptr;
        // An entry that isn't a number or has no effect definition is passed over, and the
        // remaining ids still get their chance.
        if (!def)
            continue;
        // The cast is needed because the hero arrives as const while EffectKeys() is called on a
        // mutable one; the keys are only counted here.
        const std::size_t keys = const_cast<Hero&>(hero)
                                     .EffectKeys()
                                     .GetEffectKeysFromEffectDef(*def, ParentMode::IncludeParents, true)
                                     .Count();
        if (engine::Utils::MakeComparison(keys, wanted.comparison, wanted.check))
            return true;
    }
    return false;
}

// Looks at all slots and leaves out escorts, and also the owner's kind if the question says so.
// Unlike CountTagged it neither reads "exclude_self" nor applies the filters from the data.
template <class Test>
std::int32_t CountHeroesWhere(const AmountQuestion& asked, const Test& test)
{
    std::int32_t count = 0;
    for (const FormationSlot* const slot : FindSlots(asked, "all_slots"_sym, asked.EffectOwnerSlot()))
        if (const Hero* const hero = slot->GetHero();
            hero && !hero->IsEscort() && !(asked.LeavesOutOwner() && asked.IsOwnersKind(*hero)))
            count += test(*hero);
    return count;
}

std::int32_t CountWhere(const AmountQuestion& asked, std::string_view tag)
{
    const Json& data = asked.Data();
    // All three parts are required, since a comparison with one missing has no meaning; the count
    // is then 0.
    if (!data.Has("compare"_sym) || !data.Has("comparison"_sym) || !data.Has("check"_sym))
        return 0;
    const Comparison wanted{asked.Text("compare"_sym), asked.Name("compare"_sym), asked.Text("comparison"_sym),
        SafeRead::Quad(data, "check"_sym)};
    // An empty tag makes no demand on the hero, which is how the callers without a tag use this
    // function.
    const bool tagMatters = !tag.empty() && !SafeRead::Bool(data, "tagged_or_where"_sym);
    return CountHeroesWhere(
        asked, [&](const Hero& hero) { return (!tagMatters || hero.ParseTagExpression(tag)) && Holds(hero, wanted); });
}

}

Quad CountAnyTaggedOstvarWhere(const AmountQuestion& asked)
{
    return CountWhere(asked, asked.Text("tag"_sym));
}

Quad CountAnyOstvarWhere(const AmountQuestion& asked)
{
    return CountWhere(asked, {});
}

Quad PerAnyOstvarWhere(const AmountQuestion& asked)
{
    const std::int32_t count = CountWhere(asked, {});
    return asked.IsFunction("per_any_ostvar_where_mult"_sym) ? Compound(asked.Amount, count) : asked.Amount * count;
}

// All comparisons of "compare", "comparison" and "check", and those that "compare_data" adds in threes.
Quad CountAnyOstvarWhereAll(const AmountQuestion& asked)
{
    const Json& data = asked.Data();
    const std::span<const Json> threes = data["compare_data"_sym].Items();
    // The list is flat, so its length must be a multiple of three; otherwise the groups would not
    // line up and the whole count is 0. It is also 0 when "compare_data" is absent, even if the
    // other lists are filled.
    if (!data.Has("compare_data"_sym) || threes.size() % 3 != 0)
        return 0;
    const std::span<const Json> compares = data["compare"_sym].Items();
    const std::span<const Json> comparisons = data["comparison"_sym].Items();
    const std::span<const Json> checks = data["check"_sym].Items();
    // Handles scores only, without the "effects_by_id" form that Holds knows. A check that can't
    // be converted to a number counts as 0.
    const auto holds = [&asked](const Hero& hero, const Json& compare, const Json& comparison, const Json& check) {
        return engine::Utils::MakeComparison(hero.StatFromString(asked.NameOf(compare)),
            comparison.AsText().value_or(""), Quad::ConvertTo(check).value_or(0));
    };
    return CountHeroesWhere(asked, [&](const Hero& hero) {
        // The three lists run in parallel, and the shortest sets the number of comparisons, so
        // surplus entries are ignored and no index runs past an end.
        for (std::size_t i = 0; i < std::min({compares.size(), comparisons.size(), checks.size()}); ++i)
            if (!holds(hero, compares[i], comparisons[i], checks[i]))
                return false;
        // Six entries make two comparisons, from indices 0 to 2 and 3 to 5. The hero has to pass
        // these as well as the ones above; with no comparisons at all he passes.
        for (std::size_t i = 0; i < threes.size(); i += 3)
            if (!holds(hero, threes[i], threes[i + 1], threes[i + 2]))
                return false;
        return true;
    });
}

// --- Places in the formation

Quad MinusTargets(const AmountQuestion& asked)
{
    const Json& data = asked.Data();
    const Hero* const owner = asked.EffectOwner();
    // A benched owner has no place to measure from. Whether that matters depends on the target,
    // which BaseSlotIsOK decides below.
    FormationSlot* const base = owner && !owner->Benched() ? owner->Slot() : nullptr;
    const Symbol target = asked.Name("targets"_sym);
    if (!data.Has("targets"_sym) || !data.Has("reduce"_sym) || !asked.Controller()
        || !FormationDef::BaseSlotIsOK(base, target))
        return 0;
    // Only occupants of type Hero count, so empty slots and other kinds don't add to the
    // reduction.
    const auto count = static_cast<std::int32_t>(std::ranges::count_if(FindSlots(asked, target, base),
        [](const FormationSlot* slot) { return slot->GetHero() && slot->GetHero()->Type() == HeroType::Hero; }));
    Quad reduction = SafeRead::Double(data, "reduce"_sym) * count;
    // A list replaces the linear reduction with one fixed value for each number of targets, though
    // "reduce" must still be present to get this far. With steps 10, 25 and 40 and "start_from" 1,
    // three targets give place 2 and a reduction of 40.
    if (const Json& steps = data["reduce_per_num_targets"_sym]; steps.AsList()) {
        const std::int32_t place = count - SafeRead::Int(data, "start_from"_sym);
        // Fewer targets than "start_from" means no reduction yet. The check must come before the
        // index is taken, because a negative place would turn into a huge unsigned one and pick
        // the last step.
        if (place < 0 || steps.Items().empty())
            return asked.Amount;
        // Counts beyond the end of the list keep using its last step.
        reduction = steps.Items()[std::min<std::size_t>(place, steps.Items().size() - 1)].To<double>(0);
    }
    return Quad::Max(0, asked.Amount - reduction);
}

Quad DrawPowerTo(const AmountQuestion& asked)
{
    const Hero* const owner = asked.EffectOwner();
    if (!owner || !asked.Controller())
        return 0;
    std::int32_t count = 0;
    for (FormationSlot* const slot : asked.Controller()->GetFormation().Slots())
        if (const Hero* const hero = slot->GetHero(); hero && hero != owner && !hero->IsEscort())
            for (const EffectKey* const key :
                slot->GetEffectCollectionLeaf().GetEffectsByKey("draw_power_from"_sym, ParentMode::IncludeParents))
                if (key->ParentEffect().Owner() == owner) {
                    ++count;
                    // One fitting key is enough, so a slot with several of them still counts once.
                    break;
                }
    return asked.Amount * count;
}

Quad DistanceFromCenter(const AmountQuestion& asked)
{
    const FormationSlot* const slot = asked.TargetSlot();
    FormationDef* const formation = asked.Controller() ? asked.Controller()->GetFormation().Def() : nullptr;
    if (!slot || !formation)
        return 0;
    // The distance is measured from the slot given by "slot" or, without that setting, from the
    // slot of the effect's owner.
    const FormationSlot* const ownerSlot = asked.EffectOwnerSlot();
    FormationSlotDef* const center = asked.Data().Has("slot"_sym)
        ? formation->SlotByID(SafeRead::Int(asked.Data(), "slot"_sym))
        : ownerSlot ? ownerSlot->SlotDef()
                    : nullptr;
    const std::int32_t* const distance = center ? formation->GetSlotDistances(*center).Find(slot->SlotDef()) : nullptr;
    // At a distance of 2, an amount of 50 becomes 100. If there is no center, or the table has no
    // distance for the target's slot, the amount is returned unscaled rather than as 0.
    return distance ? asked.Amount * *distance : asked.Amount;
}

}
