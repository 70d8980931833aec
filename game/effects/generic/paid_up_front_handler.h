#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class PaidUpFrontHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(bool shortForm) const;
    // Percent for all gold that was collected so far.
    static double GetBuffFromCollectedGold(ActiveCampaignData&, double increasePerMagnitude);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
