/*
 * Gives the form ultimate the key "marveth_effect" and leaves the rest of the attack to the base
 * class.
 */
#pragma once

#include "game/visuals/characters/heroes/form_ultimate.h"

namespace game
{

class FormationCharacterAnimationMarvethUltimate : public FormationCharacterAnimationFormUltimate
{
public:
    explicit FormationCharacterAnimationMarvethUltimate(FormationCharacter& character)
        : FormationCharacterAnimationFormUltimate(character, "marveth_effect"_sym)
    {
    }
};

}
