#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// A cone of light that shoots out of a monster, widens and shrinks back.
class WisprelWalkerLightBeam : public Projectile
{
public:
    WisprelWalkerLightBeam();
    void SetDetails(const Json&) override;

protected:
    float ComputeTimeToTarget(Vector2, Vector2) override { return beamTime; }
    void Show() override;
    void Hide() override;
    void UpdateMove(float val) override;
    void MoveComplete() override;
    void ImpactComplete() override { }

private:
    void Strike(); // once

    Ref<engine::Drawable> light; // of this flight; none in headless parties
    float beamTime = 1; // seconds
    float impactTime = 0;
    bool hasStruck = false;
};

}
