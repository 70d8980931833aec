/*
 * Counts frame time into ticks while the game's timers run and the hero is in play. Each tick
 * gives the weakest hero a fresh number of ticks, heals all who have some left and then takes one
 * from each.
 */
#include "game/effects/heroes/vostrag/vostrag_aura_of_vitality_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void VostragAuraOfVitalityHandler::AddEffect()
{
    listen(engine::EnterFrameManager::Instance(), Bind<&VostragAuraOfVitalityHandler::Update>(this));
}

void VostragAuraOfVitalityHandler::Update(float elapsed)
{
    const auto interval = static_cast<float>(SafeRead::Int(Data(), "tick_rate"_sym));
    // An interval of 0 would keep the loop below from ending.
    if (interval <= 0 || !controller->ShouldGameTimersRun() || !hero || hero->Benched())
        return;
    // A long frame can hold several ticks: 4 seconds passed plus 7 at an interval of 5 heal twice
    // and leave 1.
    for (passed += elapsed; passed >= interval; passed -= interval)
        Heal();
}

Hero* VostragAuraOfVitalityHandler::FindWeakest() const
{
    Hero* weakest = nullptr;
    // The limit of 1 leaves out unhurt heroes; of equals the first stays.
    for (Hero* const one : formation->GetHeroes())
        if (one->Alive() && one->HealthPercent() < (weakest ? weakest->HealthPercent() : 1))
            weakest = one;
    return weakest;
}

void VostragAuraOfVitalityHandler::Heal()
{
    // Sets the count and doesn't add to it, so a hero chosen again starts over. A duration of 3
    // means this tick and the next two.
    if (Hero* const weakest = FindWeakest())
        ticksLeft[weakest] = SafeRead::Int(Data(), "duration"_sym);
    if (ticksLeft.IsEmpty())
        return;
    const auto amount = static_cast<double>(effectKey->GetDefaultComputedAmount());
    for (FormationSlot* const slot : formation->Slots())
        if (slot->GetHero() && ticksLeft.Contains(slot->GetHero()))
            slot->HealHero(amount, effect);
    for (auto& [healed, left] : ticksLeft)
        if (--left < 1)
            ticksLeft.Remove(healed);
}

}
