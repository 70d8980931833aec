#pragma once

#include "game/battle/forward.h"
#include "game/effects/actions/game_action.h"
#include "game/names.h"

namespace game
{

class TransformMonsterAction : public GameAction
{
public:
    bool Execute(OstvarsGameController&, bool) override;
    TransformMonsterAction(Monster&, std::int32_t newMonsterID, bool fireThingTransformed,
        std::string_view fireSimpleEventName, bool persistHealth);
    Monster* GetTransformedMonster() const; // none: refused

    // Hero, monster, effect, handler as references, a source as IEffectSource, graphic ids that may miss as
    // optional<int>.
};

}
