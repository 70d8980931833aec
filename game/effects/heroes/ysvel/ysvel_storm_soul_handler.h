#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Ysvel's base attacks electrify and stun primed monsters.
class YsvelStormSoulHandler : public BaseActiveEffectKeyHandler
{
public:
    void ElectrifyMonster(Monster&, IEffectSource*);
    void StunMonster(Monster&, IEffectSource*, float seconds);

protected:
    void AddEffect() override;

private:
    void MonsterHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&);
    Ref<Effect> MakeEffect(Symbol id, Monster&, IEffectSource*) const; // none without a definition
};

}
