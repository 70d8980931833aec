/*
 * Wraps a stored callback as a game action: Execute passes its arguments straight on and reports
 * success whatever the callback did, since it returns nothing.
 */
#pragma once

#include "game/effects/actions/game_action.h"

namespace game
{

class SimpleCallbackAction : public GameAction
{
public:
    explicit SimpleCallbackAction(Callback<void(OstvarsGameController&, bool isUserActionEffect)> run)
        : run(std::move(run))
    {
    }
    bool Execute(OstvarsGameController& controller, bool isUserActionEffect) override
    {
        run(controller, isUserActionEffect);
        return true;
    }

private:
    const Callback<void(OstvarsGameController&, bool)> run;
};

}
