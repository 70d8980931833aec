/*
 * Adds to the secondary colour a gold bonus that others ask for.
 */
#pragma once

#include "game/effects/heroes/tovra/tovra_secondary_colour.h"

namespace game
{

class TovraSplashOfYellow : public TovraSecondaryColour
{
public:
    static Quad GetCurrentGoldBonus(Hero*); // percent
};

}
