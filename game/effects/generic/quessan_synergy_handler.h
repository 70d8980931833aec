#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Base of the abilities whose stacks join the synergy of the Quessan heroes. They are those of another key of the
// effect. Their maximum grows with the party's highest area, and a new area takes a part of them.
class QuessanSynergyHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    EffectStacks* SynergyStacks() const; // or none
    void AddStacks(std::int32_t);
    virtual std::int32_t StacksInTime(std::int32_t seconds) const = 0; // that weren't played

private:
    void UpdateMaximum();
    void AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to);
    void AreaSeconds(ActiveCampaignData&, std::int32_t area, std::int32_t seconds);
    void AreasCompleted(ActiveCampaignData&, std::int32_t from, std::int32_t to, std::int32_t count);
    void LoseStacks(std::int32_t areas);
};

}
