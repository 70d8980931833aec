#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Runs actions at a fixed rhythm. Those of the same period share a timer and run one after the other.
// Owned by the formation.
class FormationTimedActionHandler : public base::Object
{
public:
    explicit FormationTimedActionHandler(OstvarsGameController&);
    // Runs every period until its Active is false; low priority first.
    void AddAction(float period, Ref<EffectKeyTimedAction>);
    void Clear();

private:
    struct SlotTimer : base::Object {
        engine::SimpleTimer timer;
        std::vector<Ref<EffectKeyTimedAction>> actions; // by priority
    };

    void Tick(float period);

    OstvarsGameController& controller;
    Dictionary<float, Ref<SlotTimer>> timers; // by period
};

}
