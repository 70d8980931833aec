#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/lines/striking_ray.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

struct MonsterRayLook {
    std::string_view Segment;
    std::string_view HitGraphic;
    Color Sparks;
    float DistanceAdjustment = 0;
    Color Tint = Color::White;
};

// A ray that shoots to its target, strikes it once and fades. ProjectileTable has them all.
class MonsterRay : public Projectile
{
public:
    MonsterRay(); // of sickness
    explicit MonsterRay(const MonsterRayLook&);

protected:
    void Show() override;
    void Hide() override;
    Ref<ParticleSystem> MakeTrail() const override;
    void UpdateMove(float val) override;
    void MoveComplete() override;

private:
    MonsterRay(RayLook, const Color& sparks);

    const RayLook look;
    const Color sparks;
    Ref<StrikingRay> ray; // of this flight; none in headless parties
};

}
