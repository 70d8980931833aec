#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// An attack, that of the spiritual weapon, heals heroes around a slot with each hit.
class OskavaWarHealingHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void MonsterHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&);
};

}
