#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/generic/quessan_synergy_handler.h"

namespace game
{

// Each monster that comes adds a stack, and a boss adds more as long as it lives.
class ObrixQuessanSynergyHandler : public QuessanSynergyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;
    std::int64_t StacksInTime(std::int32_t seconds) const override;
    std::int64_t Lost(std::int64_t count) const override;

private:
    void MonsterSpawned(ActiveCampaignData&, Monster&);
    void MonsterLeaves(ActiveCampaignData&, Monster&);

    Weak<Monster> boss; // the newest
    engine::SimpleTimer bossTimer;
};

}
