#pragma once

#include "game/battle/forward.h"
#include "game/effects/actions/game_action.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// An action that a key repeats every so many seconds. The key and the formation's runner own it. A subclass's
// constructor sets Active.
class EffectKeyTimedAction : public GameAction
{
public:
    bool Active = false;
    std::int32_t Priority = 0; // lower ones run first
    virtual void AmountChanged(Quad amount) = 0; // the key's new computed amount; Execute is called with false
    virtual Effect* FromEffect() const { return nullptr; }
    // After all actions of a period, once for each effect.
    virtual void PerFromEffectPostTimerHandler(OstvarsGameController&) { }
    virtual void Start() { } // when the formation takes it
    virtual void Stop() { } // when it lets go of it
};

}
