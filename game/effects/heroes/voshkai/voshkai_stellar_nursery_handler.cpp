/*
 * Heals on a looping timer. Each round gathers the living heroes below full health, sorts them by
 * their share of health and heals as many from the front as the target count keys allow.
 */
#include "game/effects/heroes/voshkai/voshkai_stellar_nursery_handler.h"

#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void VoshkaiStellarNurseryHandler::AddEffect()
{
    StartTimer(healing, 5, Bind<&VoshkaiStellarNurseryHandler::Heal>(this), engine::Repeat::Loop);
}

std::int32_t VoshkaiStellarNurseryHandler::GetNumberOfHealTargets(Hero* of)
{
    const auto* const nursery = GetHandler<VoshkaiStellarNurseryHandler>(of);
    return nursery ? nursery->CountTargets() : 0;
}

std::int32_t VoshkaiStellarNurseryHandler::CountTargets() const
{
    std::int32_t count = 0;
    // The base amounts of all matching keys are summed, each cut to a whole number first: 1.5 and
    // 1.5 make 2.
    if (hero)
        for (const EffectKey* const key : hero->EffectKeys().GetEffectsByKey("voshkai_stellar_nursery_target_count"_sym,
                 ParentMode::IncludeParents, &controller->ControllerQueryParams()))
            count += static_cast<std::int32_t>(key->GetBaseAmount());
    return count;
}

void VoshkaiStellarNurseryHandler::Heal()
{
    std::vector<FormationSlot*> damaged;
    for (FormationSlot* const slot : formation->Slots())
        if (const Hero* const in = slot->GetHero();
            in && in->Alive() && !in->IsEscort() && in->Health() < in->MaxHealth())
            damaged.push_back(slot);
    // Lowest share first; the stable sort leaves equally hurt heroes in slot order.
    std::ranges::stable_sort(damaged, {}, [](const FormationSlot* slot) { return slot->GetHero()->HealthPercent(); });
    // The inner limit matters: a count of −1 would become a huge size and heal everybody. The
    // outer one keeps resize from adding null slots when fewer heroes are hurt than the count
    // allows.
    damaged.resize(std::min(damaged.size(), static_cast<std::size_t>(std::max(0, CountTargets()))));
    for (FormationSlot* const slot : damaged)
        slot->HealHero(static_cast<double>(effectKey->GetDefaultComputedAmount()), effect);
}

}
