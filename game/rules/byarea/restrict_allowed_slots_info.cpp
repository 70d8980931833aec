/*
 * Finds the slots where a hero may stand under one of two rules: with no other hero on an adjacent
 * slot, or on a slot adjacent to one of certain heroes. The first rule wins when its switch is
 * set, and the hero ids don't matter then.
 */
#include "game/rules/byarea/restrict_allowed_slots_info.h"

#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

RestrictAllowedSlotsInfo::RestrictAllowedSlotsInfo(const Json& details)
    : nextToHeroIDs(SafeRead::ListInt(details, "adjacent_hero_ids"_sym)),
      nextToNoHero(SafeRead::Bool(details, "next_to_no_hero"_sym))
{
}

std::vector<FormationSlot*> RestrictAllowedSlotsInfo::GetAllowedSlots(
    OstvarsGameController& controller, const Hero& hero) const
{
    const std::vector<FormationSlot*>& slots = controller.GetFormation().Slots();
    std::vector<FormationSlot*> allowed;
    if (nextToNoHero) {
        // The hero itself doesn't count, or the slots beside its present place would be barred to
        // it.
        const auto holdsAnother = [&](std::int32_t id) {
            const Hero* const other = controller.GetFormation().GetHeroBySlotID(id);
            return other && other != &hero;
        };
        std::ranges::copy_if(slots, std::back_inserter(allowed),
            [&](const FormationSlot* slot) { return std::ranges::none_of(slot->SlotDef()->Adjacent, holdsAnother); });
        return allowed;
    }
    // The named heroes aren't restricted themselves and get every slot.
    if (engine::Utils::Contains(nextToHeroIDs, hero.Def().ID))
        return slots;
    // A slot beside two of the named heroes comes twice. If none of them is found, the result is
    // empty.
    for (const std::int32_t id : nextToHeroIDs)
        if (const Hero* const neighbour = controller.GetUserData().HeroHandler().GetHeroByID(id))
            allowed.insert(allowed.end(), neighbour->AdjSlots().begin(), neighbour->AdjSlots().end());
    return allowed;
}

}
