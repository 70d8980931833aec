#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/play_with_callback.h"
#include "game/battle/monsters/monster_death_animation_handler.h"

namespace game
{

// A giant tentacle slams down on it and drags it off, while two others rise in front and behind.
class MonsterDeathUlgrathmorTentacle : public MonsterDeathAnimationHandler
{
public:
    void Deactivate() override;

private:
    void GoInternal() override;
    void ShowTentacles(float slamTime);
    void Slammed();
    void DragOff();
    void Done();

    const Ref<engine::Drawable> killing = New<engine::Drawable>();
    const Ref<engine::Drawable> front = New<engine::Drawable>();
    const Ref<engine::Drawable> back = New<engine::Drawable>();
    engine::SimpleTween slam;
    engine::SimpleTween drag;
    engine::SimpleTween frontTween;
    engine::SimpleTween backTween;
    engine::SimpleTimer waitTimer;
    engine::ManagedAnimationCallbackSet plays;
    float dragTo = 0; // x
};

}
