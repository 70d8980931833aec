#pragma once

#include "game/effects/heroes/murrabu/murrabu_spirit_ability.h"

namespace game
{

// A spirit is hard to hurt.
class MurrabuResilientSpiritHandler : public MurrabuSpiritAbility
{
public:
    MurrabuResilientSpiritHandler() : MurrabuSpiritAbility("damage_reduction"_sym) { }
};

}
