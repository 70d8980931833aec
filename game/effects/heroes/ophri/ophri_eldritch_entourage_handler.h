#pragma once

#include "game/effects/heroes/ophri/ophri_wild_magic.h"

namespace game
{

// The surge summons a monster, never the same kind twice in a row if there are several.
class OphriEldritchEntourageHandler : public OphriWildMagic
{
protected:
    void Begins(Vector2 place, float seconds) override;

private:
    std::int32_t lastID = -1;
};

}
