/*
 * Turns the hero's rounded average item level into a multiplier: level 100 gives 1.4.
 */
#include "game/battle/heroes/hero_trials_effect_source.h"

#include "game/battle/heroes/hero.h"

namespace game
{

HeroTrialsEffectSource::HeroTrialsEffectSource(Hero& hero) : hero(hero) { }

double HeroTrialsEffectSource::GetAdditiveBonus() const
{
    return 0;
}

double HeroTrialsEffectSource::GetMultBonus() const
{
    return 1 + 0.004 * hero.AvgILvl();
}

}
