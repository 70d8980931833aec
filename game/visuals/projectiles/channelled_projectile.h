#pragma once

#include "game/battle/heroes/crit_instance.h"
#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// Held on its target for a time, and deals its damage in steps meanwhile: rays, breaths, sprays. A target that the
// whole attack kills falls with the last step; if others kill it before, the rest only counts in the measures.
class ChannelledProjectile : public Projectile
{
public:
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    void MoveComplete() final;
    void ImpactComplete() final { } // the projectile goes on
    virtual void Arrived() { } // UpdateMove(1) follows in each pass

    bool travels = true; // false: it begins on its target
    bool killsAtTheEnd = true; // false: the steps are equal, whatever health the target has
    float beamTime = 1;
    std::int32_t damageLoops = 20;

private:
    void PrepareDamage();
    void Hold(float elapsed);
    void DealStep();
    void CountRest();

    float held = 0; // seconds
    std::int32_t dealt = 0; // steps
    Quad realAmount; // of all
    float shareToKill = 1;
    std::optional<CritInstance> crit;
};

}
