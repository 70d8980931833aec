#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Each of his attacks but the ultimate spends a ki point. As long as there are more, it stuns and weakens whom it hits.
class PazzuStunningStrikeHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AttackStarted(HeroAttackInstance&);
    void AttackLanded(HeroAttackInstance&, MonsterTarget&, const DamageResult&);
    void AttackEnded();
    void PointsChanged();
    void MonsterDeactivated(ActiveCampaignData&, Monster&);
    void EndWeakness();

    bool isStunning = false; // the running attack
    Dictionary<Weak<Monster>, Ref<Effect>> weakened;
};

}
