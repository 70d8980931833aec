#pragma once

#include "game/effects/heroes/tovra/tovra_secondary_colour.h"

namespace game
{

// Hits on green monsters hurt those around them.
class TovraStrokeOfGreen : public TovraSecondaryColour
{
public:
    Quad SplashShare() const; // of the damage
    static Quad GetCurrentAOEDamage(Hero*); // percent
};

}
