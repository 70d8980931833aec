#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/breath_particles.h"
#include "game/visuals/projectiles/channelled_projectile.h"

namespace game
{

// A cone of fire from the place where it was fired.
class FireBreath : public ChannelledProjectile
{
public:
    FireBreath();

protected:
    void Show() override;
    void Hide() override;
    void UpdateMove(float) override { }
    virtual BreathLook Look(float strength) const;
    virtual void HideGlow();

    // Drawn during the flight; none in headless parties
    Ref<BreathParticles> fire;
    Ref<engine::Drawable> glow;
};

// Fire that grows upwards, and with its strength.
class BasimelFireFingers : public FireBreath
{
protected:
    BreathLook Look(float strength) const override;
    void HideGlow() override;
};

}
