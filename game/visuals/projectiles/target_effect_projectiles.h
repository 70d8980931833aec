#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

class TargetEffectProjectile : public Projectile
{
public:
    void FlipSide();

protected:
    bool FollowTarget = false;
    std::int32_t TargetEffectGraphicID = 100;
    std::int32_t TargetEffectSequence = 0;
    std::int32_t TargetEffectDamageFrame = -1; // the last
    std::optional<float> HoldTime;
    std::optional<float> FadeTime;
    Vector2 Offset;
    float Scale = 1;
};

}
