#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Each monster that his ability lets explode adds stacks to the key. A new area takes a part of them.
class TeodrinQuessanSynergyHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void MonsterWillExplode(Hero&, Monster&);
    void UpdateMaximum();
    double PartThatStays() const; // at the next area
    void AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to);
    void AreaSeconds(ActiveCampaignData&, std::int32_t area, std::int32_t seconds);
    void AreasCompleted(ActiveCampaignData&, std::int32_t from, std::int32_t to, std::int32_t count);
};

}
