#pragma once

#include "base/slab_vector.h"
#include "engine/core/simple_timer.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// The timers that somebody has started and must stop. They count while the party's battle runs.
class PartyTimers
{
public:
    // A loop without a time never ticks.
    void Start(OstvarsGameController&, engine::SimpleTimer&, float seconds, Callback<void()>, engine::Repeat);
    void Stop();

private:
    base::SlabVector<Weak<engine::SimpleTimer>> timers;
};

}
