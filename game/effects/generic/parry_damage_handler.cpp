/*
 * Runs a time window that attacks on a slot lengthen and frame updates use up. AttackersChanged
 * adds the seconds, Update takes them away, and with a limit a window that was open too long
 * closes and starts a cooldown, during which new attackers add nothing. Init must set the slot
 * before the effect is applied, because AddEffect uses it at once.
 */
#include "game/effects/generic/parry_damage_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"

namespace game
{

void ParryDamageHandler::Init(FormationSlot& target, float seconds, std::optional<MaxTimeInfo> most)
{
    slot = &target;
    secondsPerAttacker = seconds;
    limit = most;
    Forget();
}

void ParryDamageHandler::Forget()
{
    timeLeft.reset();
    openFor = cooldown = 0;
}

void ParryDamageHandler::AddEffect()
{
    Forget();
    hero = slot->GetHero();
    listen(engine::EnterFrameManager::Instance(), Bind<&ParryDamageHandler::Update>(this));
    listen(slot->OnSlotHeroChange, Bind<&ParryDamageHandler::HeroChanged>(this));
    listen(slot->OnAttackingMonstersChanged, Bind<&ParryDamageHandler::AttackersChanged>(this));
    slot->AddParry(*this);
}

void ParryDamageHandler::RemoveEffect()
{
    slot->RemoveParry(*this);
    Forget();
}

void ParryDamageHandler::HeroChanged()
{
    if (hero == slot->GetHero())
        return;
    hero = slot->GetHero();
    Forget();
}

void ParryDamageHandler::AttackersChanged(FormationSlot&, AttackingMonsterChangeType change)
{
    if (change != AttackingMonsterChangeType::MonsterStartedAttacking || cooldown > 0)
        return;
    if (!timeLeft)
        openFor = 0;
    // Time adds up: at 2 seconds per attacker, a second one after 0.5 seconds leaves 1.5 + 2 =
    // 3.5.
    timeLeft = timeLeft.value_or(0) + secondsPerAttacker;
}

void ParryDamageHandler::Update(float elapsed)
{
    cooldown = std::max(0.f, cooldown - elapsed);
    if (!timeLeft)
        return;
    *timeLeft -= elapsed;
    openFor += elapsed;
    // Tested before the limit, so a window that runs out by itself starts no cooldown.
    if (*timeLeft <= 0)
        timeLeft.reset();
    else if (limit && openFor >= limit->MaxTime) {
        timeLeft.reset();
        cooldown = limit->Cooldown;
    }
}

}
