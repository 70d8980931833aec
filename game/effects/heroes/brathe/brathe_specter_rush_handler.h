#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Brathe's specters rush to whom he attacks.
class BratheSpecterRushHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void AttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
};

}
