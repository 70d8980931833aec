/*
 * Declares a death in which a second monster does the killing; its stages run in turn, driven by
 * one timer and one tween.
 */
#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "game/battle/monsters/monster_death_animation_handler.h"

namespace game
{

// Another monster leaps at it and strikes it down, then dies too.
class MonsterDeathOtherMonsterMurder : public MonsterDeathAnimationHandler
{
public:
    void Deactivate() override;

private:
    void GoInternal() override;
    void StartJump();
    void StartAttack();
    void PlayDeath();
    void BothDie();
    void After(float seconds, void (MonsterDeathOtherMonsterMurder::*next)());

    // Weak, as the murderer can vanish before the scene is over.
    Weak<Monster> murderer;
    Vector2 from;
    Vector2 to;
    engine::SimpleTimer waitTimer;
    engine::SimpleTween jumpTween;
};

}
