#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When the hero's weapon strikes a monster that still bleeds from the attack of his companion, his next attack comes
// sooner.
class HoskarvelCooldownHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void HeroHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&);
    void AttackStarted();

    Ref<Effect> hurry; // applied until the next attack
};

}
