#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Kills of Sevrith's base attack give her stacks: more damage, and a chance that such an attack is unleashed. That one
// uses them up.
class SevrithJeweledPowerHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(bool shortForm) const;

protected:
    void AddEffect() override;

private:
    double ChanceToUnleash() const; // 0 to 1
    void AttackStarted(HeroAttackInstance&, StartParams&);
    void MonsterDamaged(ActiveCampaignData&, Monster&, Quad, Quad, IEffectSource*);
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void HeroAttackEnded();
    void StacksUpdated();
    void BonusesChanged();

    Ref<Effect> buff;
    bool unleashed = false; // the attack that runs
};

}
