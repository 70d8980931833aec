#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Each hit on an electrified monster adds a stack to another key of the effect. A new area takes a part of them.
class YsvelQuessanSynergyHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    EffectStacks* SynergyStacks() const; // or none
    void MonsterHit(ActiveCampaignData&, Hero&, Monster&);
    void UpdateMaximum();
    void AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to);
    void AreaSeconds(ActiveCampaignData&, std::int32_t area, std::int32_t seconds);
    void AreasCompleted(ActiveCampaignData&, std::int32_t from, std::int32_t to, std::int32_t count);
    void LoseStacks(std::int32_t areas);
};

}
