#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/actions/game_action.h"

namespace game
{

// Lets the player choose a hero and his specializations anew, for one buff of the inventory.
class ResetSpecializationsBuffAction : public GameAction
{
public:
    explicit ResetSpecializationsBuffAction(BuffDef&);
    bool Execute(OstvarsGameController&, bool) override;

private:
    void Chosen(Hero*);
    void Confirmed(Hero&);

    const std::int32_t buffId;
    OstvarsGameController* controller = nullptr;
};

}
