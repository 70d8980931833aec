#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// Notes that fly to their target. There is nothing else to see.
class SongOfPain : public Projectile
{
public:
    SongOfPain();

protected:
    Ref<ParticleSystem> MakeTrail() const override;
};

}
