#pragma once

#include "game/battle/forward.h"
#include "game/effects/actions/game_action.h"
#include "game/names.h"

namespace game
{

// Those that wait for a timer or a dialog hold themselves in the party's lingering set.
class SimpleCallbackAction : public GameAction
{
public:
    bool Execute(OstvarsGameController&, bool) override;
    // All its forms; values are captured: Bind(handler, [handler, percent] …).
    explicit SimpleCallbackAction(Callback<void(OstvarsGameController&, bool isUserActionEffect)>);
};

}
