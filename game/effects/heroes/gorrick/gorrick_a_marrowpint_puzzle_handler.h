#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Counts how often the stacks of one of the hero's upgrades come to their maximum soon after a change of the area.
class GorrickAMarrowpintPuzzleHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void AreaChanged();
    void StacksChanged(ActiveCampaignData&, EffectStacks&);

    engine::SimpleTimer inTime;
    std::int64_t lastStacks = 0;
};

}
