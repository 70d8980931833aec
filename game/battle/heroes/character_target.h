#pragma once

#include "game/battle/heroes/target.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// A hero's figure as a target. Damage goes to the hero, through the slot's DamageHero.
class CharacterTarget : public Target
{
public:
    explicit CharacterTarget(FormationCharacter&);
    FormationCharacter* GetCharacter() const; // none after ClearTarget
    bool HasRealMonster() const;
    void ClearTarget();
};

}
