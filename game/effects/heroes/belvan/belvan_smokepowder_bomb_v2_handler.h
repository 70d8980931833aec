#pragma once

#include "game/effects/heroes/belvan/belvan_smokepowder_bomb_handler.h"

namespace game
{

// A bomb whose damage depends on that of the whole party.
class BelvanSmokepowderBombV2Handler : public BelvanBomb
{
protected:
    Charge GetCharge() const override;
    Quad Damage() const override;
};

}
