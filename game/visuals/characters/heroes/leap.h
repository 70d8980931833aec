#pragma once

#include "engine/core/simple_tween.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

struct LeapOptions {
    std::optional<std::int32_t> JumpSequence;
    std::optional<std::int32_t> FollowAnimation;
    bool RepeatAnimation = false;
    bool ShowBlur = false;
    bool ShowDust = false;
    float Delay = 0;
    float StartPercent = 0;
    float EndPercent = 1;
    engine::SimpleTween::TweenFunction Ease;
    bool FlipWithDirection = true;
};

class FormationCharacterAnimationLeap : public FormationCharacterAnimation
{
public:
    // After SetAnimation.
    float Start(Vector2 end, float speed, float height, Callback<void(bool finished)>, const LeapOptions& = {});
};

}
