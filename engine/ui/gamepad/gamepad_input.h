#pragma once

#include "engine/names.h"
#include "engine/ui/forward.h"

namespace engine
{

class GamepadInput : public base::Object
{
public:
    Vector2 LeftStick() const;
    Vector2 RightStick() const;
    Vector2 DPad() const;
    float LeftTrigger() const;
    float RightTrigger() const; // triggers 0 … 1
    Vector2 AnalogStickEngaged(GamepadAxis, GamepadAxisMode); // zero when it isn't
};

}
