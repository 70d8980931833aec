#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/formation/forward.h"
#include "game/names.h"

namespace game
{

// Shows how a hero is dragged to another slot, again and again: a finger takes his picture there.
// Nothing in the game makes one yet.
class FormationFingerDragAnimation : public engine::Drawable
{
public:
    FormationFingerDragAnimation();
    void Init(FormationSlot& from, FormationSlot& to); // ends a running animation
    void Start();
    void Stop();
    bool Active() const { return step >= 0; }

private:
    struct Step {
        float seconds; // 0: nothing moves
        float wait; // after it
        void (FormationFingerDragAnimation::*begin)();
        void (FormationFingerDragAnimation::*move)(float part);
        void (FormationFingerDragAnimation::*end)();
    };
    static const Step steps[8];

    void Begin(std::int32_t next);
    void Ended();
    void Play(float part);

    void Appear();
    void Come(float part);
    void Press(float part);
    void TakeHero();
    void Lift(float part);
    void Carry(float part);
    void PutDown(float part);
    void LightUp();
    void Release(float part);
    void DropHero();
    void Vanish(float part);
    void MoveBoth(Vector2 way);

    FormationSlot* from = nullptr; // slots live as long as their formation, which owns this
    FormationSlot* to = nullptr;
    const Ref<engine::Drawable> finger;
    const Ref<engine::Drawable> ghost; // the hero's picture
    Vector2 fingerStart; // where the step began
    Vector2 ghostStart;
    std::int32_t step = -1;
    engine::SimpleTween tween;
    engine::SimpleTimer timer;
};

}
