#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/lines/striking_ray.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

struct WhipLook {
    std::string_view Graphic;
    float Width;
    float Time; // there and back
    float Bend = 0; // how far the whip leaves its start to the left
    bool Inverted = false;
};

// A band that lashes out beyond its target and comes back. ProjectileTable has them all.
class Whip : public Projectile
{
public:
    explicit Whip(const WhipLook&);
    void SetDetails(const Json&) override;

protected:
    float ComputeTimeToTarget(Vector2, Vector2) override { return look.Time; }
    void Show() override;
    void Hide() override;
    void UpdateMove(float val) override;

private:
    Vector2 SourcePosition() const;

    const WhipLook look;
    Ref<DrawablePath> band; // of this flight; none in headless parties
    float width = 0;
    Vector2 shootOffset;
    float driftStart = 0; // part of its time after which its ends move
    Vector2 startDrift; // in the whole time
    Vector2 endDrift;
};

// Grows beside its target. It only shows.
class VineWhip : public Projectile
{
public:
    VineWhip();
    void SetDetails(const Json&) override;
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
};

// A fist on a chain that drags a monster to the edge of the formation.
class FezzorkGrapplingFist : public Projectile
{
public:
    FezzorkGrapplingFist();
    void SetDetails(const Json&) override;

protected:
    void Show() override;
    void Hide() override;
    void UpdateMove(float val) override;
    void MoveComplete() override;
    void Finished() override;

private:
    void PullBack(float val);
    void LetGo();

    RayLook chainLook;
    Ref<StrikingRay> chain; // of this flight; none in headless parties
    Weak<Monster> grabbed;
};

}
