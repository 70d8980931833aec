#pragma once

#include "game/defs/battle/overlay_def.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The blessing is the effect's first key. This shows whom it reaches, and counts areas that everybody completes with
// it.
class RuskelValdrunOfFessaliHandlerV2 : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void UpgradePurchased(ActiveCampaignData&, UpgradeDef&);
    void AreaCompleted(ActiveCampaignData&, AreaLevel&);
    void AreaCompletedOffline(ActiveCampaignData&, AreaLevel&);
    void CountArea();
    void MarkSlots();
    bool IsBlessed(Hero*) const;

    OverlayDef mark;
    std::vector<FormationSlot*> marked;
    std::int32_t lastOfflineArea = 0; // until AreaCompleted reports one
};

}
