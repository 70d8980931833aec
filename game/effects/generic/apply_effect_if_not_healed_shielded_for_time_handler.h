#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Gives the hero another effect, except for some time after he was healed or shielded.
class ApplyEffectIfNotHealedShieldedForTimeHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void HeroHealed(ActiveCampaignData&, Hero&);
    void HeroShielded(ActiveCampaignData&, IEffectSource*, Hero&);
    void UpdateAmount();

    Ref<Effect> applied; // rests after he was healed
    engine::SimpleTimer timer;
};

}
