#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/lines/striking_ray.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// Grows to its target and stays on it for a while; the damage comes at the end.
class Beam : public Projectile
{
public:
    void SetDetails(const Json&) override;

protected:
    void Show() override;
    void Hide() override;
    void UpdateMove(float val) override;
    void MoveComplete() override;
    void Finished() override;
    virtual void Stay(float part); // of its time on the target, from 0 to 1
    virtual void ShowHit();

    Ref<StrikingRay> ray; // of this flight; none in headless parties
    bool hasStruck = false; // in this flight
    float zOffset = 1;

private:
    RayLook look;
    float beamTime = 1;
};

// A beam whose end goes on from the target; the damage comes halfway.
class MovingBeam : public Beam
{
public:
    void SetDetails(const Json&) override;

protected:
    void Stay(float part) override;
    void ShowHit() override;

private:
    Vector2 movement;
    bool hitStaysOnTarget = false;
};

// Glows for some time, and hits when it arrives.
class LightBeam : public Projectile
{
public:
    LightBeam();
    void SetDetails(const Json&) override;

protected:
    void Show() override;
    void Hide() override;
    Ref<ParticleSystem> MakeTrail() const override;
    void UpdateMove(float val) override;
    void MoveComplete() override;

private:
    Ref<GlowingBeam> glow; // of this flight
    float duration = 2;
    bool forceHorizontal = false;
};

}
