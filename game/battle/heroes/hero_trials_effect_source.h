#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_has_static_bonus.h"
#include "game/names.h"

namespace game
{

class HeroTrialsEffectSource : public base::Object, public IEffectHasStaticBonus
{
public:
    double GetAdditiveBonus() const override;
    double GetMultBonus() const override;
    explicit HeroTrialsEffectSource(Hero&);

    base::Object& AsObject() override { return *this; }
    HeroTrialsEffectSource* AsHeroTrialsEffectSource() override { return this; }
};

}
