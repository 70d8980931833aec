#pragma once

#include "game/battle/formation/forward.h"
#include "game/names.h"

namespace game
{

// Where an arrow between slots begins or ends.
class IArrowEndpoint : public base::Interface
{
public:
    virtual Vector2 GetSourceLocationGlobal() const = 0; // where arrows leave
    virtual Vector2 GetTargetLocationGlobal() const = 0; // where they arrive
    virtual FormationSlot* GetAsSlot() = 0; // itself, if it is one
};

}
