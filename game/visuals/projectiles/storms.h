#pragma once

#include "engine/core/simple_timer.h"
#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

struct StormLook {
    std::vector<std::string> Drops;
    std::string_view Burst; // where a drop hits the ground, and at the end where it rains from
    float BurstScale = 1;
    Vector2 LastBurstOffset;
    std::int32_t LastShake = 10;
    float LastShakeTime = 0.4f; // seconds
};

// Rains on its target until it has come down, or for as long as that would take. The damage comes in even steps, not
// with the drops: there are none in headless parties.
class Storm : public Projectile
{
public:
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

protected:
    Storm(StormLook, std::int32_t damageSteps);
    void AddTrail() override;
    void UpdateMove(float val) override;
    void MoveComplete() override;
    void AddBurst(Vector2 at, std::string_view graphic, float scale = 1);

    StormLook look;
    bool comesDown = true;
    bool shakes = true;

private:
    void DealUntil(float part);

    const std::int32_t damageSteps;
    std::int32_t dealt = 0; // steps
    engine::SimpleTimer ending;
};

// A column of fire.
class FlameStrike : public Storm
{
public:
    FlameStrike();

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    Ref<ParticleSystem> MakeTrail() const override;
};

// A fireball from the upper right, which hits at once, and the flames that follow it.
class SkyFireball : public Storm
{
public:
    SkyFireball();

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    Ref<ParticleSystem> MakeTrail() const override;
    void Show() override;
    void Hide() override;
    void UpdateMove(float val) override;

private:
    Ref<engine::Drawable> fireball; // while it flies; none in headless parties
    bool hasStruck = false;
};

// Ends with another hit, of the whole damage.
class LongStorm : public Storm
{
public:
    void SetDetails(const Json&) override;

protected:
    explicit LongStorm(StormLook);
    void MoveComplete() override;
    void Start(Vector2 emitter, Vector2 from); // lasts as long as the way from `from` to the target
    Ref<ParticleSystem> MakeTrail() const override;

    float percent = 1; // of its usual time, with as many drops
};

class IceStorm : public LongStorm
{
public:
    IceStorm();
    void SetDetails(const Json&) override;

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    Ref<ParticleSystem> MakeTrail() const override;

private:
    bool isEnemyAttack = false; // the storm comes from the right
};

// Cannonballs, on the whole side of the monsters.
class RaidingParty : public LongStorm
{
public:
    RaidingParty();
    void SetDetails(const Json&) override;

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    Ref<ParticleSystem> MakeTrail() const override;

private:
    Rect Field() const; // between the formation and the right edge

    float spawnRotation = 0;
    bool ignoreTint = false;
};

}
