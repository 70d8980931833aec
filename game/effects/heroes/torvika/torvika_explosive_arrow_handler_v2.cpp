/*
 * Swaps the hero's base attack by applying or unapplying the effect's second key, and records the
 * most monsters that one such attack has hit. Changes among the attackers and the end of the
 * hero's own attacks both lead to SwitchAttack. The record goes back to zero when the area changes
 * and when this effect is added or removed, and listeners hear of it only when its value differs.
 */
#include "game/effects/heroes/torvika/torvika_explosive_arrow_handler_v2.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"

namespace game
{

void TorvikaExplosiveArrowHandlerV2::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    if (hero)
        TorvikaHeroID = hero->Def().ID;
}

void TorvikaExplosiveArrowHandlerV2::AddEffect()
{
    using H = TorvikaExplosiveArrowHandlerV2;
    listen(campaignEvents->FormationAttackersChanged, Bind<&H::AttackersChanged>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::HeroAttackEnded>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    SetLargestNumEnemiesHit(0);
}

void TorvikaExplosiveArrowHandlerV2::RemoveEffect()
{
    // Goes with Removed, not MayReturn as in SwitchAttack, because nothing here will apply it
    // again once this effect is gone.
    if (OtherAttack())
        OtherAttack()->UnapplyEffect(UnapplyReason::Removed);
    SetLargestNumEnemiesHit(0);
}

EffectKeyHandler* TorvikaExplosiveArrowHandlerV2::OtherAttack() const
{
    // Null if the effect has no second key, so callers check before use.
    return effect->GetEffectKeyAtIndex(1);
}

// The attack isn't changed while one runs: its end looks again.
void TorvikaExplosiveArrowHandlerV2::AttackersChanged()
{
    if (hero && !hero->Attacking())
        SwitchAttack();
}

void TorvikaExplosiveArrowHandlerV2::SwitchAttack()
{
    EffectKeyHandler* const other = OtherAttack();
    if (other && (formation->AttackingMonstersReached() || formation->NumRangedAttackingMonsters() > 0))
        other->ApplyEffect();
    else if (other)
        other->UnapplyEffect(UnapplyReason::MayReturn);
}

void TorvikaExplosiveArrowHandlerV2::HeroAttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker != hero)
        return;
    // Counts only attacks whose ID is the attack_id in the second key's data. With a record of 4,
    // a hit on 3 changes nothing and one on 6 makes it 6.
    if (OtherAttack() && attack.GetAttackDef()->ID == SafeRead::Int(OtherAttack()->EffectData(), "attack_id"_sym))
        SetLargestNumEnemiesHit(std::max(largestNumEnemiesHit, attack.HitMonsterCount()));
    SwitchAttack();
}

void TorvikaExplosiveArrowHandlerV2::SetLargestNumEnemiesHit(std::int32_t to)
{
    // The new value is stored before the event is raised, so listeners already read it.
    if (std::exchange(largestNumEnemiesHit, to) != to)
        OnLargestNumEnemiesHitChanged()(*activeCampaign);
}

std::string TorvikaExplosiveArrowHandlerV2::GetDescription(Hero* hero)
{
    const auto* const handler = GetHandler<TorvikaExplosiveArrowHandlerV2>(hero);
    return handler ? base::Concat(Text("largest_num_enemies_hit"_sym, "Largest number of enemies hit:"), " ",
                         handler->largestNumEnemiesHit)
                   : "";
}

}
