#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation.h"
#include "game/visuals/forward.h"

namespace game
{

struct LeapOptions {
    std::optional<std::int32_t> JumpSequence;
    std::optional<std::int32_t> FollowAnimation; // after the jump sequence, unless that repeats
    bool RepeatAnimation = false;
    bool ShowBlur = false;
    bool ShowDust = false;
    float Delay = 0; // seconds
    float StartPercent = 0; // what Ease runs through, 0 to 1
    float EndPercent = 1;
    engine::SimpleTween::TweenFunction Ease = nullptr; // none: linear
    bool FlipWithDirection = true;
    bool FlipDust = false;
};

// Moves a figure on an arc. It is no attack.
//
//     character.SetAnimation(character.GetAnimation<FormationCharacterAnimationLeap>());
//     character.GetAnimation<FormationCharacterAnimationLeap>()->Start(to, 3000, 100, Bind<&X::Landed>(this));
class FormationCharacterAnimationLeap : public FormationCharacterAnimation
{
public:
    explicit FormationCharacterAnimationLeap(FormationCharacter&);
    // After SetAnimation. Gives the seconds of the leap, without the delay. The callback tells whether it has arrived.
    float Start(Vector2 end, float speed, float height, Callback<void(bool finished)>, const LeapOptions& = {});
    using FormationCharacterAnimation::Start;
    void Pause() override;
    void Resume() override;

protected:
    void Deactivate(bool finished) override;

private:
    void Leap(float seconds);
    void Move(float part);

    LeapOptions options;
    Vector2 from;
    Vector2 to;
    float height = 0;
    std::int32_t originalSequence = 0;
    engine::SimpleTimer delayTimer;
    engine::SimpleTween jumpTween;
    Ref<BlurLine> blur; // none before the first
};

// Companions come from beyond the left edge and leave there.
enum class CompanionWay { AtOnce, Leaping };
void ShowCompanion(FormationCharacter&, CompanionWay);
void SendCompanionAway(FormationCharacter&, Callback<void(bool arrived)>); // hide it then
void HideCompanion(FormationCharacter&);
void RestoreCompanion(FormationCharacter&); // as his hero's definition and skin show him without abilities

}
