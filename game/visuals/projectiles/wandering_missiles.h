#pragma once

#include "game/effects/forward.h"
#include "game/names.h"
#include "game/visuals/projectiles/swinging_path.h"
#include "game/visuals/projectiles/tinted_missile.h"

namespace game
{

// Swings out to one side before it finds its target.
class DrunkenMagicMissile : public TintedMissile
{
public:
    void SetDetails(const Json&) override;

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    float ComputeTimeToTarget(Vector2 start, Vector2 end) override;
    void UpdateMove(float val) override;
    Ref<ParticleSystem> MakeTrail() const override;

private:
    void TurnAlong(Vector2 way);

    SwingingPath path;
};

// A monster strikes a hero, and what it has drained flies back and heals it.
class MonsterLifeDrain : public DrunkenMagicMissile
{
public:
    void SetDetails(const Json&) override;
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

protected:
    void Impact() override;
    void ImpactComplete() override { } // the missile flies on

private:
    Ref<MonsterTarget> drainer; // this life of the monster; none if another source fired it
    Quad healAmount;
    float healPercent = 0; // instead of the amount
    Ref<SaveThrowInfo> saveThrow; // or none
};

}
