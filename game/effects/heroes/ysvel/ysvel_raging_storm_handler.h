#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When Ysvel hits an electrified monster, primed ones around it are electrified and electrified ones stunned. It needs
// her storm soul.
class YsvelRagingStormHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void AttemptingMonsterHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&, Quad&);
};

}
