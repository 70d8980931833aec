#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// Locks and unlocks slots as the rules' LockedSlots say, whenever the area changes.
class LockedSlotActiveGameChange : public base::Object, public IActiveGameChange
{
public:
    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override; // slots stay as they are

private:
    void AreaChanged(ActiveCampaignData&);

    base::Subscriptions listen;
};

}
