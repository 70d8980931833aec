/*
 * Spends a ki point at the start of each attack but the ultimate, and decides there whether the
 * whole attack stuns. Each landing then stuns its monster and weakens it, and the end of the
 * attack clears the decision. A weakness has no time limit here: it ends when the points run out,
 * the monster is deactivated or the effect is removed.
 */
#include "game/effects/heroes/pazzu/pazzu_stunning_strike_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/pazzu/pazzu_ki_points.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void PazzuStunningStrikeHandler::AddEffect()
{
    using H = PazzuStunningStrikeHandler;
    if (!hero)
        return;
    listen(hero->OnAttackStarted, Bind<&H::AttackStarted>(this));
    listen(hero->OnAttackLanded, Bind<&H::AttackLanded>(this));
    listen(hero->OnAttackEnded, Bind<&H::AttackEnded>(this));
    listen(PazzuKiPoints::Of(*controller).Changed, Bind<&H::PointsChanged>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterDeactivated>(this));
}

void PazzuStunningStrikeHandler::RemoveEffect()
{
    EndWeakness();
    isStunning = false;
}

void PazzuStunningStrikeHandler::AttackStarted(HeroAttackInstance& attack)
{
    PazzuKiPoints& points = PazzuKiPoints::Of(*controller);
    if (attack.IsUltimate() || points.Count() == 0)
        return;
    // This fires Changed, so on the last point PointsChanged ends all weaknesses before the next
    // line runs.
    points.Add(-1);
    // The last point is spent without a stun: from 2 points the attack stuns, from 1 it doesn't.
    if (points.Count() > 0)
        isStunning = true;
}

void PazzuStunningStrikeHandler::AttackLanded(
    HeroAttackInstance& attack, MonsterTarget& target, const DamageResult& result)
{
    Monster* const monster = target.GetMonster();
    if (!monster || !isStunning || attack.IsUltimate())
        return;
    // A killed monster isn't stunned or weakened any more, but listeners are still told of the
    // stun, with a state that says it was killed and whether it was stunned before.
    if (result.Killed)
        return campaignEvents->FireMonsterStunnedChanged(*monster, EffectSource(),
            monster->Stunned() ? MonsterStunState::ExtendedKilled : MonsterStunState::AddedKilled);
    monster->Stun(SafeRead::Float(Data(), "stun_time"_sym), {}, true, EffectSource(), true);
    // One weakness for each monster: further hits stun again but don't stack it.
    if (!weakened.Contains(monster))
        weakened[monster] = Begin(EffectDef::GetEffectDefFromJSONObject(Data()["debuff_effect"_sym]), *monster,
            {.Amount = effectKey->GetDefaultComputedAmount()});
}

void PazzuStunningStrikeHandler::AttackEnded()
{
    isStunning = false;
}

void PazzuStunningStrikeHandler::PointsChanged()
{
    if (PazzuKiPoints::Of(*controller).Count() == 0)
        EndWeakness();
    effect->FireDescriptionUpdated();
}

void PazzuStunningStrikeHandler::MonsterDeactivated(ActiveCampaignData&, Monster& monster)
{
    // Forgotten as well as ended, or Contains would keep the same monster from being weakened
    // again.
    if (Ref<Effect>* const weakness = weakened.Find(&monster)) {
        End(*weakness);
        weakened.Remove(&monster);
    }
}

void PazzuStunningStrikeHandler::EndWeakness()
{
    // The dictionary is already empty while the effects end, so whatever ending them sets off
    // can't disturb the loop.
    for (auto& [monster, weakness] : std::exchange(weakened, {}))
        End(weakness);
}

}
