/*
 * Picks heroes for rules in two ways: one at random from the slots that a target description
 * yields, or a list of those a rule may take from a formation.
 */
#include "game/rules/active/choose_heroes.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/keys/effect_target_params.h"

namespace game
{

Hero* ChooseTargetedHero(const Json& targets, OstvarsGameController& controller)
{
    const auto description = New<EffectTargetParams>(targets);
    std::vector<Hero*> heroes;
    // Targets that are not slots, and slots without a hero, drop out here.
    for (IEffectOwner* const target : description->GetTargets(nullptr, &controller))
        if (FormationSlot* const slot = OstvarsObjects::GetThisAs<FormationSlot>(target); slot && slot->HasHero())
            heroes.push_back(slot->GetHero());
    // The random pick is dereferenced, so an empty list has to be caught first.
    return heroes.empty() ? nullptr : *engine::Utils::GetRandom(heroes);
}

TakeableHeroes::TakeableHeroes(const Json& details)
    : IgnoredHeroes(SafeRead::ListInt(details, "ignore_heroes"_sym)),
      IgnoredSlots(SafeRead::ListInt(details, "ignore_slots"_sym))
{
}

std::vector<Hero*> TakeableHeroes::In(const Formation& formation, const std::vector<std::int32_t>& lost) const
{
    // A list of its own, so erasing from it leaves the formation as it is.
    std::vector<Hero*> heroes = formation.GetNonEscortHeroes();
    std::erase_if(heroes, [&](const Hero* hero) {
        const auto isIn = [](std::int32_t id, const auto& ids) { return std::ranges::find(ids, id) != ids.end(); };
        // Heroes are matched by the ID of their definition, but ignored slots by place: with slot
        // 0 ignored, whoever stands there is left out.
        return isIn(hero->Def().ID, lost) || isIn(hero->Def().ID, IgnoredHeroes) || isIn(hero->SlotID(), IgnoredSlots);
    });
    return heroes;
}

}
