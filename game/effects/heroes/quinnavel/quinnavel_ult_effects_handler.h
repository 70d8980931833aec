#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When the hero's ultimate has wound up, other keys of the effect act for a while.
class QuinnavelUltEffectsHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void PowerUp();
    void HeroBenched(ActiveCampaignData&, Hero&);
    void EndEffects();

    engine::SimpleTimer duration;
    std::vector<EffectKeyHandler*> applied;
};

}
