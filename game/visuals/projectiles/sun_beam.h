#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/channelled_projectile.h"

namespace game
{

// A beam of light that stays on its target.
class SunBeam : public ChannelledProjectile
{
public:
    SunBeam();
    void SetDetails(const Json&) override;

protected:
    void Show() override;
    void Hide() override;
    Ref<ParticleSystem> MakeTrail() const override;
    void UpdateMove(float val) override;

private:
    Ref<GlowingBeam> glow; // of this flight; none in headless parties
};

}
