#pragma once

#include "engine/names.h"
#include "engine/ui/forward.h"

namespace engine
{

enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;

using GamepadElements = std::vector<IGamepadElement*>;

// A dialog, panel or screen that takes the gamepad as a whole.
class IGamepadElementOwner : public base::Interface
{
public:
    virtual GamepadElements GetAllGamepadElements() const; // also asked before each move of the selection
    virtual IGamepadElement* GetDefaultGamepadElement() const; // selected first, unless it remembers another
    virtual bool OnGamepadOwnerButton(GamepadButton, GamepadButtonMode);
    // True when used; an unused left-stick impulse moves the selection.
    virtual bool OnGamepadOwnerAxis(GamepadAxis, GamepadAxisMode, Vector2);
    // The owner with the highest priority has the gamepad. Dialog unless overridden; owners on the screen itself have
    // Default. Dialogs of the over layer come before the others by themselves.
    virtual GamepadPriority GetGamepadPriority() const;
};

}
