#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/channelled_projectile.h"
#include "game/visuals/projectiles/lines/striking_ray.h"
#include "game/visuals/projectiles/trail_look.h"

namespace game
{

// All of its look comes from the details.
class GenericRay : public ChannelledProjectile
{
public:
    GenericRay();
    void SetDetails(const Json&) override;

protected:
    void Show() override;
    void Hide() override;
    void AddTrail() override;
    void UpdateMove(float val) override;
    void Arrived() override;

private:
    RayLook look;
    TrailLook trailLook;
    Ref<StrikingRay> ray; // of this flight; none in headless parties
    bool stopAtTarget = false;
};

}
