#pragma once

#include "engine/core/simple_timer.h"
#include "game/names.h"
#include "game/visuals/projectiles/simple_projectiles.h"

namespace game
{

// Comes down to where it was fired, and dashes through its target.
class DobrekUnchained : public Projectile
{
public:
    DobrekUnchained();

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;

private:
    void Descend(float val);
    void StartDash();
    void Dash(float val);
    void Strike(); // once: a blow may push the target in front again

    bool hasStruck = false;
};

// May jump on to further monsters, by the hero's ability.
class DakkelDagger : public SimpleProjectile
{
public:
    DakkelDagger();
    void SetDetails(const Json&) override;

protected:
    void MoveComplete() override;
    void ImpactComplete() override { } // the daggers may jump to another target

private:
    void FlyTo(Target&, float atSpeed);
    bool Jump();

    std::int32_t jumps = 0;
    Ref<Target> next; // while it flies a curve, back to the same monster
    Ref<QueuedDamageToken> announced; // damage of its next hit
};

// Stays in the monster, weakens it, and bursts after a while.
class VassiloraDagger : public SimpleProjectile
{
public:
    VassiloraDagger();

protected:
    void MoveComplete() override;
};

// May be followed by another one, and then completes with it.
class ShirvainArrow : public SimpleProjectile
{
public:
    ShirvainArrow();
    bool HasFollower() const override { return firesAnother; }
    bool HasFiredAnotherArrow() const { return hasFired; }
    ShirvainArrow* NextArrow() const { return next; }
    Callbacks<void(ShirvainArrow&)> OnFiredNextArrow; // for this flight

    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

private:
    const engine::Drawable* Archer() const; // the figure that seems to shoot
    void FireNextArrow();
    void ArrowEnded();

    bool firesAnother = false;
    bool hasFired = false;
    Weak<ShirvainArrow> next;
    Vector2 firedFrom;
    std::int32_t arrowsLeft = 0;
    Callback<void()> complete; // both daggers have landed
    engine::SimpleTimer delay;
};

}
