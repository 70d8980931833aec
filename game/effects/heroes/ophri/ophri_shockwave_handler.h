#pragma once

#include "game/effects/heroes/ophri/ophri_wild_magic.h"

namespace game
{

// The surge stuns the monsters around it.
class OphriShockwaveHandler : public OphriWildMagic
{
protected:
    void Begins(Vector2 place, float seconds) override;

private:
    void ShowWave(Vector2);
};

}
