/*
 * Gives Sevrith an extra base attack when another hero tagged dps starts one. HeroAttackStarted
 * decides whether a charge is earned, Charge queues her attack but holds it back with a pause
 * while an animation plays, and Charged lifts the pause. If she is attacking at that moment, the
 * charge waits for HeroAttackEnded.
 */
#include "game/effects/heroes/sevrith/sevrith_extra_attack_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

// An ability that is kept while she changes places begins anew there, as others do.
void SevrithExtraAttackHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    if (Active())
        BeginAnew();
}

void SevrithExtraAttackHandler::AddEffect()
{
    listen(campaignEvents->HeroAttackStarted, Bind<&SevrithExtraAttackHandler::HeroAttackStarted>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&SevrithExtraAttackHandler::HeroAttackEnded>(this));
    BeginAnew();
}

void SevrithExtraAttackHandler::RemoveEffect()
{
    // Cancelled first, so that the animation does not call Charged a second time. Charged then
    // runs by hand, or her base attack would stay paused.
    plays.Cancel();
    if (charging)
        Charged();
}

void SevrithExtraAttackHandler::BeginAnew()
{
    RemoveEffect(); // ends a charge that runs
    earned = waitsToCharge = false;
    Charge();
}

void SevrithExtraAttackHandler::HeroAttackStarted(ActiveCampaignData&, Hero& attacker)
{
    // Her own attack clears earned, and the exchange lets just the first dps attack after it
    // through: two in a row give one charge.
    if (&attacker == hero)
        earned = false;
    else if (hero && attacker.Def().HasTag("dps"_sym) && !std::exchange(earned, true)) {
        if (hero->Attacking())
            waitsToCharge = true;
        else
            Charge();
    }
}

void SevrithExtraAttackHandler::HeroAttackEnded(ActiveCampaignData&, Hero& attacker)
{
    if (&attacker == hero && waitsToCharge)
        Charge();
}

void SevrithExtraAttackHandler::Charge()
{
    FormationCharacter* const figure = Character();
    if (!figure || !hero->BaseAttack())
        return;
    // Cleared after the checks, so a waiting charge that finds no figure or base attack is tried
    // again when her next attack ends.
    waitsToCharge = false;
    if (std::exchange(charging, true))
        return;
    hero->BaseAttack()->SetCooldownTimer(0);
    hero->BaseAttack()->Queue();
    PauseAttacks(AttacksPausedFlags::Base);
    figure->Idle();
    plays.PlayNew(
        figure->HeroGraphic(), figure->AniFrames().Ultimate(), Bind<&SevrithExtraAttackHandler::Charged>(this));
}

void SevrithExtraAttackHandler::Charged()
{
    charging = false;
    ResumeAttacks();
    if (FormationCharacter* const figure = Character())
        figure->SetNormalGraphicState();
}

}
