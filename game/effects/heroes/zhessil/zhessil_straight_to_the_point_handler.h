#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When the others have killed enough monsters, she has done the area's quest.
class ZhessilStraightToThePointHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void StacksMaxed(ActiveCampaignData&, EffectStacks&);
};

}
