#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

// At its end, however that comes, it puts an effect on the hero, mostly one that gives him another form. Only one of
// these lasts at a time.
class FormationCharacterAnimationFormUltimate : public FormationCharacterAnimation
{
public:
    void Start(const AttackRun&) override;
    bool IsAttack() const override { return true; }

protected:
    FormationCharacterAnimationFormUltimate(FormationCharacter& character, Symbol effectName) // in the attack's data
        : FormationCharacterAnimation(character),
          effectName(effectName)
    {
    }
    void Deactivate(bool finished) override;

private:
    Hero* FindHero() const; // or none
    void EndLastOne(Hero&);

    const Symbol effectName;
    Ref<EffectDef> given; // by this run; or none
};

}
