#pragma once

#include "game/effects/generic/hero_cooldown_handler.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Heroes who strike a monster that Gharvo has marked are shielded, each once per cooldown.
class GharvoFightingSpiritHandler : public BaseActiveEffectKeyHandler
{
public:
    void ApplyTempHpTo(Hero&); // whatever his cooldown

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void SingleHit(ActiveCampaignData&, HeroAttackInstance&, MonsterTarget&);

    HeroCooldownHandler cooldowns{true};
};

}
