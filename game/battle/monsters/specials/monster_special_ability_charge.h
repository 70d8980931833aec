#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "game/battle/monsters/specials/monster_special_ability_handler.h"
#include "game/names.h"

namespace game
{

// Soon after it has come it charges at the first of the party, and stays there.
class MonsterSpecialAbilityCharge : public MonsterSpecialAbilityHandler
{
public:
    void Activate(const Json& details) override;
    void Deactivate() override;

private:
    void StartCharge();
    void EndCharge();

    engine::SimpleTimer chargeTimer;
    bool charging = false;
};

}
