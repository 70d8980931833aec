/*
 * Gives the left corner its bumper and trigger and starts it with the mode on; the trigger's name
 * depends on whether the mode is selected.
 */
#include "game/hud/bottombar/bottom_bar_top_box_left.h"

#include "engine/core/gamepad_button.h"

namespace game
{

BottomBarTopBoxLeft::BottomBarTopBoxLeft(OstvarsGameController* controller)
    : BottomBarTopBox(
          controller, Side::Left, engine::GamepadButton::LeftBump, "FORMATION MODE", engine::GamepadButton::LeftTrigger)
{
    SetSelected(true);
}

std::string BottomBarTopBoxLeft::TriggerName(bool selected) const
{
    return selected ? "SELECT VALDRUN" : "ULTIMATES";
}

}
