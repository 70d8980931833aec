/*
 * Declares a synergy handler that owns its timer and overrides how many stacks a span of seconds
 * is worth.
 */
#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/generic/quessan_synergy_handler.h"

namespace game
{

// Zwikka's key gains stacks every second.
class ZwikkaQuessanSynergyHandler : public OwnQuessanSynergyHandler
{
protected:
    void AddEffect() override;
    std::int64_t StacksInTime(std::int32_t seconds) const override;

private:
    engine::SimpleTimer ticker;
};

}
