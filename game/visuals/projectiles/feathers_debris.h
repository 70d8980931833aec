#pragma once

#include "engine/core/simple_timer.h"
#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// Four large feathers, and small ones that drift behind.
class FeatherFlurry : public Projectile
{
public:
    FeatherFlurry();
    void SetDetails(const Json&) override;

protected:
    void Show() override;
    void Hide() override;
    void AddTrail() override;
    void UpdateMove(float val) override;

private:
    void Shoot();

    std::string feather; // name of the graphic
    engine::SimpleTimer shootTimer;
};

// A curtain of feathers, as wide as the screen.
class FallingFeathers : public Projectile
{
public:
    FallingFeathers();

protected:
    void AddTrail() override;
};

// Falls on its target, some of it later.
class FallingDebris : public Projectile
{
public:
    FallingDebris();
    void SetDetails(const Json&) override;
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

private:
    float staggerTime = 0; // the longest delay, in seconds
    engine::SimpleTimer delay;
};

}
