#include "game/dialogs/dialog_panel.h"

#include "engine/ui/gamepad/gamepad_manager.h"

namespace game
{

engine::GamepadElements DialogPanel::GetAllGamepadElements() const
{
    return engine::GamepadManager::Instance().GetAllChildrenElements(const_cast<DialogPanel&>(*this));
}

}
