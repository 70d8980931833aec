#pragma once

#include "game/battle/monsters/monster_death_animation_handler.h"

namespace game
{

// Stays where it fell until all other bosses are down.
class MonsterDeathWaitForOtherBossesKilled : public MonsterDeathAnimationHandler
{
public:
    void Deactivate() override;

private:
    void GoInternal() override;
    void FinishDeathIfPossible();
};

}
