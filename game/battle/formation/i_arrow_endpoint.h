#pragma once

#include "game/battle/formation/forward.h"
#include "game/names.h"

namespace game
{

// The start or end of an arrow between slots.
class IArrowEndpoint : public base::Interface
{
public:
    virtual Vector2 GetSourceLocationGlobal() const = 0; // the start of arrows
    virtual Vector2 GetTargetLocationGlobal() const = 0; // the end of arrows
    virtual FormationSlot* GetAsSlot() = 0; // itself, if it is one
};

}
