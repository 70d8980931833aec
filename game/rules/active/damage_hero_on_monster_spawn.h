#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// Each monster that comes puts an effect on a hero, chosen by chance among the effect's targets.
class DamageHeroOnMonsterSpawn : public base::Object, public IActiveGameChange
{
public:
    explicit DamageHeroOnMonsterSpawn(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    void MonsterSpawned(ActiveCampaignData&, Monster&);

    const std::vector<std::int32_t> monsterIDs; // empty: all
    const Ref<EffectDef> effectDef; // or none
    const Json effectTargets;
    OstvarsGameController* controller = nullptr;
    base::Subscriptions listen;
};

}
