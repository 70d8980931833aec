#pragma once

#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// Raises a wall in front of its target, which holds all monsters that come to it. Those who stand there are pushed back
// and hurt. Only for a hero's attack.
class WallOfStone : public Projectile
{
public:
    WallOfStone();
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    float ComputeTimeToTarget(Vector2, Vector2) override;
    void UpdateMove(float val) override;
    void MoveComplete() override;
    virtual Ref<Aftermath> MakeWall(HeroAttackInstance&);

    float buildTime = 0; // seconds until it stands

private:
    void Build(); // once

    Weak<Aftermath> standing; // one at a time
    bool isBuilt = false;
};

// Skeletons build it. As long as it stands they strengthen the party, and the account counts the monsters that fall.
class WallOfStoneSkeletons : public WallOfStone
{
public:
    WallOfStoneSkeletons();

protected:
    void Show() override;
    Ref<Aftermath> MakeWall(HeroAttackInstance&) override;

private:
    Weak<Aftermath> builders; // of the last wall
};

}
