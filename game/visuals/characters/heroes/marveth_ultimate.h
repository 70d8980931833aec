#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

// At its end, however that comes, it puts an effect on the hero. Only one of these lasts at a time.
class FormationCharacterAnimationMarvethUltimate : public FormationCharacterAnimation
{
public:
    using FormationCharacterAnimation::FormationCharacterAnimation;
    void Start(const AttackRun&) override;
    bool IsAttack() const override { return true; }

protected:
    void Deactivate(bool finished) override;

private:
    Hero* FindHero() const; // or none
    void EndLastOne(Hero&);

    Ref<EffectDef> given; // by this run; or none
};

}
