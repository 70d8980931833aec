/*
 * Hands the shared form ultimate its two symbols and leaves EndLastOne empty, so an ultimate still
 * going is not ended by the next.
 */
#pragma once

#include "game/visuals/characters/heroes/form_ultimate.h"

namespace game
{

class FormationCharacterAnimationPazzuUltimate : public FormationCharacterAnimationFormUltimate
{
public:
    explicit FormationCharacterAnimationPazzuUltimate(FormationCharacter& character)
        : FormationCharacterAnimationFormUltimate(character, "pazzu_effect"_sym, "buff_pazzu_ultimate"_sym)
    {
    }

protected:
    void EndLastOne(Hero&) override { } // several may last
};

}
