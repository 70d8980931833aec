#pragma once

#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Summons a symbol, with which his minions rise in pairs for a while.
class FormationCharacterAnimationVorzakUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void Summon();
};

}
