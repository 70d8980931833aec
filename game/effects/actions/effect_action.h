#pragma once

#include "game/effects/actions/game_action.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// An action that lasts as long as its effect key, whose handler owns it. Nothing in the game makes one yet.
class EffectAction : public GameAction
{
public:
    void Init(EffectKeyHandler& handler) { baseEffectKey = &handler; }
    bool Execute(OstvarsGameController& party, bool) override
    {
        controller = &party;
        ExecuteInternal();
        return true;
    }
    virtual void Finished() = 0; // called when the key is unapplied

protected:
    virtual void ExecuteInternal() = 0;

    EffectKeyHandler* baseEffectKey = nullptr;
    OstvarsGameController* controller = nullptr;
};

}
