#pragma once

#include "game/effects/heroes/tovra/tovra_secondary_colour.h"

namespace game
{

// Hits stun blue monsters.
class TovraBlotchOfBlue : public TovraSecondaryColour
{
public:
    double StunTime() const; // seconds
    static Quad GetCurrentDamageBuff(Hero*); // percent, against bosses
    static Quad GetStunTime(Hero*);
};

}
