#pragma once

#include "engine/core/simple_timer.h"
#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// The properties of a plain projectile.
struct SimpleProjectileLook {
    float Speed = 2200;
    std::int32_t Graphic = -1;
    std::string_view GraphicName; // instead of the id
    bool BlurLine = false;
    bool Trail = true;
    std::int32_t ImpactGraphic = -1;
    std::string_view ImpactGraphicName;
    float ImpactOffsetY = 0;
    bool KeepsImpact = false; // whatever the details say
    Vector2 ScaleFrom = {1, 1}; // of the graphic, at the start and at the end of the flight
    Vector2 ScaleTo = {1, 1};
    float Height = 1; // of the whole
};

// Arrows, spears, bolts: only their looks differ. ProjectileTable has them all.
class SimpleProjectile : public Projectile
{
public:
    explicit SimpleProjectile(const SimpleProjectileLook&);
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

protected:
    void UpdateMove(float val) override;

private:
    void SetImpact();
    void ScaleGraphic(float val);

    const SimpleProjectileLook look;
};

// A missile whose graphic comes from the details, or from the hero's skin.
class HolyWeapon : public SimpleProjectile
{
public:
    HolyWeapon();
    void SetDetails(const Json&) override;
};

class DavrienneArrow : public SimpleProjectile
{
public:
    DavrienneArrow();
    void SetDetails(const Json&) override;
};

// Stays where it was fired, and strikes after a second.
class MindBlast : public SimpleProjectile
{
public:
    MindBlast();
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

protected:
    void UpdateMove(float) override { }
    void Finished() override;

private:
    engine::SimpleTimer blastTimer;
};

// All of its look comes from the details.
class GenericProjectile : public Projectile
{
public:
    void SetDetails(const Json&) override;
};

// A projectile that a hero sends back to the monster that has hit him, with the monster's own graphic.
class ReturnProjectile : public Projectile
{
public:
    void SetDetails(const Json&) override;
};

}
