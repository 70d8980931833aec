#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/simple_projectiles.h"

namespace game
{

// Plays an animation, if it has one, on each monster of an area when it strikes, as high as the impact on its target.
class AreaSpell : public SimpleProjectile
{
public:
    AreaSpell(const SimpleProjectileLook&, std::string_view clip);

protected:
    void Impact() override;
    virtual std::string Clip() const { return std::string(clip); }
    virtual bool MarksTarget() const { return false; } // also if the attack doesn't list it

private:
    const std::string_view clip;
};

// An arrow with a green trail.
class AcidArrow : public AreaSpell
{
public:
    explicit AcidArrow(std::string_view clip = {});
    void SetDetails(const Json&) override;

protected:
    Ref<ParticleSystem> MakeTrail() const override;
};

class CircleOfDeath : public AreaSpell
{
public:
    CircleOfDeath();

protected:
    bool MarksTarget() const override { return true; }
};

// Flies on through its target, and strikes at the end.
class PiercingSpell : public AreaSpell
{
protected:
    PiercingSpell(const SimpleProjectileLook&, std::string_view clip, float reach);
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    void UpdateMove(float val) override;

private:
    const float reach;
};

// A hero's skin may replace its looks.
class Impale : public PiercingSpell
{
public:
    Impale();
    void SetDetails(const Json&) override;

protected:
    std::string Clip() const override;
};

class SkullCarvedArrow : public PiercingSpell
{
public:
    SkullCarvedArrow();
};

// Spins, and strikes at once where it leaves the screen.
class TorskaldHammer : public PiercingSpell
{
public:
    TorskaldHammer();
    void SetDetails(const Json&) override;

protected:
    void UpdateMove(float val) override;
    void MoveComplete() override;

private:
    bool hasStruck = false;
};

// Comes down on its target, and rises again.
class VorzakChillTouch : public SimpleProjectile
{
public:
    VorzakChillTouch();

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    void UpdateMove(float val) override;
    void MoveComplete() override;
    void ImpactComplete() override { } // the spell has to rise first
    Ref<ParticleSystem> MakeTrail() const override;

private:
    void Touch(); // once

    bool hasTouched = false;
};

// Draws particles into its target. It withers plants, and does nothing to what doesn't live.
class Blight : public Projectile
{
public:
    Blight();

protected:
    float ComputeTimeToTarget(Vector2, Vector2) override;
    void UpdateMove(float val) override;
    void Impact() override;
    void AddTrail() override;
    Ref<ParticleSystem> MakeTrail() const override;
};

}
