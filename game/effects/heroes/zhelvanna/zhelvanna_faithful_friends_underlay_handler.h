#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class ZhelvannaRageHandler;

// Marks the slots of the heroes whom the effect reaches. The marks pulse while Zhelvanna rages.
class ZhelvannaFaithfulFriendsUnderlayHandler : public BaseActiveEffectKeyHandler
{
public:
    void RefreshOverlays();

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void RefreshSoon();
    void EffectDataChanged(ActiveCampaignData&, Effect&);
    void RemoveOverlays();
    void RageUpdated(ZhelvannaRageHandler&, bool raging);
    void Pulse(float elapsed);

    std::vector<FormationSlot*> marked;
    engine::SimpleTimer refresh;
    bool raging = false;
    float pulsed = 0; // seconds
};

}
