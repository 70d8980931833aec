#pragma once

#include "engine/names.h"
#include "engine/ui/forward.h"

namespace engine
{

// The manager's events.
struct GamepadEventDispatcher {
    Event<void(IGamepadElementOwner*)> ChangeFocus; // the owner that has it now; below a tutorial what that explains
    Event<void(bool)> WheelShown;
    Event<void()> IgnoredButtonChanged; // see GamepadInput::Ignores
    Event<void(IGamepadElementOwner*, IGamepadElement* from, IGamepadElement* to)> OnSelectedElementChanged;
    Event<void(Vector2 by)> SelectedElementMoved; // on the screen: its list scrolls
};

}
