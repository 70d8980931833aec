#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The monster takes no damage, but is attacked all the same, until it is pushed back, stunned or slowed.
class MonsterInvulnerableUntilConditionMet : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void PushedBack(ActiveCampaignData&, Monster&);
    void StunChanged(ActiveCampaignData&, Monster&, IEffectSource*, MonsterStunState);
    void SlowStacksChanged(ActiveCampaignData&, Monster&, std::int32_t stacks);
    void End(const Monster&); // if it is this one

    std::vector<Ref<Effect>> protection;
};

}
