#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Monsters drop less gold: Shirvain keeps a part. Her bonus grows with the total that she has kept, which is a
// statistic of the account.
class PaidUpFrontHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(bool shortForm) const;
    // Percent for all gold that was collected so far.
    static double GetBuffFromCollectedGold(ActiveCampaignData&, double increasePerMagnitude);

protected:
    void AddEffect() override;

private:
    void MonsterGold(ActiveCampaignData&, Quad gold, std::int32_t& drops, Vector2 place);
    void DescriptionUpdated();
    Vector2 PickupPlace() const;

    bool updatesDescription = false; // by itself, which is no change of the ability
};

}
