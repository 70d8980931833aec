/*
 * Finds the formation slots that an effect's target or requirement means, and decides whether a
 * requirement holds. ProcessTargetsFromKey turns a target name into slots.
 * CheckFormationRequirement answers some keys straight from the game's state; for the others
 * SelectSlots picks slots and SelectionSuits judges them, so the two must agree on what a key's
 * list means. No selection differs from an empty one: the first fails the requirement, while the
 * second can satisfy it, as when nothing lies ahead of a slot.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_comparison.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/formation/formation_target_inversion_handler.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/yembra/yembra_weretiger_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_requirement.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/effects/keys/effect_target_params.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/background/paralax_background.h"

namespace game
{

namespace
{

using Found = std::vector<FormationSlot*>;

// Open slots fail this too, so no separate test for a hero is needed before reading him.
bool HasNonEscort(const FormationSlot* slot)
{
    return slot->HasHero() && !slot->GetHero()->IsEscort();
}

// Wider than HasNonEscort: escorts count here, except invincible ones.
bool HasCountedHero(const FormationSlot* slot)
{
    return slot->HasHero() && slot->GetHero()->Type() != HeroType::InvincibleEscort;
}

template <class Test>
Found Those(Found slots, Test test)
{
    // The test runs once per slot. The one for unique races depends on that, as it remembers what
    // it has seen.
    std::erase_if(slots, [&](const FormationSlot* slot) { return !test(slot); });
    return slots;
}

void AddNew(Found& all, const Found& more)
{
    // Keeps the order of first appearance; a slot that two targets name goes in once.
    for (FormationSlot* slot : more)
        if (std::ranges::find(all, slot) == all.end())
            all.push_back(slot);
}

// Slots with different races, or whose heroes suit an expression.
Found FilterByTags(const Json& data, Found slots)
{
    // A condition takes precedence over satisfies_tag_exp, and one other than unique_race selects
    // nothing.
    if (data.Has("condition"_sym)) {
        if (SafeRead::GetSymbol(data, "condition"_sym) != "unique_race"_sym)
            return {};
        const GameRuleDef* rule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("race_tags"_sym);
        std::vector<std::string> races;
        if (rule)
            for (const Symbol tag : SafeRead::ListSymbol(rule->Rule, "tags"_sym))
                races.emplace_back(tag.Text());
        std::ranges::sort(races);
        Set<std::string> seen;
        // One slot stays for each different combination of races, not for each race. Two heroes
        // who are just human and one who is both elf and human give two slots, for human and
        // elf|human. Heroes without a listed race share one combination. The callers pass only
        // slots with heroes.
        return Those(std::move(slots), [&](const FormationSlot* slot) {
            std::vector<std::string> own;
            for (const std::string& race : races)
                if (slot->HasHero() && slot->GetHero()->Def().Tags.Contains(Symbol(race)))
                    own.push_back(race);
            return seen.Add(base::Join(own, "|"));
        });
    }
    if (!data.Has("satisfies_tag_exp"_sym))
        return slots;
    const std::string tags = SafeRead::GetString(data, "satisfies_tag_exp"_sym);
    return Those(std::move(slots),
        [&](const FormationSlot* slot) { return slot->HasHero() && slot->GetHero()->ParseTagExpression(tags); });
}

bool CountSuits(const Json& data, std::size_t found)
{
    const auto count = static_cast<std::int32_t>(found);
    // The first of the three entries that the data has decides, and with none the requirement
    // fails. Both inequalities are strict: greater_than 2 needs 3 slots.
    if (data.Has("amount"_sym))
        return count == SafeRead::Int(data, "amount"_sym);
    if (data.Has("greater_than"_sym))
        return count > SafeRead::Int(data, "greater_than"_sym);
    return data.Has("less_than"_sym) && count < SafeRead::Int(data, "less_than"_sym);
}

}

const Set<Symbol>& Formation::FormationRequirementStrings()
{
    // Built once, on the first call. Some slot keys have branches below without being listed here,
    // such as formation_full and num_in_formation.
    static const Set<Symbol> names
        = {"compare_targets"_sym, "ostvar_adjacent"_sym, "escort_adjacent"_sym, "has_adjacent"_sym,
            "other_ostvars_in_col_under_attack"_sym, "any_ostvars_in_col_under_attack"_sym, "ostvars_under_attack"_sym,
            "dead_hero_in_target_slots"_sym, "no_front"_sym, "no_adjacent"_sym, "no_adjacent_behind"_sym,
            "no_adjacent_ahead"_sym, "in_front_col"_sym, "in_mid_cols"_sym, "no_adjacent_humans"_sym,
            "num_in_column"_sym, "num_in_target_slots"_sym, "num_adjacent"_sym, "ostvar_behind"_sym,
            "ostvar_same_col"_sym, "ostvar_ahead"_sym, "on_edge"_sym, "in_target"_sym, "not_in_target"_sym};
    return names;
}

// Maps the target to slots through the formation's definition, turns the choice round if the
// source's targeting is inverted, and filters last. The order matters: with 3 of 10 slots found,
// inversion gives the other 7, and open slots or escorts among those can still be dropped.
std::vector<FormationSlot*> Formation::ProcessTargetsFromKey(Effect* source, Symbol target, FormationSlot* base,
    const Json& parameters, bool includeEmpty, bool includeEscorts) const
{
    Found found;
    if (!definition) // the party is between two adventures
        return found;
    // Has to precede the IsTargetingInverted test below, whose answer it may change.
    inversionHandler->ApplySourceEffectInversionSources(source, target);
    // The definition takes a Formation that isn't const, hence the cast. Ids that don't fit this
    // formation are dropped, as they would index past the list.
    for (const FormationSlotDef* slotDef : definition->ProcessTargetsFromKey(
             const_cast<Formation&>(*this), target, base ? base->SlotDef() : nullptr, parameters))
        if (slotDef && slotDef->SlotID() >= 0 && slotDef->SlotID() < static_cast<std::int32_t>(slots.size()))
            found.push_back(slots[static_cast<std::size_t>(slotDef->SlotID())]);
    if (source && source->IsTargetingInverted())
        found = Those(slots, [&](const FormationSlot* slot) { return std::ranges::find(found, slot) == found.end(); });
    // The parameters can only narrow what the caller allows: exclude_empty set to false doesn't
    // bring open slots back if includeEmpty is false.
    if (!includeEmpty || SafeRead::Bool(parameters, "exclude_empty"_sym))
        std::erase_if(found, &FormationSlot::Open);
    // HasNonEscort drops open slots along with escorts, so a caller who leaves escorts out gets no
    // open slots either.
    if (!includeEscorts || SafeRead::Bool(parameters, "exclude_escorts"_sym))
        found = Those(std::move(found), HasNonEscort);
    return found;
}

std::vector<FormationSlot*> Formation::GetFormationRequirementSlots(
    Effect* source, EffectRequirement& requirement, FormationSlot* base) const
{
    // Callers of this one can't tell a key that isn't about slots from a selection that found
    // none.
    return RequirementSlots(source, requirement, base).value_or(Found());
}

std::optional<std::vector<FormationSlot*>> Formation::RequirementSlots(
    Effect* source, const EffectRequirement& requirement, FormationSlot* base) const
{
    std::optional<Found> found = SelectSlots(source, requirement, base);
    const Json& data = requirement.Data();
    // Narrows the selection whatever its key, so a count that follows sees only heroes with that
    // effect.
    if (found && data.Has("with_tracked_effect"_sym)) {
        const Symbol tracked = SafeRead::GetSymbol(data, "with_tracked_effect"_sym);
        found = Those(std::move(*found), [&](const FormationSlot* slot) {
            return slot->HasHero() && slot->GetHero()->IncomingTrackedEffects().HasSource(tracked);
        });
    }
    return found;
}

// None where the key isn't about slots, or needs a base slot and has none.
std::optional<std::vector<FormationSlot*>> Formation::SelectSlots(
    Effect* source, const EffectRequirement& requirement, FormationSlot* base) const
{
    const Symbol key = requirement.Requirement();
    const Json& data = requirement.Data();
    // The branches below rely on this: a key whose branch reads base must not be in
    // NoBaseSlotRequirements, or a null base would get through.
    if (!base && !FormationDef::NoBaseSlotRequirements().Contains(key))
        return {};
    if (!definition) {
        base::Log::Warning("GetFormationRequirementSlotsBase called when formation def was null!...");
        return {};
    }
    // Takes open slots and escorts along, because the branches differ in what they leave out;
    // no_adjacent, for one, has to see an escort.
    const auto target = [&](Symbol name) { return ProcessTargetsFromKey(source, name, base, {}, true, true); };
    const auto counted = [&](Symbol name) { return FilterByTags(data, Those(target(name), HasCountedHero)); };
    const auto onlyBase = [&](bool holds) { return holds ? Found{base} : Found(); };
    const auto withHero = [&] {
        FormationSlot* slot
            = data.Has("target_hero_id"_sym) ? GetSlotByHeroID(SafeRead::Int(data, "target_hero_id"_sym)) : nullptr;
        return slot ? Found{slot} : Found();
    };

    if (key == "ostvar_adjacent"_sym) {
        const Hero* hero = ActiveCampaign().HeroHandler().GetHeroByID(SafeRead::Int(data, "target_hero_id"_sym));
        // The hero is looked up in the active campaign, so his game instance has to match too.
        // Otherwise the slot id of a hero in another party could pass for one next to base.
        const bool here = hero && !hero->Benched()
            && hero->ActiveGameInstanceId == controller.GameInstance().GameInstanceId()
            && std::ranges::find(base->SlotDef()->Adjacent, hero->SlotID()) != base->SlotDef()->Adjacent.end();
        return here ? Found{hero->Slot()} : Found();
    }
    if (key == "escort_adjacent"_sym) {
        const auto escort = std::ranges::find_if(
            slots, [](const FormationSlot* slot) { return slot->HasHero() && slot->GetHero()->IsEscort(); });
        return escort == slots.end() ? Found() : Found{*escort};
    }
    if (key == "has_adjacent"_sym)
        return Those(target("adj"_sym), HasCountedHero);
    if (key == "num_adjacent"_sym)
        return counted("adj"_sym);
    // Left unfiltered, since SelectionSuits asks whether these are open, or whether a human stands
    // in one.
    if (key == "no_adjacent"_sym || key == "no_adjacent_humans"_sym)
        return target("adj"_sym);
    if (key == "no_adjacent_ahead"_sym)
        return target("adj_ahead"_sym);
    if (key == "no_adjacent_behind"_sym)
        return target("adj_behind"_sym);
    if (key == "no_front"_sym)
        return target("next_col"_sym);
    if (key == "any_ostvars_in_col_under_attack"_sym || key == "other_ostvars_in_col_under_attack"_sym) {
        // The other_ form leaves the base slot out, so its hero doesn't count himself.
        const bool others = key == "other_ostvars_in_col_under_attack"_sym;
        return Those(target("col"_sym), [&](const FormationSlot* slot) {
            return slot->HasHero() && slot->HaveAttackingMonstersReached() && !(others && slot == base);
        });
    }
    if (key == "ostvars_under_attack"_sym) {
        // With a list, the base slot's own hero counts if he is named; without one he is left out.
        const std::optional<std::vector<std::int32_t>> listed = ListedHeroes(data);
        return Those(target("all_slots"_sym), [&](const FormationSlot* slot) {
            return slot->HasHero() && slot->HaveAttackingMonstersReached()
                && (listed ? std::ranges::find(*listed, slot->GetHero()->Def().ID) != listed->end() : slot != base);
        });
    }
    if (key == "num_in_column"_sym)
        return counted("col"_sym);
    // Takes in invincible escorts, which counted would leave out.
    if (key == "num_in_formation"_sym)
        return FilterByTags(data, Those(slots, [](const FormationSlot* slot) { return slot->HasHero(); }));
    // Here targets is a single name, while dead_hero_in_target_slots reads a list from the same
    // entry.
    if (key == "num_in_target_slots"_sym)
        return data.Has("targets"_sym) ? counted(SafeRead::GetSymbol(data, "targets"_sym)) : Found();
    if (key == "dead_hero_in_target_slots"_sym) {
        // Targets may overlap, so AddNew is needed to take a dead hero's slot once.
        Found dead;
        if (data.Has("targets"_sym))
            for (const Symbol name : SafeRead::ListSymbol(data, "targets"_sym))
                AddNew(dead, Those(target(name), [](const FormationSlot* slot) {
                    return HasNonEscort(slot) && !slot->GetHero()->Alive();
                }));
        return dead;
    }
    if (key == "formation_not_full"_sym)
        return Those(slots, [](const FormationSlot* slot) { return slot->Open(); });
    if (key == "formation_full"_sym)
        return slots;
    if (key == "in_front_col"_sym)
        return onlyBase(base->Column() == 0);
    // Column 0 is the front. With a HighestColumn of 3, columns 1 and 2 are in the middle.
    if (key == "in_mid_cols"_sym)
        return onlyBase(base->Column() > 0 && base->Column() < definition->HighestColumn);
    if (key == "on_edge"_sym) {
        // In a column between the lowest and the highest, only the two slots that ColumnYEdges
        // names are on the edge. A column may have no entry, hence the test for null.
        const auto* edges = definition->ColumnYEdges.Find(base->Column());
        return onlyBase(base->Column() == definition->LowestColumn || base->Column() == definition->HighestColumn
            || (edges && (edges->first == base->SlotID() || edges->second == base->SlotID())));
    }
    if (key == "hero_in_formation"_sym || key == "hero_not_in_formation"_sym || key == "ostvar_behind"_sym
        || key == "ostvar_same_col"_sym || key == "ostvar_ahead"_sym)
        return withHero();
    if (key == "in_target"_sym || key == "not_in_target"_sym) {
        const Symbol name = SafeRead::GetSymbol(data, "target"_sym);
        // None rather than an empty list, because not_in_target would take an empty list for
        // success. The target is resolved without a base slot, so names that need one can't be
        // used here.
        if (name.IsEmpty() || FormationDef::NeedsBaseSlot(name))
            return {};
        return ProcessTargetsFromKey(source, name, nullptr, data["target_params"_sym], true, true);
    }
    if (key == "compare_targets"_sym) {
        // The union is for callers who want the slots themselves. It can't be used to compare, as
        // it no longer shows which target a slot came from.
        Found both;
        if (data.Has("target1"_sym) && data.Has("target2"_sym)) {
            AddNew(both, SlotsOfTarget(source, data["target1"_sym], base));
            AddNew(both, SlotsOfTarget(source, data["target2"_sym], base));
        }
        return both;
    }
    // An unknown key ends here too, and its requirement fails.
    return {};
}

// The heroes that a requirement names, by the first list that it has.
std::optional<std::vector<std::int32_t>> Formation::ListedHeroes(const Json& data)
{
    // The order decides if there are several: a requirement with both any and ids is read by any.
    for (const Symbol list : {"any"_sym, "ids"_sym, "all"_sym})
        if (data.Has(list))
            return SafeRead::ListInt(data, list);
    return {};
}

std::vector<FormationSlot*> Formation::SlotsOfTarget(Effect* source, const Json& target, FormationSlot* base) const
{
    const auto parameters = New<EffectTargetParams>(target);
    return ProcessTargetsFromKey(source, parameters->TargetName(), base, parameters->Data(), true, true);
}

bool Formation::CheckFormationRequirement(Effect* source, EffectRequirement& requirement, FormationSlot* base) const
{
    const Symbol key = requirement.Requirement();
    const Json& data = requirement.Data();
    const auto compares = [&](Quad left, Quad right) {
        return engine::Utils::MakeComparison(left, SafeRead::GetString(data, "comparison"_sym), right);
    };
    // Each target is counted by itself, so a slot in both counts on both sides. With 3 heroes in
    // target1 and 2 in target2, a greater-than comparison holds. Open slots and escorts don't
    // count.
    if (key == "compare_targets"_sym) {
        if (!data.Has("comparison"_sym) || !data.Has("target1"_sym) || !data.Has("target2"_sym))
            return false;
        const auto count
            = [&](Symbol which) { return Those(SlotsOfTarget(source, data[which], base), HasNonEscort).size(); };
        return compares(count("target1"_sym), count("target2"_sym));
    }
    if (key == "sleeping"_sym)
        return base && base->HasHero() && base->GetHero()->IsBlocked(&controller.GameInstance());
    if (key == "formation_not_moving"_sym)
        return controller.GetArea().GetParalaxBackground().Paused();
    if (key == "formation_not_under_attack"_sym)
        return !AttackingMonstersReached();
    if (key == "upgrade_stacks"_sym)
        return CheckUpgradeStacks(data);
    if (key == "slot_dead"_sym) {
        // An id outside the formation gives false before it is used as an index. So does an open
        // slot, since nobody there is dead.
        const std::int32_t id = SafeRead::Int(data, "slot_id"_sym);
        return data.Has("slot_id"_sym) && id >= 0 && id < static_cast<std::int32_t>(slots.size())
            && slots[static_cast<std::size_t>(id)]->HasHero()
            && !slots[static_cast<std::size_t>(id)]->GetHero()->Alive();
    }
    if (key == "slots_alive"_sym && data.Has("slot_ids"_sym)) {
        // Ids without a slot are dropped, and an open slot counts as not alive, so it breaks the
        // demand for all. If no slot is left, the demand for all holds and the one for any fails,
        // as the standard algorithms do on an empty range.
        const std::vector<std::int32_t> ids = SafeRead::ListInt(data, "slot_ids"_sym);
        const Found listed = Those(
            slots, [&](const FormationSlot* slot) { return std::ranges::find(ids, slot->SlotID()) != ids.end(); });
        const auto alive = [](const FormationSlot* slot) { return slot->HasHero() && slot->GetHero()->Alive(); };
        return SafeRead::Bool(data, "any"_sym) ? std::ranges::any_of(listed, alive)
                                               : std::ranges::all_of(listed, alive);
    }
    if (key == "yembra_weretiger"_sym)
        return IsYembraTiger();
    if (key == "tagged_monster"_sym) {
        const std::string tags = SafeRead::GetString(data, "tag"_sym);
        return std::ranges::any_of(controller.GetArea().ActiveMonsters(),
            [&](const Ref<Monster>& monster) { return monster->Def().ParseTagExpression(tags); });
    }

    // No selection fails here even for keys such as no_adjacent, which an empty list would
    // satisfy.
    const std::optional<Found> found = RequirementSlots(source, requirement, base);
    return found && SelectionSuits(requirement, *found, base);
}

bool Formation::SelectionSuits(
    const EffectRequirement& requirement, const Found& found, const FormationSlot* base) const
{
    const Symbol key = requirement.Requirement();
    const Json& data = requirement.Data();
    const auto isOneOf = [&](std::initializer_list<Symbol> keys) { return std::ranges::find(keys, key) != keys.end(); };
    // For these keys SelectSlots has already applied the conditions, so one slot left is enough.
    if (isOneOf({"ostvar_adjacent"_sym, "escort_adjacent"_sym, "has_adjacent"_sym,
            "any_ostvars_in_col_under_attack"_sym, "other_ostvars_in_col_under_attack"_sym,
            "dead_hero_in_target_slots"_sym, "formation_not_full"_sym, "hero_in_formation"_sym}))
        return !found.empty();
    // all_of holds for an empty list, and no_front needs that: a slot with no column ahead has
    // nobody in front.
    if (isOneOf({"no_adjacent"_sym, "no_adjacent_ahead"_sym, "no_adjacent_behind"_sym, "no_front"_sym}))
        return std::ranges::all_of(found, &FormationSlot::Open);
    if (key == "no_adjacent_humans"_sym)
        return std::ranges::none_of(found, [](const FormationSlot* slot) {
            return HasNonEscort(slot) && slot->GetHero()->Def().Tags.Contains("human"_sym);
        });
    if (key == "formation_full"_sym)
        return std::ranges::all_of(found, &FormationSlot::HasHero);
    // SelectSlots gives the base slot alone if its position fits, and an empty list if not.
    if (isOneOf({"in_front_col"_sym, "in_mid_cols"_sym, "on_edge"_sym}))
        return found.size() == 1;
    if (key == "in_target"_sym)
        return std::ranges::find(found, base) != found.end();
    if (key == "not_in_target"_sym)
        return std::ranges::find(found, base) == found.end();
    // The selection is empty without an id as well, so the id is asked for, or a requirement that
    // names nobody would pass.
    if (key == "hero_not_in_formation"_sym)
        return data.Has("target_hero_id"_sym) && found.empty();
    if (isOneOf({"ostvar_behind"_sym, "ostvar_ahead"_sym, "ostvar_same_col"_sym})) {
        // Columns count up towards the back. For a base in column 1, behind means exactly column 2
        // and ahead exactly column 0, so a hero in column 3 isn't behind. The base slot is read
        // unchecked here, so these keys must not get this far without one.
        const std::int32_t column = base->Column()
            + (key == "ostvar_behind"_sym       ? 1
                    : key == "ostvar_ahead"_sym ? -1
                                                : 0);
        // all_of alone would pass for a hero who isn't in the formation, as the list is then
        // empty.
        return !found.empty()
            && std::ranges::all_of(found, [&](const FormationSlot* slot) { return slot->Column() == column; });
    }
    if (key == "ostvars_under_attack"_sym) {
        // Under ids or all, the whole list has to be under attack: 3 named and 2 found fails. With
        // neither of them, one slot found is enough.
        for (const Symbol list : {"ids"_sym, "all"_sym})
            if (data.Has(list))
                return found.size() == SafeRead::ListInt(data, list).size();
        return !found.empty();
    }
    // These keys compare the number of slots left with the data. A key that no branch knows fails.
    return isOneOf({"num_in_column"_sym, "num_adjacent"_sym, "num_in_target_slots"_sym, "num_in_formation"_sym})
        && CountSuits(data, found.size());
}

bool Formation::CheckUpgradeStacks(const Json& data) const
{
    if (!data.Has("upgrade_id"_sym) || !data.Has("comparison"_sym) || !data.Has("value"_sym))
        return false;
    // effect_index is optional, so it is read as a value that may be missing. Without stacks the
    // requirement fails whatever the comparison, even one that 0 would satisfy.
    const EffectStacks* stacks = controller.GameInstance().HeroHandler().GetActiveUpgradeEffectStacks(
        SafeRead::Int(data, "upgrade_id"_sym), SafeRead::NullableInt(data, "effect_index"_sym));
    return stacks
        && engine::Utils::MakeComparison(
            stacks->StackCount(), SafeRead::GetString(data, "comparison"_sym), SafeRead::Quad(data, "value"_sym));
}

bool Formation::IsYembraTiger() const
{
    constexpr std::int32_t upgrade = 1232;
    Effect* effect = controller.GameInstance().HeroHandler().GetFirstActiveUpgradeEffect(upgrade);
    EffectKeyHandler* handler = effect ? effect->GetEffectKeyByKey("yembra_weretiger"_sym) : nullptr;
    if (!handler)
        return false;
    // The first key with a weretiger handler decides, and later ones aren't asked. Without the
    // upgrade's effect or such a handler the answer is no.
    for (const Ref<EffectKey>& key : handler->AllEffectKeys())
        if (const auto* tiger = key->GetActiveEffectKeyHandler<YembraWeretigerHandler>())
            return tiger->InTigerForm();
    return false;
}

}
