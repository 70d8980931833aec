#pragma once

#include "game/battle/offline/i_offline_catch_up.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Counts completed areas up to a limit. When the adventure is begun anew the server turns them into stacks, which
// strengthen another key of the effect.
class QuoranceRebootExpertHandler : public BaseActiveEffectKeyHandler, public IOfflineCatchUp
{
public:
    void Init(EffectKey&) override;
    void CatchUp(const OfflineSpan&) override;

protected:
    void AddEffect() override;

private:
    void ShowStacks();
    std::int64_t AreasToCount() const; // until the limit; 0 while he is on the bench
    void AreaCompleted();
    void AreasSkipped(ActiveCampaignData&, std::int32_t from, std::int32_t to, std::int32_t total);
};

}
