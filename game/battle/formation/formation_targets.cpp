/*
 * Picks the slots that an attack hits. Columns count from 0 at the front, and a column matters for
 * targeting only if a targetable hero stands in it. GetAttackTarget settles on one slot, mostly by
 * finding a column and drawing among its heroes by priority; GetAttackTargets collects whole areas
 * and falls back on the former for the other modes. The filters except and possible do not apply
 * to modes that take whole columns, rows or the entire formation.
 */
#include "base/number.h"
#include "engine/core/util/utils_random.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"

namespace game
{

namespace
{

using Possible = std::optional<Slots>;

bool Holds(Slots slots, const FormationSlot* slot)
{
    return std::ranges::find(slots, slot) != slots.end();
}

// Without a value, possible sets no limit; an empty list in it allows no slot at all.
bool MayBeChosen(const FormationSlot* slot, Slots except, const Possible& possible)
{
    return slot->ContainsTargetableHero() && !Holds(except, slot) && (!possible || Holds(*possible, slot));
}

// Reads only the first parameter. "2" gives 2, while a missing or unreadable one gives the
// fallback.
std::int32_t Parameter(const AttackDef& attack, std::int32_t fallback)
{
    return attack.TargetParams.empty()
        ? fallback
        : base::ToInt32(static_cast<double>(base::ParseInteger(attack.TargetParams.front()).value_or(fallback)));
}

}

std::optional<std::int32_t> Formation::GetFrontmostTargetableColumn() const
{
    for (std::int32_t column = 0; column < ColumnCount(); ++column)
        if (std::ranges::any_of(GetSlotsForColumn(column), &FormationSlot::ContainsTargetableHero))
            return column;
    return {};
}

// Unlike the front search this one heeds the filters: if the only hero of column 3 is in except,
// the search goes on to column 2.
std::optional<std::int32_t> Formation::GetBackmostTargetableColumn(game::Slots except, const Possible& possible) const
{
    for (std::int32_t column = ColumnCount() - 1; column >= 0; --column)
        if (std::ranges::any_of(GetSlotsForColumn(column),
                [&](const FormationSlot* slot) { return MayBeChosen(slot, except, possible); }))
            return column;
    return {};
}

FormationSlot* Formation::GetLowestHealthHeroSlot() const
{
    FormationSlot* lowest = nullptr;
    // The strict comparison keeps the earlier slot when two heroes have equal health.
    for (FormationSlot* slot : slots)
        if (slot->ContainsTargetableHero() && (!lowest || slot->GetHero()->Health() < lowest->GetHero()->Health()))
            lowest = slot;
    return lowest;
}

// Draws one of the slots with the highest priority.
FormationSlot* Formation::GetPrioritySlot(game::Slots among, game::Slots except, const Possible& possible) const
{
    FormationSlot* chosen = nullptr;
    std::int32_t highest = 0, count = 0;
    for (FormationSlot* slot : among) {
        if (!MayBeChosen(slot, except, possible))
            continue;
        const std::int32_t priority = slot->GetHero()->GetTargetPriority();
        // A higher priority starts the count anew; an equal one replaces the choice with a chance
        // of one in count, which is fair without a list. For three equals and draws of 0.4, the
        // second gives floor(0.8) = 0 and takes over, the third gives floor(1.2) = 1 and does not.
        if (!chosen || priority > highest) {
            chosen = slot;
            highest = priority;
            count = 1;
        } else if (priority == highest && std::floor(engine::Utils::RandomDouble() * ++count) == 0) {
            chosen = slot;
        }
    }
    return chosen;
}

FormationSlot* Formation::GetAttackTarget(
    AttackTarget mode, game::Slots except, std::optional<game::Slots> possible) const
{
    std::optional<std::int32_t> column;
    switch (mode) {
    case AttackTarget::RANDOM:
        return GetPrioritySlot(slots, except, possible);
    case AttackTarget::LEAST_HEALTH: {
        FormationSlot* const lowest = GetLowestHealthHeroSlot();
        // A list of one goes through the draw just for its filters, so the result is null if that
        // hero is excluded.
        return lowest ? GetPrioritySlot({&lowest, 1}, except, possible) : nullptr;
    }
    case AttackTarget::LOWEST_SLOT_ID:
        column = GetFrontmostTargetableColumn();
        return column ? GetSlotsForColumn(*column).front() : nullptr;
    case AttackTarget::BACK:
        column = GetBackmostTargetableColumn(except, possible);
        break;
    default:
        // The column is found without the filters, so null comes back when they rule out all its
        // heroes.
        column = GetFrontmostTargetableColumn();
    }
    return column ? GetPrioritySlot(GetSlotsForColumn(*column), except, possible) : nullptr;
}

// Both ends are included, and a range that reaches past the formation simply matches fewer slots.
base::SlabVector<FormationSlot*> Formation::GetColumns(
    std::int32_t from, std::int32_t to, const AttackDef& attack) const
{
    base::SlabVector<FormationSlot*> found;
    found.reserve(slots.size()); // monsters on their way ask in each pass
    for (FormationSlot* slot : slots)
        if (slot->Column() >= from && slot->Column() <= to)
            found.push_back(slot);
    if (attack.AnimationInfo() && attack.AnimationInfo()->AllData.Has("single_target"_sym)) {
        // One slot is drawn from those that are not Open; if none is left, the result stays empty.
        std::erase_if(found, &FormationSlot::Open);
        if (!found.empty())
            found = {engine::Utils::GetRandomElement(found)};
    }
    return found;
}

base::SlabVector<FormationSlot*> Formation::GetAttackTargets(
    AttackDef& attack, AttackTarget mode, game::Slots except, std::optional<game::Slots> possible) const
{
    base::SlabVector<FormationSlot*> found;
    // Results keep the order of the formation's slots, and each slot appears at most once.
    const auto take = [&](const auto& wanted) {
        std::ranges::copy_if(slots, std::back_inserter(found), wanted);
        return found;
    };
    switch (mode) {
    case AttackTarget::FRONT_COL:
    case AttackTarget::FRONT_2_COL:
        // With the front at column 1 and a parameter of 2, FRONT_COL covers columns 1 to 2.
        // FRONT_2_COL ignores the parameter and takes two columns.
        if (const std::optional<std::int32_t> front = GetFrontmostTargetableColumn())
            return GetColumns(
                *front, *front + (mode == AttackTarget::FRONT_2_COL ? 2 : Parameter(attack, 1)) - 1, attack);
        return {};
    case AttackTarget::BACK_COL:
        if (const std::optional<std::int32_t> back = GetBackmostTargetableColumn({}, {}))
            return GetColumns(*back - Parameter(attack, 1) + 1, *back, attack);
        return {};
    case AttackTarget::ALL:
        return {slots.begin(), slots.end()};
    case AttackTarget::FORMATION_SLOTS:
        return take([&](const FormationSlot* slot) {
            // The parameters are slot ids as text; one that does not parse matches no slot.
            const bool listed = std::ranges::any_of(attack.TargetParams,
                [&](const std::string& id) { return base::ParseInteger(id) == std::int64_t(slot->SlotID()); });
            return listed && !Holds(except, slot) && (!possible || Holds(*possible, slot));
        });
    case AttackTarget::RANDOM_ROW: {
        // The hero only decides the row; its empty slots are hit as well.
        const FormationSlot* one = GetRandomSlotWithHero(true);
        return one ? take([&](const FormationSlot* slot) { return slot->SlotDef()->Row == one->SlotDef()->Row; })
                   : found;
    }
    case AttackTarget::ROW_RADIUS: {
        const std::optional<std::int32_t> front = GetFrontmostTargetableColumn();
        if (!front)
            return {};
        // Measured from the first slot of the front column, across all columns. With y at 100 and
        // a radius of 40, slots from 60 to 140 are hit; the default of 0 leaves those at the same
        // height.
        const float y = GetSlotsForColumn(*front).front()->SlotDef()->Location.y;
        const auto radius = static_cast<float>(Parameter(attack, 0));
        return take([&](const FormationSlot* slot) { return std::abs(slot->SlotDef()->Location.y - y) <= radius; });
    }
    default:
        // A null target becomes an empty list, so callers get no null entry from here.
        if (FormationSlot* one = GetAttackTarget(mode, except, possible))
            return {one};
        return {};
    }
}

}
