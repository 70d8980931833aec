/*
 * Shortens the wait for the hero's ultimate whenever another attack starts, and again for each
 * boss it lands on, as long as the party has no ki points. Both events go through Hurry, which
 * holds the conditions and takes the seconds from the data.
 */
#include "game/effects/heroes/pazzu/pazzu_perfect_self_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/pazzu/pazzu_ki_points.h"

namespace game
{

void PazzuPerfectSelfHandler::AddEffect()
{
    if (!hero)
        return;
    listen(hero->OnAttackStarted, Bind<&PazzuPerfectSelfHandler::AttackStarted>(this));
    listen(hero->OnAttackLanded, Bind<&PazzuPerfectSelfHandler::AttackLanded>(this));
    listen(PazzuKiPoints::Of(*controller).Changed, Bind<&PazzuPerfectSelfHandler::PointsChanged>(this));
}

void PazzuPerfectSelfHandler::AttackStarted(HeroAttackInstance& attack)
{
    Hurry(attack, "cooldown_reduction"_sym);
}

void PazzuPerfectSelfHandler::AttackLanded(HeroAttackInstance& attack, MonsterTarget& target)
{
    // This comes on top of the start: with 1 second for the start and 2 for a boss, an attack that
    // lands on one boss takes off 3.
    if (const Monster* const monster = target.GetMonster(); monster && monster->Def().Boss)
        Hurry(attack, "cooldown_reduction_boss"_sym);
}

void PazzuPerfectSelfHandler::Hurry(const HeroAttackInstance& attack, Symbol seconds) const
{
    AttackDef* const ultimate = hero->UltimateAttack();
    // The count is read at each event, so an attack that has spent the last point at its start
    // counts as one without points when it lands.
    if (ultimate && !attack.IsUltimate() && PazzuKiPoints::Of(*controller).Count() == 0)
        ultimate->SetCooldownTimer(ultimate->CooldownTimer() - SafeRead::Float(Data(), seconds));
}

void PazzuPerfectSelfHandler::PointsChanged()
{
    effect->FireDescriptionUpdated();
}

}
