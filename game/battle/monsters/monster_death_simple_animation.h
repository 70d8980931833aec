#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "game/battle/monsters/monster_death_animation_handler.h"

namespace game
{

// Collapses: the figure plays its knocked-out pose.
class MonsterDeathSimpleAnimation : public MonsterDeathAnimationHandler
{
public:
    void Deactivate() override;

private:
    void GoInternal() override;
    void AnimationEnded(engine::Drawable&);
    void DoLoop(engine::Drawable&);

    std::optional<std::int32_t> loopFrame;
    bool onStage = false; // the monster is still there
    engine::SimpleTimer latestEnd; // of the animation
};

}
