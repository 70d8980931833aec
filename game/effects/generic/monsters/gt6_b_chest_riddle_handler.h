#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// A riddle: the first of several monsters (the chests) that is killed decides what happens. Some can only be attacked
// with a certain type of damage.
class GT6BChestRiddleHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;

private:
    void MonsterKilled(ActiveCampaignData&, Monster&);
    void ClearMonsters(const std::vector<std::int32_t>& ids);
    void HeroAttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    bool MayHit(const Monster&, const AttackDef&) const;

    bool isDecided = false;
    Dictionary<std::int32_t, Json> actions; // by monster id
    Dictionary<std::int32_t, Symbol> neededDamageTypes; // by monster id
};

}
