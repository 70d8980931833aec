#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/play_with_callback.h"
#include "game/battle/monsters/monster_death_animation_handler.h"

namespace game
{

// Morivex flies across the screen and strikes it down in passing.
class MonsterDeathMorivexKillsMonster : public MonsterDeathAnimationHandler
{
public:
    void Deactivate() override;

private:
    class Flight;

    void GoInternal() override;
    void Strike();
    void PlayWarp(std::int32_t graphicID);
    void Vanish();

    Ref<Flight> flight; // until it strikes
    Vector2 start;
    Vector2 end;
    float speed = 0; // a second
    bool onStage = false; // the monster is still there
    engine::SimpleTimer vanishTimer;
    engine::ManagedAnimationCallbackSet plays;
};

}
