#pragma once

#include "engine/names.h"
#include "engine/ui/forward.h"

namespace engine
{

enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;

using GamepadElements = std::vector<IGamepadElement*>;

// Dialogs, panels, screens. using GamepadElements = vector<IGamepadElement>.
class IGamepadElementOwner : public base::Interface
{
public:
    virtual GamepadElements GetAllGamepadElements() const; // asked whenever it becomes active or is refreshed
    virtual IGamepadElement* GetDefaultGamepadElement() const; // selected first, unless it remembers another
    virtual bool OnGamepadOwnerButton(GamepadButton, GamepadButtonMode);
    // True when used; an unused left-stick impulse moves the selection.
    virtual bool OnGamepadOwnerAxis(GamepadAxis, GamepadAxisMode, Vector2);
    // Unless overridden GamepadPriority::Dialog. Only these differ: OfflineProgressDialog, SoftResetScreen,
    // TutorialController, WelcomeBackNotification, the cinematic popups, and with Default the console battle screen,
    // JukeBox, the collections' achievement panel, the gamepad test screen.
    virtual GamepadPriority GetGamepadPriority() const;
};

}
