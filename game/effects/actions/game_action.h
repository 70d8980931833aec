/*
 * Declares the interface through which an action runs against a controller.
 */
#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class GameAction : public base::Object
{
public:
    virtual bool Execute(OstvarsGameController&, bool isUserActionEffect) = 0; // whether it was done
};

}
