#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/channelled_projectile.h"
#include "game/visuals/projectiles/lines/striking_ray.h"

namespace game
{

// A ray that stays on its target.
class EldritchBlast : public ChannelledProjectile
{
public:
    EldritchBlast();
    void SetDetails(const Json&) override;

protected:
    void Show() override;
    void Hide() override;
    Ref<ParticleSystem> MakeTrail() const override;
    void UpdateMove(float val) override;

    RayLook look;
    Color sparks{0, 1, 0, 1};

private:
    Ref<StrikingRay> ray; // of this flight; none in headless parties
    float zOffset = 20;
};

class LindrowEldritchBlast : public EldritchBlast
{
public:
    LindrowEldritchBlast();
    void SetDetails(const Json&) override;
};

}
