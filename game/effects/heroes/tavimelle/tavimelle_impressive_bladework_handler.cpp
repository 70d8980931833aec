/*
 * Lets an extra attack on a boss follow when one of the hero's base attacks ends while a boss is
 * there. AttackEnded swaps her base attack through the key at index 1 and activates it,
 * AttackStarted aims it at a boss, and its end swaps back. isChanged records the swap and keeps
 * the extra attack from bringing another one. A timer undoes a swap whose attack has not ended in
 * time.
 */
#include "game/effects/heroes/tavimelle/tavimelle_impressive_bladework_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t bladeworkID = 610;
constexpr float stuckAfter = 5; // seconds

}

void TavimelleImpressiveBladeworkHandler::AddEffect()
{
    using H = TavimelleImpressiveBladeworkHandler;
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));
    listen(campaignEvents->HeroAttackStarted, Bind<&H::AttackStarted>(this));
    listen(campaignEvents->PreAttemptingMonsterHit, Bind<&H::BeforeHit>(this));
}

void TavimelleImpressiveBladeworkHandler::RemoveEffect()
{
    RestoreAttack();
}

EffectKeyHandler* TavimelleImpressiveBladeworkHandler::AttackChange() const
{
    return KeyAt("change_attack_index"_sym, 1);
}

Monster* TavimelleImpressiveBladeworkHandler::FindBoss() const
{
    return controller->GetArea().GetRandomActiveMonster(
        Bind(this, [](Monster& one) { return one.Def().Boss && !one.Transitioning() && one.IsAlive(); }));
}

void TavimelleImpressiveBladeworkHandler::ChangeAttack()
{
    EffectKeyHandler* const change = AttackChange();
    // Without the key the test stops before the exchange and isChanged stays false. AttackEnded
    // relies on that to tell whether the swap took place.
    if (!change || std::exchange(isChanged, true))
        return;
    change->ApplyEffect();
    hero->UpdateBaseAttack();
    StartTimer(stuckTimer, stuckAfter, Bind<&TavimelleImpressiveBladeworkHandler::RestoreAttack>(this));
}

void TavimelleImpressiveBladeworkHandler::RestoreAttack()
{
    stuckTimer.Stop();
    // The timer, the end of the attack and RemoveEffect all lead here. The flag lets only the
    // first of them unapply the key, so that it is undone once for each time it was applied.
    if (!std::exchange(isChanged, false))
        return;
    AttackChange()->UnapplyEffect(UnapplyReason::MayReturn);
    hero->UpdateBaseAttack();
}

void TavimelleImpressiveBladeworkHandler::AttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker != hero)
        return;
    if (isChanged)
        return RestoreAttack();
    if (!attack.IsBaseAttack() || !FindBoss())
        return;
    ChangeAttack();
    if (isChanged && hero->BaseAttack())
        hero->BaseAttack()->Activate(0);
}

void TavimelleImpressiveBladeworkHandler::AttackStarted(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker != hero || !isChanged || !attack.IsBaseAttack())
        return;
    // The boss is picked at random again, so with several of them it may be another one than
    // AttackEnded found. If the last one has gone since, the attack is called off.
    if (Monster* const boss = FindBoss()) {
        attack.TargetSource()->Reset();
        attack.TargetSource()->AddManualBaseTarget(*boss, 1);
        return;
    }
    hero->BaseAttack()->Deactivate();
    RestoreAttack();
}

void TavimelleImpressiveBladeworkHandler::BeforeHit(
    ActiveCampaignData&, Hero& attacker, Monster&, HeroAttackInstance& attack, Quad& damage)
{
    // Overwrites the damage and does not add to it: with an ultimate DPS of 1000 and an amount of
    // 3 it becomes 3000.
    if (&attacker == hero && attack.GetAttackDef() && attack.GetAttackDef()->ID == bladeworkID)
        damage = hero->ShouldApplyDPS() ? activeCampaign->UltimateDamageDPS() * effectKey->GetDefaultComputedAmount()
                                        : Quad::Zero;
}

}
