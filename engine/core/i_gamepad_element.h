#pragma once

#include "engine/names.h"

namespace engine
{

class Drawable;
enum class GamepadAxis;
enum class GamepadAxisMode;
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;

// Base of everything that can be selected with a gamepad.
class IGamepadElement : public base::Interface
{
public:
    // A ring surrounds what is selected. False: the manager sets the node's Highlight, too. Not overridden: true.
    virtual bool OnGamepadSelectionChanged(bool selected);
    // True when it used the input; else its owner gets it.
    virtual bool OnGamepadButton(GamepadButton button, GamepadButtonMode mode);
    virtual bool OnGamepadAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 vector);
    // False: the stick passes it by, since its owner presses it with a button that it shows.
    virtual bool CanBeSelected() const { return true; }
    // The part that the focus ring surrounds; null: the whole node.
    virtual const Drawable* RingedPart() const { return nullptr; }
};

}
