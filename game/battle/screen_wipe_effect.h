#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// A dark box that crosses the screen from the left. A part of the party's AreaTransitioner.
class ScreenWipeEffect : public base::Object
{
public:
    explicit ScreenWipeEffect(OstvarsGameController&);

    // Stops where it covers the whole screen, tells, and waits there for ContinueWipe.
    void Start(float seconds, Callback<void()> halfway, Callback<void()> complete);
    void ContinueWipe();
    void Clear();

private:
    engine::Drawable& Layer() const;
    void PutOnTop();
    void TakeAway();
    void Move(float x);
    void MoveTo(float x, Callback<void()> done);
    void Halfway();
    void Complete();

    OstvarsGameController& controller;
    const Ref<engine::Drawable> box;
    engine::SimpleTween tween;
    engine::SimpleTimer delay;
    base::Subscriptions dialogs; // while it crosses
    float seconds = 0; // for half of the way
    Callback<void()> halfway;
    Callback<void()> complete;
};

}
