#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// Used alone: SetDetails, then Go(controller, target, parent).
class FireBreathSimple : public Projectile
{
public:
};

}
