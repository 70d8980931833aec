#pragma once

#include "game/effects/heroes/gharvo/gharvo_charges.h"

#include <deque>

namespace game
{

// Gharvo saves any hero of the party, and strikes back at once or after his next attack.
class GharvoStrengthBeforeDeathHandler : public GharvoCharges
{
public:
    static std::string GetDescription(Hero*); // empty if he hasn't the ability

protected:
    void AddEffect() override;
    void RemoveEffect() override;
    void ChargesChanged() override;

private:
    std::int32_t MaxCharges() const override;
    float RechargeTime() const override;
    void HeroDies(ActiveCampaignData&, Hero&, IEffectSource*, bool canRevive);
    void Retaliate(Monster* first); // or none: at any
    void AttackEnded();
    void AreaChanged();

    Weak<OverlayGraphic> overlay;
    std::deque<Weak<Monster>> waiting; // a strike for each, none too
    std::int32_t priority = 0; // among those who may save a hero
};

}
