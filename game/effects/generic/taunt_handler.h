#pragma once

#include "game/battle/monsters/monster_damage.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Monsters that the hero's attacks hurt may turn on him; the key's amount is the chance in percent.
class TauntHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void HeroAttackStarted(ActiveCampaignData&, Hero&);
    void MonsterDamaged(ActiveCampaignData&, Monster&, Quad, Quad, IEffectSource*, MonsterDamageCategory);

    double chance = 0; // as his last attack began, 0 to 1
};

}
