/*
 * Lights the hero's sword when his ultimate ends and puts it out after a time. While it is lit,
 * the effect's keys marked apply_manually are applied and he has another form. The isLit flag
 * keeps Light and PutOut in pairs, so repeated calls of either do nothing more to keys or form.
 */
#include "game/effects/heroes/zolgrath/zolgrath_flame_tongue_sword_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void ZolgrathFlameTongueSwordHandler::AddEffect()
{
    using H = ZolgrathFlameTongueSwordHandler;
    listen(campaignEvents->HeroAttackStarted, Bind<&H::AttackStarted>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));
    listen(campaignEvents->AdventureReset, Bind<&H::PutOut>(this));
}

void ZolgrathFlameTongueSwordHandler::RemoveEffect()
{
    PutOut();
}

void ZolgrathFlameTongueSwordHandler::AttackStarted(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    // A new ultimate halts the countdown but leaves the sword lit, so it cannot go out in the
    // middle of the attack.
    if (&attacker == hero && attack.IsUltimate())
        burning.Stop();
}

void ZolgrathFlameTongueSwordHandler::AttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker != hero || !attack.IsUltimate())
        return;
    const AttackAnimationInfo* const info = attack.GetAttackDef()->AnimationInfo();
    // The countdown begins anew with each ultimate, for 30 seconds if the attack has no animation
    // info or no duration.
    StartTimer(burning, info ? SafeRead::Float(info->AllData, "duration"_sym, 30) : 30,
        Bind<&ZolgrathFlameTongueSwordHandler::PutOut>(this));
    Light();
}

void ZolgrathFlameTongueSwordHandler::Light()
{
    // If the sword still burns from the last ultimate, only the timer has been renewed.
    if (std::exchange(isLit, true))
        return;
    for (const Ref<EffectKeyHandler>& key : effect->EffectKeyHandlers())
        if (key->EffectData().Has("apply_manually"_sym))
            key->ApplyEffect();
    TakeForm("flame_tongue_graphic_id"_sym, SafeRead::Int(Data(), "graphic_override_id"_sym));
}

void ZolgrathFlameTongueSwordHandler::PutOut()
{
    // Needed when a reset or the effect's removal comes before the time is up; otherwise the timer
    // would still be running.
    burning.Stop();
    if (!std::exchange(isLit, false))
        return;
    // Has to pick the same keys as Light, or some would stay applied.
    for (const Ref<EffectKeyHandler>& key : effect->EffectKeyHandlers())
        if (key->EffectData().Has("apply_manually"_sym))
            key->UnapplyEffect(UnapplyReason::MayReturn);
    LeaveForm();
}

}
