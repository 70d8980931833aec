#pragma once

#include "engine/core/simple_timer.h"
#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

class TargetEffect;

struct TargetEffectLook {
    std::int32_t Graphic = 100;
    std::int32_t DamageFrame = -1; // less than 0: so many before the end
    Vector2 Offset;
    float Scale = 1;
    bool Follows = false; // stays with the target
    bool Ahead = false; // where the target will be in a third of a second
    bool Skinned = false; // a hero's skin may replace the graphic
    bool ShowsImpact = true; // also the graphic of the impact
    float HoldTime = 0; // after the animation, in seconds
    float FadeTime = 0; // after that
};

// An animation on the target itself, which deals the damage at a frame of it. ProjectileTable has them all.
class TargetEffectProjectile : public Projectile
{
public:
    explicit TargetEffectProjectile(const TargetEffectLook&);
    void FlipSide(); // of the effect that is shown
    void SetDetails(const Json&) override;
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override { Aim(); }
    void ImpactComplete() override { }

private:
    void Play(engine::Drawable&);
    void Strike(); // once
    void End();

    const TargetEffectLook usual;
    TargetEffectLook look;
    Ref<TargetEffect> effect; // of this flight
    bool hasStruck = false;
    engine::SimpleTimer failsafe;
};

}
