#pragma once

#include "engine/display/node/display_tree.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The party rides on something: the heroes stand, the land passes, and they stay where they are from area to area.
class PartyRideHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;
    struct Vehicle {
        std::int32_t Graphic;
        Vector2 Place;
    };
    virtual Vehicle GetVehicle() const = 0;
    virtual void AreaBegins() { } // called for each new area, and for the present one when the ride begins

private:
    void StandInTransitions();
    void RunInTransitions();
    void StayInTransition(Callback<void()> done);
    void StayVisible();

    Ref<engine::Drawable> vehicle;
};

}
