#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/names.h"

namespace game
{

// A damage counter: it rises, waits for more damage, swells with each addition, and leaves. Its owner pools it and gets
// it back by ReturnToPool. Nothing in the game makes one yet.
class HeroDamageText : public base::Object
{
public:
    HeroDamageText();
    void Play(double damage, Color, Vector2, engine::Drawable* parent);
    void Play(std::string_view, Color, Vector2, engine::Drawable* parent); // without a parent it is over at once
    void AddDamage(double);
    void UpdateText(std::string_view);
    void SetPosition(float x, float y, float z);
    bool IsFinished() const { return state == State::Inactive || state == State::Exit; }
    engine::Drawable& Clip() const { return *holder; }
    Callback<void(HeroDamageText&)> ReturnToPool;

private:
    enum class State { Inactive, Enter, Idle, Exit };

    void SetText(std::string_view);
    void Idle();
    void Exit();
    void Bump();
    void Bumped();
    void GrowScale();
    void Finished();
    void Rise(float y);
    void Scale(float to);
    void Fade(float alpha);
    void Swell(float part);

    const Ref<engine::Drawable> holder;
    const Ref<engine::Drawable> text;
    engine::SimpleTween yTween;
    engine::SimpleTween scaleTween;
    engine::SimpleTween alphaTween;
    engine::SimpleTimer idleTimer;
    State state = State::Inactive;
    Vector2 start;
    double damage = 0;
    float currentScale = 0.5f;
    bool isBumping = false;
};

}
