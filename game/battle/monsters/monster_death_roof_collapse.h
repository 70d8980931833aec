/*
 * Declares a death made of many falling rocks, whose timers and tweens are kept in groups so that
 * they can be cleared together.
 */
#pragma once

#include "engine/core/timer_group.h"
#include "engine/core/tween_group.h"
#include "engine/display/forward.h"
#include "game/battle/monsters/monster_death_animation_handler.h"

namespace game
{

// Is buried under falling rocks.
class MonsterDeathRoofCollapse : public MonsterDeathAnimationHandler
{
public:
    void Deactivate() override;

private:
    void GoInternal() override;
    void DropRock();
    void Fall(Ref<engine::Drawable> rock, std::int32_t bouncesLeft, float ground);
    void Bounce(Ref<engine::Drawable> rock, std::int32_t bouncesLeft, float ground);
    void FadeRock(Ref<engine::Drawable> rock);
    void GiveBack(engine::Drawable& rock);
    void DeathTimerDone();
    void Shake(float strength);

    std::vector<Ref<engine::Drawable>> rocks; // the visible rocks
    // Rocks not yet given back, including those still to drop.
    std::int32_t rocksLeft = 0;
    // Rocks that haven't begun to fade.
    std::int32_t rocksInMotion = 0;
    // True once the death actions have run and left the monster active.
    bool deathTimerDone = false;
    engine::TimerGroup timers;
    engine::TweenGroup tweens;
};

}
