#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// Each dead monster costs all heroes a part of their greatest health, except in boss areas.
class MonsterKillsDamageHeroes : public base::Object, public IActiveGameChange
{
public:
    explicit MonsterKillsDamageHeroes(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    void MonsterKilled();

    const double damagePercent;
    OstvarsGameController* controller = nullptr;
    base::Subscriptions listen;
};

}
