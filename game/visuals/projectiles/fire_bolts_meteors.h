#pragma once

#include "engine/core/simple_timer.h"
#include "game/names.h"
#include "game/visuals/projectiles/simple_projectiles.h"

namespace game
{

struct SwellingBoltLook {
    std::string_view Graphic;
    std::string_view Impact;
    float Speed = 1200;
    std::int32_t Flame = 0; // a second graphic, which joins it halfway
    float FlameScale = 1;
    // Properties of the hero's skin, with graphics to use instead. They count only together.
    Symbol SkinGraphic;
    Symbol SkinImpact;
};

// Grows to twice its size on its way.
class SwellingBolt : public SimpleProjectile
{
public:
    explicit SwellingBolt(const SwellingBoltLook&);
    void SetDetails(const Json&) override;

protected:
    void Show() override;
    void Hide() override;
    void UpdateMove(float val) override;

private:
    const SwellingBoltLook look;
    Ref<engine::Drawable> flame; // none in headless parties
};

// Shakes the screen.
class Fireball : public SwellingBolt
{
public:
    Fireball();

protected:
    void MoveComplete() override;
};

// Its details can set its speed.
class Firebolt : public SwellingBolt
{
public:
    Firebolt();
    void SetDetails(const Json&) override;
};

// From the upper edge onto the middle of a monster.
class SacredFlame : public SimpleProjectile
{
public:
    SacredFlame();

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
};

// Marks constructs, which then take more damage.
class TekvarLightningBolt : public SimpleProjectile
{
public:
    TekvarLightningBolt();

protected:
    void ImpactComplete() override;
};

// A hero's skin may replace it.
class MinuteMeteor : public SimpleProjectile
{
public:
    MinuteMeteor();
    void SetDetails(const Json&) override;
};

// Falls somewhere near its target.
class KruvMeteor : public SimpleProjectile
{
public:
    KruvMeteor();

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
};

// Four of them, of which the first to land deals the damage of all. It isn't seen itself.
class KruvMeteorSwarm : public Projectile
{
public:
    KruvMeteorSwarm();

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;

private:
    void FireMeteor();
    void MeteorLanded();

    std::array<engine::SimpleTimer, 4> starts;
    std::size_t landed = 0;
    bool hasStruck = false;
};

}
