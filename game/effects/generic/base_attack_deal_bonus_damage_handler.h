#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Each monster that the hero's base attacks hit gets so many seconds of the party's ultimate damage in addition: with
// every hit, or once when the attack ends.
class BaseAttackDealBonusDamageHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    bool Strengthens(const Hero&, const HeroAttackInstance&) const;
    void AttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void MonsterHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&, const DamageResult&);
    void Deal(Monster&) const;

    Quad damage; // of the attack that runs
};

}
