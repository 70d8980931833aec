#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// A short bright trail.
Ref<ParticleSystem> MakeMagicSparks(std::span<const std::string> graphics);

// A magic missile with a trail of sparks. The details choose its graphics and the sparks' colour, or the card that
// Oshvel holds.
class TintedMissile : public Projectile
{
public:
    void SetDetails(const Json&) override;

protected:
    TintedMissile();
    void AddTrail() override;
    Ref<ParticleSystem> MakeTrail() const override; // for each flight
    Color trailTint;
};

}
