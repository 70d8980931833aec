#pragma once

#include "game/effects/generic/quessan_synergy_handler.h"

namespace game
{

// Each monster that his ability lets explode adds stacks to the key.
class TeodrinQuessanSynergyHandler : public OwnQuessanSynergyHandler
{
protected:
    void AddEffect() override;
    std::int64_t StacksInTime(std::int32_t seconds) const override { return seconds / 6; }

private:
    void MonsterWillExplode(Hero&, Monster&);
};

}
