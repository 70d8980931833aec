#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// A cloud that strikes its target at once, and stays for a while, or until the party moves on.
class Cloudkill : public Projectile
{
public:
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    void AddTrail() override;
    Ref<ParticleSystem> MakeTrail() const override;
    void ImpactComplete() override { }
    void Finished() override;

private:
    engine::SimpleTimer stay;
    base::Subscriptions listen;
};

// A wave that grows until it strikes the target, and shrinks behind it.
class ControlWater : public Projectile
{
public:
    ControlWater();
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

protected:
    void UpdateMove(float val) override;
    void MoveComplete() override;
    void ImpactComplete() override { }

private:
    void Strike(); // once

    float timeToDamage = 0; // time to the target; the projectile may fly on from there
    bool hasStruck = false;
};

// A flash over the whole battlefield.
class BlindingGleam : public Projectile
{
public:
    BlindingGleam();

protected:
    void Show() override;
    void Hide() override;
    void UpdateMove(float val) override;

private:
    const Ref<LightningEffect> flash;
};

}
