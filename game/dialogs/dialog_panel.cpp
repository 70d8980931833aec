/*
 * Supplies a page's default gamepad elements by collecting them from its children.
 */
#include "game/dialogs/dialog_panel.h"

#include "engine/ui/gamepad/gamepad_manager.h"

namespace game
{

engine::GamepadElements DialogPanel::GetAllGamepadElements() const
{
    // The manager takes a non-const panel, hence the cast.
    return engine::GamepadManager::Instance().GetAllChildrenElements(const_cast<DialogPanel&>(*this));
}

engine::IGamepadElement* DialogPanel::GetDefaultGamepadElement() const
{
    const engine::GamepadElements elements = GetAllGamepadElements();
    // A page without elements has no default.
    return elements.empty() ? nullptr : elements.front();
}

}
