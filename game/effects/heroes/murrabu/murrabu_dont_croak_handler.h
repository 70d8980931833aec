#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Gives a part of the health that he has as a spirit.
class MurrabuDontCroakHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void AmountChanged(EffectKeyCollection& holder);
    void MaxHealthChanged(ActiveCampaignData&, Hero&);
    void UpdateSoon();
    void Update();

    engine::SimpleTimer soon; // one update for many changes
    bool updating = false;
};

}
