#pragma once

#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// Changes each particle of a system after its own update. Set a callback, or derive from it.
class ParticleEffector : public base::Object
{
public:
    Callback<void(float elapsed, Particle&)> ParticleUpdate;
    Callback<void(ParticleSystem&, float elapsed, Particle&)> ParticleUpdateWithSystem;
    virtual void UpdateParticle(ParticleSystem&, float elapsed, Particle&);
};

// Pushes particles away from a place, or pulls them there.
class ParticleEffectorForceFromPosition : public ParticleEffector
{
public:
    ParticleEffectorForceFromPosition(Vector2 position, float forceAtCenter); // negative pulls
    Vector2 Position; // in the particles' layer
    float ForceAtCenter = 0;
    Callback<float(float distance)> ForceDistanceModifier; // 1 / distance without it
    // Particles disappear beyond this distance, or, when they are pulled, within.
    std::optional<float> DisappearBoundary;
    bool RotateParticles = false;
    void SetParticleSystem(ParticleSystem&); // Position is in this system's coordinates: takes it over into its layer
    void UpdateParticle(ParticleSystem&, float elapsed, Particle&) override;

private:
    std::optional<Vector2> placeInLayer;
};

}
