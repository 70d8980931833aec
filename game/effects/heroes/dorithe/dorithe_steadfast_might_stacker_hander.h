#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Stacks of another key: the most monsters that have attacked her at once in this area, and the greatest power boost
// of any.
class DoritheSteadfastMightStackerHander : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void BeginAnew();
    void AttackersChanged(ActiveCampaignData&, Hero*, FormationSlot&, std::int32_t count);
    void PowerChanged();
    void ShowStacks();

    std::int32_t mostAttackers = 0;
    std::int32_t greatestBoost = 0;
};

}
