#pragma once

#include "game/effects/heroes/sabrael/sabrael_mask.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Monsters that Sabrael turns away from others add stacks to a buff, until the area changes.
class SabraelOrdersDemandHandlerV2 : public BaseActiveEffectKeyHandler
{
public:
    void HatredChanged(); // for the hatred, when its buffs begin or end

protected:
    void AddEffect() override;
    void RemoveEffect() override { mask.Hide(*this); }

private:
    void MonsterTurnedAway(ActiveCampaignData&, Monster&, const Set<std::int32_t>& heroIDs);
    void AreaChanged();
    EffectStacks* BuffStacks() const; // or none

    SabraelMask mask;
};

}
