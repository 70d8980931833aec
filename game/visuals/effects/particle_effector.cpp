/*
 * Changes particles after their own step, by callbacks or by a force from a point that is added to
 * their velocity.
 */
#include "game/visuals/effects/particle_effector.h"

#include "game/visuals/effects/particle_system.h"

namespace game
{

void ParticleEffector::UpdateParticle(ParticleSystem& system, float elapsed, Particle& particle)
{
    ParticleUpdate(elapsed, particle);
    ParticleUpdateWithSystem(system, elapsed, particle);
}

ParticleEffectorForceFromPosition::ParticleEffectorForceFromPosition(Vector2 position, float forceAtCenter)
    : Position(position),
      ForceAtCenter(forceAtCenter)
{
}

void ParticleEffectorForceFromPosition::SetParticleSystem(ParticleSystem& system)
{
    // Converted once: if the system or Position moves later, this has to be called again.
    placeInLayer = system.ParticleLayer().GlobalToLocal(system.LocalToGlobal(Position));
}

void ParticleEffectorForceFromPosition::UpdateParticle(ParticleSystem&, float elapsed, Particle& particle)
{
    const Vector2 away = particle.Place - placeInLayer.value_or(Position);
    const float length = std::hypot(away.x, away.y);
    // A push counts at least 1, so that 1 / distance can't grow beyond 1 near the centre.
    const float distance = ForceAtCenter >= 0 ? std::max(length, 1.0f) : length;
    if (DisappearBoundary && particle.Alpha() != 0
        && (ForceAtCenter >= 0 ? distance > *DisappearBoundary : distance < *DisappearBoundary))
        particle.Hide();
    if (length > 0.00001f) {
        const float factor = ForceDistanceModifier ? ForceDistanceModifier(distance) : 1 / distance;
        // Dividing by length leaves only the direction: force 100 at distance 4 for 0.1 s adds a
        // speed of 2.5.
        particle.Velocity += away * (ForceAtCenter * elapsed * factor / length);
    }
    if (RotateParticles)
        particle.SetRotation(std::atan2(-away.y, away.x) * 57.29578f);
}

}
