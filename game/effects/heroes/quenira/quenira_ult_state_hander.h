#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// After her ultimate she is without her sword for a while, and some keys of the effect act.
class QueniraUltStateHander : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void GetSwordBack();

    engine::SimpleTimer timer;
};

}
