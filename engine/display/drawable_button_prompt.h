#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

enum class GamepadButton : std::int32_t;

// Icon of the gamepad button that presses a DrawableButton, with a disc behind it that fills while it is held.
class DrawableButtonPrompt : public Drawable
{
public:
    static base::Ref<DrawableButtonPrompt> Make(); // the one of engine/ui/gamepad

    virtual void Init(GamepadButton button, std::int32_t size) = 0;
    virtual void SetEnabled(bool to) = 0;
    virtual void SetNeedsHold(bool to) = 0; // shows a ring round the icon
    // Nothing while it fills or is full. `onRepeat`: also for a press that only repeats a held one.
    virtual void StartHold(base::Callback<void()> full, bool onRepeat) = 0;
    virtual void StopHold() = 0; // empties the disc, unless it is full
    virtual void ResetHold() = 0;
};

}
