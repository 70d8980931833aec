#pragma once

#include "engine/core/simple_timer.h"
#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// A bolt that stays for a moment after the hit.
class LingeringBolt : public Projectile
{
protected:
    void MoveComplete() override;
    void EndIn(float seconds);

private:
    engine::SimpleTimer linger;
};

struct LightningLook {
    std::vector<std::string> Segments;
    std::string Hit; // an animation on the target; none
    float MinSegment = 50; // least length of a segment
    bool Trail = false;
};

// A line that flashes between both.
class LightningBolt : public LingeringBolt
{
public:
    explicit LightningBolt(LightningLook);

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    void Show() override;
    void Hide() override;
    void UpdateMove(float val) override;
    void ShowLine();
    void ShowHit();
    virtual Vector2 HitPlace() const;

    LightningLook look;
    Ref<SegmentedLine> line; // both: none in headless parties
    Ref<engine::Drawable> hit;
};

struct ClapLook {
    std::string_view Shoot;
    std::string_view Hit;
    float Time = 0.1f; // until the damage, in seconds
    std::optional<Vector2> HitOffset; // the usual one; none: always on the target
};

// An animation where it was fired, and another on the target.
class Clap : public LingeringBolt
{
public:
    explicit Clap(const ClapLook&);

protected:
    float ComputeTimeToTarget(Vector2, Vector2) override { return look.Time; }
    void Show() override;
    void Hide() override;
    void UpdateMove(float val) override;

private:
    Vector2 HitPlace() const;

    const ClapLook look;
    Ref<engine::Drawable> shoot; // both: none in headless parties
    Ref<engine::Drawable> hit;
};

// Stuns before it hurts.
class ShockingGrasp : public Clap
{
public:
    ShockingGrasp();
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;
};

}
