#pragma once

#include "game/battle/heroes/target.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

class CharacterTarget : public Target
{
public:
    explicit CharacterTarget(FormationCharacter&);
    FormationCharacter* GetCharacter() const;
    bool HasRealMonster() const;
    void ClearTarget(); // damage goes to DamageHero of the figure's slot
};

}
