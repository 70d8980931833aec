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
    // The effect's name in the attack's data, and the keys that strengthen it.
    FormationCharacterAnimationFormUltimate(
        FormationCharacter& character, Symbol effectName, Symbol bonusKey = "buff_ultimate"_sym)
        : FormationCharacterAnimation(character),
          effectName(effectName),
          bonusKey(bonusKey)
    {
    }
    void Deactivate(bool finished) override;
    virtual void EndLastOne(Hero&);

private:
    Hero* FindHero() const; // or none

    const Symbol effectName;
    const Symbol bonusKey;
    Ref<EffectDef> given; // by this run; or none
};

}
