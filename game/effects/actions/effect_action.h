#pragma once

#include "game/effects/actions/game_action.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

class EffectAction : public GameAction
{
public:
    virtual void Finished() = 0; // called when its key is unapplied; no subclass exists
};

}
