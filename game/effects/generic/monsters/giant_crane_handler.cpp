/*
 * Makes the background scroll on during a party ride, even while the area is inactive. The ride
 * itself is left to PartyRideHandler, which gets the graphic and position through GetVehicle.
 */
#include "game/effects/generic/monsters/giant_crane_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/background/paralax_background.h"

namespace game
{

void GiantCraneHandler::AddEffect()
{
    controller->GetArea().AllowAreaToPauseBackground = false;
    controller->GetArea().ScrollBackgroundWhenInactive = true;
    PartyRideHandler::AddEffect();
}

void GiantCraneHandler::RemoveEffect()
{
    // Both flags return to fixed values, not to those they had before AddEffect.
    controller->GetArea().AllowAreaToPauseBackground = true;
    controller->GetArea().ScrollBackgroundWhenInactive = false;
    PartyRideHandler::RemoveEffect();
}

PartyRideHandler::Vehicle GiantCraneHandler::GetVehicle() const
{
    return {SafeRead::Int(Data(), "graphic_id"_sym),
        {SafeRead::Float(Data(), "crane_pos_x"_sym), SafeRead::Float(Data(), "crane_pos_y"_sym)}};
}

void GiantCraneHandler::AreaBegins()
{
    controller->GetArea().GetParalaxBackground().SetSpeed(SafeRead::Float(Data(), "bg_scroll_speed"_sym));
}

}
