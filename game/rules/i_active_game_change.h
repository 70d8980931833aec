#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// A rule that acts during play; a class of 19.13x to 19.20x derives from Object first, reads its dictionary in the
// constructor and has no members for others but those of the next section.
class IActiveGameChange : public base::Interface
{
public:
    virtual void ApplyEffects(OstvarsGameController&) = 0;
    virtual void RemoveEffects() = 0;
};

class IManualActiveGameChange : public base::Interface
{
public:
    virtual void HandleAreaChanged(std::int32_t level) = 0;
};

}
