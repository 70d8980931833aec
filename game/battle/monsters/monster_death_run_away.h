/*
 * Declares a death by flight: a timer for the pause, then a tween along the line between two
 * stored points.
 */
#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "game/battle/monsters/monster_death_animation_handler.h"

namespace game
{

// Runs off the screen.
class MonsterDeathRunAway : public MonsterDeathAnimationHandler
{
public:
    void Deactivate() override;

private:
    void GoInternal() override;
    // The result is in the character layer's coordinates.
    Vector2 FindWayOut() const;
    void StartRun();

    Vector2 start;
    Vector2 target;
    engine::SimpleTimer waitTimer;
    engine::SimpleTween runTween;
};

}
