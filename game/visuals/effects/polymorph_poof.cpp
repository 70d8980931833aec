/*
 * Builds the particle system of a short puff from one of two graphics, with the caller's rate and
 * jitter.
 */
#include "game/visuals/effects/polymorph_poof.h"

#include "game/visuals/effects/particle_system.h"

namespace game
{

Ref<ParticleSystem> MakePolymorphPoof(float spawnRate, Vector2 velocityJitter)
{
    const auto poof = New<ParticleSystem>();
    poof->SetParticleGraphics(std::array<std::string, 2>{"Effect_DivinityStar", "Effect_PinkQuompSmokeCloud1"});
    poof->SpawnRate = spawnRate;
    poof->SpawnShape = ParticleSystem::GetRadiusSpawnShape(50);
    poof->InitialVelocity = {};
    poof->VelocityJitter = velocityJitter;
    poof->SetTimeToLive(0.75f);
    poof->ScaleLerp.Add({0.5f, 0.5f}, 0);
    poof->ScaleLerp.Add({2, 2}, 1);
    // Alpha is 0 from the middle key on, so a particle is never seen at its full scale of 2.
    poof->AlphaLerp.Add(1, 0);
    poof->AlphaLerp.Add(0, 0.5f);
    poof->AlphaLerp.Add(0, 1);
    return poof;
}

}
