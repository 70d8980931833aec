#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Each monster that an attack of the hero hits is a stack of the next key. They last the longer the slower she attacks.
class TazraniBattleMasterHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
};

}
