/*
 * A switch that keeps its logical state apart from the position its animation has reached.
 */
#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Chooses between two views; its knob slides.
class FlipSwitch : public engine::Drawable
{
public:
    FlipSwitch();
    bool State() const { return state; }
    void Toggle();
    // Called with the new state when the slide starts, not when it ends.
    Callback<void(bool)> OnToggle;

private:
    void Show(float part); // 0 is off

    Ref<engine::Drawable> offTrack;
    Ref<engine::Drawable> onTrack;
    Ref<engine::Drawable> knob;
    Ref<engine::Drawable> offText;
    Ref<engine::Drawable> onText;
    engine::SimpleTween slide;
    bool state = false;
    // Between 0 and 1; the next slide starts from here.
    float shown = 0;
};

}
