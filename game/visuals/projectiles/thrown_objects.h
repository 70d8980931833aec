#pragma once

#include "engine/core/simple_timer.h"
#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

struct LobbedLook {
    std::int32_t Graphic = -1;
    std::string_view GraphicName; // instead of the id
    float Speed = 950;
    bool Trail = true;
    bool OfAnySize = true; // random size, and a star on landing
};

// Flies in a high arc and turns. ProjectileTable has them all.
class LobbedObject : public Projectile
{
public:
    explicit LobbedObject(const LobbedLook&);
    void SetDetails(const Json&) override;
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

protected:
    void UpdateMove(float val) override;

private:
    const bool ofAnySize;
    float rotationSpeed = 0; // degrees a second
};

// Runs in a zigzag that gets narrower.
class Squirrel : public Projectile
{
public:
    Squirrel();
    void SetDetails(const Json&) override;

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    void UpdateMove(float val) override;

private:
    float distance = 0; // to the target at the start
};

class UrchinThing : public Projectile
{
public:
    UrchinThing();
    void SetDetails(const Json&) override;

protected:
    void UpdateMove(float val) override;
    void SetRotation() override { }

private:
    float rotateSpeed = 0; // degrees in 1/60 s at the end of the flight
};

// Flies straight.
class BreakingBoulder : public Projectile
{
public:
    BreakingBoulder();

protected:
    void UpdateMove(float val) override;
};

class FlamingMudball : public Projectile
{
public:
    FlamingMudball();

protected:
    Ref<ParticleSystem> MakeTrail() const override;
    void UpdateMove(float val) override;
};

// Heavy: the screen shakes where it lands.
class DemonGrinderBall : public Projectile
{
public:
    DemonGrinderBall();
    void SetDetails(const Json&) override;

protected:
    void UpdateMove(float val) override;
    void MoveComplete() override;
    void SetHeight(); // in front of all while it is high up
};

// Falls from above the screen, and is pulled up again.
class WalkingStatueBoulder : public DemonGrinderBall
{
public:
    WalkingStatueBoulder();

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    void UpdateMove(float val) override;
    void MoveComplete() override;

private:
    void Retract();

    engine::SimpleTimer lie;
};

}
