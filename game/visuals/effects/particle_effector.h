#pragma once

#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

class ParticleEffector : public base::Object
{
public:
    Callback<void(float elapsed, Particle&)> ParticleUpdate;
    Callback<void(ParticleSystem&, float elapsed, Particle&)> ParticleUpdateWithSystem;
    virtual void UpdateParticle(ParticleSystem&, float elapsed, Particle&);
};

class ParticleEffectorForceFromPosition : public ParticleEffector
{
public:
    ParticleEffectorForceFromPosition(Vector2 position, float forceAtCenter); // negative pulls
    Vector2 Position;
    float ForceAtCenter = 0;
    Callback<float(float distance)> ForceDistanceModifier;
    std::optional<float> DisappearBoundary;
    bool RotateParticles = false;
    void SetParticleSystem(ParticleSystem&);
};

}
