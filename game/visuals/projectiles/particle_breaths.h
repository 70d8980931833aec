#pragma once

#include "engine/core/simple_timer.h"
#include "game/names.h"
#include "game/visuals/projectiles/breath_particles.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// Is blown from the place where it was fired. It strikes at once and lasts for a while. Also used alone: SetDetails,
// then Go(controller, target, parent) for each breath.
class FireBreathSimple : public Projectile
{
public:
    FireBreathSimple();
    void SetDetails(const Json&) override;
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override { Aim(); }
    void Show() override;
    void Hide() override;
    void ImpactComplete() override { }
    void Finished() override;

    BreathLook look;
    float holdTime = 2;
    float inFront = 1000; // of the target: its depth
    bool mirrors = true; // the particles of a breath to the left

private:
    Ref<BreathParticles> breath; // of this one; none in headless parties
    engine::SimpleTimer emitTimer;
    engine::SimpleTimer holdTimer;
    float angle = 0; // degrees, upwards
    bool aimsAtTarget = false; // instead
};

// May also poison each hero; the more dexterous he is, the likelier.
class SkrevormPoisonBreath : public FireBreathSimple
{
public:
    void SetDetails(const Json&) override;

protected:
    void Impact() override;

private:
    double ChanceFor(std::int32_t dexterity) const; // 0 to 1

    std::vector<std::int32_t> dexterities; // ascending, with a chance in percent from each on
    std::vector<std::int32_t> chances;
    Ref<EffectDef> poison;
};

class ColdBreathSimple : public FireBreathSimple
{
public:
    ColdBreathSimple();
    void SetDetails(const Json&) override;
};

}
