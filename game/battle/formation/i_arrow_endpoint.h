#pragma once

#include "game/battle/formation/forward.h"
#include "game/names.h"

namespace game
{

class IArrowEndpoint : public base::Interface
{
public:
    virtual Vector2 GetSourceLocationGlobal() const = 0;
    virtual Vector2 GetTargetLocationGlobal() const = 0; // where arrows leave and arrive
    virtual FormationSlot* GetAsSlot() const = 0;
};

}
