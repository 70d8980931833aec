#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When somebody is badly hurt, each of his attacks heals the weakest.
class TuppardLayOnHandsHandler : public BaseActiveEffectKeyHandler
{
public:
    static double GetHealAmount(Hero*); // 0 without the ability

protected:
    void AddEffect() override;

private:
    double HealAmount() const;
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void HealMostDamaged();
};

}
