#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

class FormationCharacterAnimationQuarromUltimate : public FormationCharacterAnimation
{
public:
    using FormationCharacterAnimation::FormationCharacterAnimation;
    void Start(const AttackRun&) override;
    static bool HeroHasValidUlt(Hero& caster, Hero& other);
};

}
