#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/byarea/monster_changes_by_area.h"
#include "game/rules/change_by_area.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

class GuaranteedMonsters : public ChangeByArea<GuaranteedMonsterAreaInfo>, public IActiveGameChange
{
public:
    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;
    Ref<MonsterDef> GetPotentialSpawn(OstvarsGameController&, std::int32_t waveNumber) const; // none: none left
    bool ReplacesRegularMonster() const;
};

}
