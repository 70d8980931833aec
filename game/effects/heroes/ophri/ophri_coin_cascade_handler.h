#pragma once

#include "game/effects/heroes/ophri/ophri_wild_magic.h"

namespace game
{

// Coins rain around the surge, worth a share of the gold of the monsters there.
class OphriCoinCascadeHandler : public OphriWildMagic
{
protected:
    void Begins(Vector2 place, float seconds) override;
};

}
