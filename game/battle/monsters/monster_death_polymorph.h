#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "game/battle/monsters/monster_death_animation_handler.h"
#include "game/visuals/forward.h"

namespace game
{

// Vanishes in a burst of stars and smoke.
class MonsterDeathPolymorph : public MonsterDeathAnimationHandler
{
public:
    void Deactivate() override;

private:
    void GoInternal() override;
    void MakePoof();
    void StopPoof();

    Ref<ParticleSystem> poof; // made for the first death
    engine::SimpleTimer poofTimer;
    engine::SimpleTween fadeTween;
};

}
