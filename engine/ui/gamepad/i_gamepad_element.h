#pragma once

#include "engine/names.h"
#include "engine/ui/forward.h"

namespace engine
{

enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;

// What can be selected. Each has a default that returns false.
class IGamepadElement : public base::Interface
{
public:
    // True: it shows that itself; false: the manager sets the node's Highlight.
    virtual bool OnGamepadSelectionChanged(bool selected);
    virtual bool OnGamepadButton(GamepadButton, GamepadButtonMode);
    // True when it used the input; else its owner gets it.
    virtual bool OnGamepadAxis(GamepadAxis, GamepadAxisMode, Vector2);
};

}
