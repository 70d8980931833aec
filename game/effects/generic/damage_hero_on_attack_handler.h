#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Each attack costs the attacking hero a part of his greatest health.
class DamageHeroOnAttackHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void HeroAttackStarted(ActiveCampaignData&, Hero&);
};

}
