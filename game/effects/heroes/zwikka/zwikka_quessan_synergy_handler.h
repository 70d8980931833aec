#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Its key gains stacks every second, as many as the party's highest area allows. A new area takes a part of them.
class ZwikkaQuessanSynergyHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void UpdateMaximum();
    void SecondsPassed(std::int32_t);
    void AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to);
    void OfflineSeconds(ActiveCampaignData&, std::int32_t area, std::int32_t seconds);
    void OfflineAreas(ActiveCampaignData&, std::int32_t from, std::int32_t to, std::int32_t count);
    float PartKept() const; // in a new area

    engine::SimpleTimer ticker;
};

}
