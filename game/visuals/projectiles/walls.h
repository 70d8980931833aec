#pragma once

#include "engine/display/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// A wall that an attack has raised: it acts on the monsters who come to it. The scenery stands still meanwhile.
class RaisedWall : public Aftermath
{
protected:
    RaisedWall(HeroAttackInstance&, Ref<BackgroundEffectRegion>, Vector2 place, bool relativeToBackground);
    void Ended() override;

    const Ref<BackgroundEffectRegion> region;
};

// A wall as the details describe it. It is raised only for a hero's attack, and stands on when this has arrived.
class Wall : public Projectile
{
public:
    Wall();
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

protected:
    float ComputeTimeToTarget(Vector2, Vector2) override; // until it is built
    void UpdateMove(float) override { }
    void MoveComplete() override { Finished(); }
    bool disintegrates = false;

private:
    Weak<RaisedWall> standing; // one at a time
};

// May kill at once whom it hits hard enough.
class DisintergratingWall : public Wall
{
public:
    DisintergratingWall() { disintegrates = true; }
};

}
