#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_has_static_bonus.h"
#include "game/names.h"

namespace game
{

// The source of a hero's effect in the trials: his equipment strengthens it. A field of the hero.
class HeroTrialsEffectSource : public base::Object, public IEffectHasStaticBonus
{
public:
    explicit HeroTrialsEffectSource(Hero&);
    double GetAdditiveBonus() const override;
    double GetMultBonus() const override;

    base::Object& AsObject() override { return *this; }
    HeroTrialsEffectSource* AsHeroTrialsEffectSource() override { return this; }

private:
    Hero& hero;
};

}
