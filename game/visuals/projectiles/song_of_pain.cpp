/*
 * Sets up a projectile that shows itself only as a trail of bobbing notes, and ends the notes that
 * pass the target.
 */
#include "game/visuals/projectiles/song_of_pain.h"

#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/target.h"
#include "game/visuals/effects/particle_effector.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

SongOfPain::SongOfPain()
{
    SetImpactGraphicID(842);
    impactOffset.y = -60;
}

Ref<ParticleSystem> SongOfPain::MakeTrail() const
{
    const auto notes = New<ParticleSystem>();
    notes->SetParticleGraphic("Effect_ViciousMockery_Particle");
    notes->SpawnRate = 15;
    notes->SpawnShape = ParticleSystem::GetRadiusSpawnShape(12);
    notes->InitialVelocity = {10, 0};
    notes->VelocityJitter = {10, 0};
    notes->SetTimeToLive(1);
    notes->SetBaseScale(0.75f);
    // The offsets swing between 40 and -40 in turn, so a note weaves up and down while its
    // velocity carries it along.
    for (const float bob : {40.f, -40.f, 40.f, -40.f})
        notes->PositionOffsetLerp.Add({0, bob});
    notes->AlphaLerp.Add(1);
    notes->AlphaLerp.Add(0);
    const auto ending = New<ParticleEffector>();
    // This cuts notes off only in flights that start left of the target. In the others they live
    // out their second.
    ending->ParticleUpdate = Bind(this, [this](float, Particle& note) {
        if (startPos.x < target->X() && note.X() > target->X())
            note.TimeAlive = 100; // beyond a note's lifetime: the note ends at the target
    });
    notes->ParticleEffectors.push_back(ending);
    return notes;
}

}
