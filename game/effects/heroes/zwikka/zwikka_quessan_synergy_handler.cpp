/*
 * Adds stacks from a looping timer, asking StacksInTime for the amount due at each tick.
 */
#include "game/effects/heroes/zwikka/zwikka_quessan_synergy_handler.h"

#include "engine/foundation/safe_read.h"

namespace game
{

void ZwikkaQuessanSynergyHandler::AddEffect()
{
    OwnQuessanSynergyHandler::AddEffect();
    StartTimer(ticker, 1, Bind(this, [this] { AddStacks(StacksInTime(1)); }), engine::Repeat::Loop);
}

std::int64_t ZwikkaQuessanSynergyHandler::StacksInTime(std::int32_t seconds) const
{
    // With base_stacks at 3, 60 seconds give 180, multiplied in 64 bits.
    return std::int64_t(seconds) * SafeRead::Int(Data(), "base_stacks"_sym, 1);
}

}
