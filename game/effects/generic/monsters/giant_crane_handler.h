#pragma once

#include "game/effects/generic/party_ride_handler.h"

namespace game
{

// The party rides on a giant crane.
class GiantCraneHandler : public PartyRideHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;
    Vehicle GetVehicle() const override;
    void AreaBegins() override;
};

}
