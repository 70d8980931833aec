/*
 * Draws a channelled projectile as a glowing beam from its start to its current position, aimed
 * anew on each move and ended when it hides.
 */
#include "game/visuals/projectiles/sun_beam.h"

#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/target.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/projectiles/lines/glowing_beam.h"

namespace game
{

SunBeam::SunBeam()
{
    speed = 4400;
    targetOffset.y = -80;
}

void SunBeam::SetDetails(const Json& data)
{
    ChannelledProjectile::SetDetails(data);
    // Set after the base call, so this offset stands whatever the base makes of the details.
    targetOffset.x = -20;
}

void SunBeam::Show()
{
    glow = New<GlowingBeam>(*parentClip, startPos, GlowTimes{.Travel = timeToTarget, .Hold = beamTime, .Pulse = 2});
}

void SunBeam::Hide()
{
    if (glow)
        glow->End();
    glow = nullptr;
}

Ref<ParticleSystem> SunBeam::MakeTrail() const
{
    return GlowingBeam::MakeTrail();
}

void SunBeam::UpdateMove(float val)
{
    ChannelledProjectile::UpdateMove(val);
    // The trail is kept one step above the depth that Aim returns.
    if (glow)
        SetTrailDepth(glow->Aim(Position() - startPos, target->Y()) + 1);
}

}
