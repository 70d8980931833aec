/*
 * Passes its own fixed symbol to the form ultimate it derives from and adds no state or behaviour.
 */
#pragma once

#include "game/visuals/characters/heroes/form_ultimate.h"

namespace game
{

class FormationCharacterAnimationKesperahUltimate : public FormationCharacterAnimationFormUltimate
{
public:
    explicit FormationCharacterAnimationKesperahUltimate(FormationCharacter& character)
        : FormationCharacterAnimationFormUltimate(character, "kesperah_effect"_sym)
    {
    }
};

}
