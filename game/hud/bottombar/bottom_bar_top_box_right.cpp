/*
 * Gives the right corner its bumper and trigger and starts it with the mode off; the trigger reads
 * MENU in either state.
 */
#include "game/hud/bottombar/bottom_bar_top_box_right.h"

#include "engine/core/gamepad_button.h"

namespace game
{

BottomBarTopBoxRight::BottomBarTopBoxRight(OstvarsGameController* controller)
    : BottomBarTopBox(
          controller, Side::Right, engine::GamepadButton::RightBump, "ATTACK MODE", engine::GamepadButton::RightTrigger)
{
    SetSelected(false);
}

std::string BottomBarTopBoxRight::TriggerName(bool) const
{
    return "MENU";
}

}
