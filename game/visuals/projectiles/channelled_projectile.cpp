/*
 * Holds a projectile on its target for beamTime and deals its damage in damageLoops steps. Go
 * prepares the damage, and a projectile that doesn't travel arrives at once; otherwise the flight
 * leads to MoveComplete. From there Hold runs with the frames until both the time and the steps
 * are used up. The steps share one crit and the split that PrepareDamage makes between the damage
 * that kills and the excess.
 */
#include "game/visuals/projectiles/channelled_projectile.h"

#include "engine/core/enter_frame_manager.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/effects/pop_text.h"

namespace game
{

void ChannelledProjectile::Go(
    OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    Projectile::Go(party, aim, parent, std::move(done));
    // Reads the target, so it follows the base call; MoveComplete needs its results.
    PrepareDamage();
    if (!travels) {
        HideGraphic(); // the one of the hero's skin
        MoveComplete();
    }
}

void ChannelledProjectile::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    if (travels)
        Projectile::GoToTarget(curve);
    else
        Aim();
}

void ChannelledProjectile::PrepareDamage()
{
    held = 0;
    dealt = 0;
    realAmount = 0;
    shareToKill = 1;
    crit.reset();
    // The values above then stand: equal steps, no shared crit and a real amount of 0.
    if (!killsAtTheEnd)
        return;
    realAmount = target->QueuedDamage();
    const auto* const struck = dynamic_cast<MonsterTarget*>(target.Get());
    if (Monster* const monster = struck ? struck->GetMonster() : nullptr) {
        realAmount = realAmount * monster->GetTakeDamageMod();
        const AttackDef* const attack = OstvarsObjects::GetThisAs<AttackDef>(Source());
        if (Hero* const hero = OstvarsObjects::GetThisAs<Hero>(Source()))
            crit = hero->CreateCritInstance(monster, attack ? std::optional(attack->ID) : std::nullopt);
    }
    // Health 300 against an amount of 1000 gives 0.3; health 1500 gives 1, as the attack can't
    // kill.
    shareToKill = realAmount > 0 ? static_cast<float>(Quad::Clamp01(target->Health() / realAmount)) : 0;
}

void ChannelledProjectile::MoveComplete()
{
    Arrived();
    if (HeroAttackInstance* const attack = Shot().Attack)
        controller->ActiveCampaign().ManuallySetBUD(
            *attack, realAmount, crit && crit->CritHitCount > 0 ? &*crit : nullptr);
    engine::EnterFrameManager::Instance().Add(this, Bind<&ChannelledProjectile::Hold>(this));
}

void ChannelledProjectile::Hold(float elapsed)
{
    held += elapsed;
    UpdateMove(1);
    const float step = beamTime / static_cast<float>(damageLoops);
    // A long frame catches up: with 20 steps in 1 second, a first frame of 0.12 deals two.
    while (dealt < damageLoops && target->IsAlive() && held >= step * static_cast<float>(dealt + 1))
        DealStep();
    // CountRest also marks all steps as dealt, without which the end below would not be reached.
    if (dealt < damageLoops && !target->IsAlive())
        CountRest();
    if (held < beamTime || dealt < damageLoops)
        return;
    engine::EnterFrameManager::Instance().Remove(this);
    Finished();
}

void ChannelledProjectile::DealStep()
{
    const bool isLast = ++dealt == damageLoops;
    // With 0.3 and 20 steps each deals 0.015, and the last adds the excess of 0.7. The first 19
    // make 0.285, so the target lives until the last.
    const float share = shareToKill / static_cast<float>(damageLoops) + (isLast ? 1 - shareToKill : 0);
    DealDamage(*target, share, isLast, ProjectileDamageType::Real, crit ? &*crit : nullptr);
}

void ChannelledProjectile::CountRest()
{
    const std::int32_t left = damageLoops - std::exchange(dealt, damageLoops);
    const auto* const struck = dynamic_cast<MonsterTarget*>(target.Get());
    if (!struck || shareToKill >= 1)
        return;
    // The excess and the steps not dealt: with 0.3 and 5 of 20 left, 0.7 + 0.075 = 0.775.
    const float rest = 1 - shareToKill + shareToKill * static_cast<float>(left) / static_cast<float>(damageLoops);
    if (Monster* const monster = struck->GetMonster())
        monster->PopMonsterText({.GroupingCategory = PopTextCategory::NormalDamage, .Amount = realAmount * rest});
    DealDamage(*target, rest, false, ProjectileDamageType::InstrumentedOnly, crit ? &*crit : nullptr);
}

}
