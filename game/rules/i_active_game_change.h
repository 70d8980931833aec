#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// A rule that acts during play. It reads its dictionary in the constructor; the GameRules own it and tell it when to
// start and to stop.
class IActiveGameChange : public base::Interface
{
public:
    virtual void ApplyEffects(OstvarsGameController&) = 0;
    virtual void RemoveEffects() = 0; // also without ApplyEffects before
};

// A game change that is told of every new area.
class IManualActiveGameChange : public base::Interface
{
public:
    virtual void HandleAreaChanged(std::int32_t level) = 0;
};

}
