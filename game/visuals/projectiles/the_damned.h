#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// Souls fly over the battlefield in a red fog, while the target is struck.
class OzrathTheDamned : public Projectile
{
protected:
    void Show() override;
    void UpdateMove(float) override { } // invisible
};

}
