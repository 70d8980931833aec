/*
 * Runs a change of form that lasts for a set time, along with what his attacks do besides.
 * Transform() takes the form, switches on the effect's other keys and starts the timer; at its end
 * TurnBack() plays an animation, after which BecomeHimself() undoes both. If he is attacking when
 * the time is up, the return waits for the event that ends the attack. Independently of the form,
 * kills are counted for a statistic and a hit may send a projectile to a second monster.
 */
#include "game/effects/heroes/gaskol/gaskol_shadow_mastiff_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

void GaskolShadowMastiffHandler::AddEffect()
{
    using H = GaskolShadowMastiffHandler;
    listen(campaignEvents->HeroAttackStarted, Bind<&H::AttackStarted>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->PreAttemptingMonsterHit, Bind<&H::BeforeHit>(this));
}

void GaskolShadowMastiffHandler::RemoveEffect()
{
    // The effect leaves without waiting for the animation: that is cancelled first, and he becomes
    // himself at once if he is still transformed.
    wayBack.Cancel();
    if (isMastiff)
        BecomeHimself();
}

// --- His form

void GaskolShadowMastiffHandler::Transform()
{
    // The order of the tests matters: the flag is set only when the handler is active and has a
    // hero. A call while he is already transformed returns here and does not lengthen his time.
    if (!Active() || !hero || std::exchange(isMastiff, true))
        return;
    TakeForm("shadow_mastiff_graphic_id"_sym, -1);
    SetBuffs(true);
    StartTimer(time, static_cast<float>(SafeRead::Int(Data(), "duration"_sym)),
        Bind<&GaskolShadowMastiffHandler::TimeIsUp>(this));
    campaignEvents->FireThingsTransformed(1);
}

void GaskolShadowMastiffHandler::TimeIsUp()
{
    // Turning back in the middle of an attack would put the animation over it, so the flag leaves
    // the return to AttackEnded().
    returnsAfterAttack = hero->Attacking();
    if (!returnsAfterAttack)
        TurnBack();
}

void GaskolShadowMastiffHandler::TurnBack()
{
    // Cleared before the animation starts, or the end of a later attack would start it once more.
    // He still counts as transformed until the animation is over, so Transform() does nothing
    // meanwhile.
    returnsAfterAttack = false;
    wayBack.Play(*hero, hero->AnimationFrames().Ultimate(), Bind<&GaskolShadowMastiffHandler::BecomeHimself>(this));
}

void GaskolShadowMastiffHandler::BecomeHimself()
{
    isMastiff = returnsAfterAttack = false;
    LeaveForm();
    SetBuffs(false);
    campaignEvents->FireThingsTransformed(1);
}

void GaskolShadowMastiffHandler::SetBuffs(bool on)
{
    // This handler's own key is among the effect's keys and must outlast the form, so it is
    // skipped both ways.
    for (const Ref<EffectKeyHandler>& key : effect->EffectKeyHandlers())
        if (key == parentEffectKeyHandler)
            continue;
        else if (on)
            key->ApplyEffect();
        else
            key->UnapplyEffect(UnapplyReason::MayReturn);
}

// --- His attacks

void GaskolShadowMastiffHandler::AttackStarted(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker == hero && !attack.IsUltimate())
        kills = 0;
}

void GaskolShadowMastiffHandler::AttackEnded(ActiveCampaignData&, Hero& attacker)
{
    if (&attacker != hero)
        return;
    // Only the highest count is kept: attacks that kill 3, 5 and 2 leave 5.
    StatHandler().SetStatMax("GaskolFeralBunny"_sym, kills);
    // Another attack may already be running when one ends; then the return keeps waiting.
    if (returnsAfterAttack && !hero->Attacking())
        TurnBack();
}

void GaskolShadowMastiffHandler::MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo& blow)
{
    if (hero && blow.Hero == hero)
        ++kills;
}

void GaskolShadowMastiffHandler::BeforeHit(
    ActiveCampaignData&, Hero& attacker, Monster& monster, HeroAttackInstance& attack)
{
    // The claw's ID equals ClawAttack in GaskolTattooHandler, from which this class does not
    // derive, so the two must be changed together.
    constexpr std::int32_t tendrilUpgrade = 6990, clawAttack = 472;
    if (&attacker == hero && attack.GetAttackDef() && attack.GetAttackDef()->ID == clawAttack
        && hero->IsUpgradePurchased(tendrilUpgrade))
        SendTendril(monster);
}

void GaskolShadowMastiffHandler::SendTendril(const Monster& from)
{
    const AttackDef* const tendril = OstvarsGameDataSet::Instance().GetAttackDefByID(
        SafeRead::Int(Data()["eldritch_claw_tattoo_data"_sym], "attack_id"_sym, -1));
    const AttackAnimationInfo* const info = tendril ? tendril->AnimationInfo() : nullptr;
    FormationCharacter* const figure = Character();
    // The second monster must be on screen and must not be the one being hit. If there is none, no
    // tendril flies.
    Monster* const other = controller->GetArea().GetRandomActiveMonster(
        Bind(this, [&from](Monster& monster) { return monster.IsOnScreen() && &monster != &from; }));
    if (!info || !figure || !other)
        return;
    // Taken before the hit lands, so the health is what the monster had until then. With 300
    // health and an ultimate damage of 1000 the tendril deals 300. The callback holds a copy, so
    // neither later changes nor the end of the first monster affect it.
    const Quad damage = Quad::Min(from.Health(), activeCampaign->UltimateDamageDPS());
    const auto hit = [damage, source = hero](
                         Target& struck, float, Projectile& shot) { struck.Damage(damage, 1, source, &shot, true); };
    ProjectileManager::Instance().FireProjectile(*controller, info->ProjectileName(), figure->Position(),
        *figure->CharacterLayer(), other->TargetReference(),
        {.Source = hero, .Details = info->AllData["projectile_details"_sym], .DamageCallback = Bind(hero, hit)});
}

}
