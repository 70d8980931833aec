#pragma once

#include "engine/core/simple_tween.h"
#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// Plays an animation at a fixed place or at the monster that fires it. It deals its damage at a frame of it.
class StationaryAnimation : public Projectile
{
public:
    StationaryAnimation();
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;

private:
    void Damage();
    void AnimationEnded();

    bool hasStruck = false; // in this flight
};

// Three seconds of explosions all over the screen, under a light that grows. Add it to a layer, then Go; its owner
// removes it.
class ExplosionEffect : public engine::Drawable
{
public:
    ExplosionEffect();
    void Go(std::int32_t count);

private:
    void AddExplosion();

    const Ref<engine::Drawable> light;
    engine::SimpleTween brighten;
};

}
