#pragma once

#include "game/effects/generic/quessan_synergy_handler.h"

namespace game
{

// Each hit on an electrified monster adds a stack.
class YsvelQuessanSynergyHandler : public QuessanSynergyHandler
{
protected:
    void AddEffect() override;
    std::int64_t StacksInTime(std::int32_t seconds) const override { return seconds / 6; }

private:
    void MonsterHit(ActiveCampaignData&, Hero&, Monster&);
};

}
