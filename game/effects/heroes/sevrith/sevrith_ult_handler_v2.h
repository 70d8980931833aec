#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// For some time after Sevrith's ultimate she is stronger, and whenever another damage dealer attacks, she may, too.
class SevrithUltHandlerV2 : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override { EndBuffs(); }

private:
    void HeroAttackStarted(ActiveCampaignData&, Hero&);
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void EndBuffs();

    engine::SimpleTimer timer;
};

}
