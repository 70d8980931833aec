#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// Sends another monster of one kind every so many seconds.
class SpawnMonsterTimer : public base::Object, public IActiveGameChange
{
public:
    explicit SpawnMonsterTimer(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    void StartTimer();
    void Spawn();

    const std::int32_t monsterID;
    const bool bossLevels; // also runs in boss areas
    const float time;
    const engine::FrameTime timeBase;
    engine::SimpleTimer timer;
    OstvarsGameController* controller = nullptr;
};

}
