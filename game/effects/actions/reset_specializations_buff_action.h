#pragma once

#include "game/defs/forward.h"
#include "game/effects/actions/game_action.h"
#include "game/names.h"

namespace game
{

class ResetSpecializationsBuffAction : public GameAction
{
public:
    bool Execute(OstvarsGameController&, bool) override;
    explicit ResetSpecializationsBuffAction(BuffDef&);
};

}
