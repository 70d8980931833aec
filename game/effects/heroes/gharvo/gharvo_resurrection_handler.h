#pragma once

#include "game/effects/heroes/gharvo/gharvo_charges.h"

namespace game
{

// Gharvo survives, and takes no damage until he has struck back.
class GharvoResurrectionHandler : public GharvoCharges
{
public:
    std::string GetChargesDescString() const { return DescribeCharges(); }

protected:
    void AddEffect() override;
    void RemoveEffect() override;
    bool Recharges() const override;

private:
    std::int32_t MaxCharges() const override;
    float RechargeTime() const override;
    void HeroDies(ActiveCampaignData&, Hero&, IEffectSource*, bool canRevive);
    void TryToStrikeBack();
    void Calm();

    Weak<Monster> killer; // the last one of any hero
    Ref<Effect> block; // of damage
    base::Subscriptions untilStruck;
    bool starting = false; // his ultimate
};

}
