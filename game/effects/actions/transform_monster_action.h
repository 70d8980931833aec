#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/actions/game_action.h"

namespace game
{

// Puts a monster of another kind in a monster's place. Bosses, static ones, quest monsters and those without ordinary
// health stay as they are.
class TransformMonsterAction : public GameAction
{
public:
    TransformMonsterAction(Monster&, std::int32_t newMonsterID, bool fireThingTransformed,
        std::string_view fireSimpleEventName, bool persistHealth); // at most the old one's health
    bool Execute(OstvarsGameController&, bool) override;
    Monster* GetTransformedMonster() const { return transformed; } // none: refused

private:
    bool IsAllowed(const MonsterDef&) const;

    const Weak<Monster> target;
    const std::int32_t newMonsterID;
    const bool fireThingTransformed;
    const Symbol simpleEvent; // of the account; may be empty
    const bool persistHealth;
    Weak<Monster> transformed;
};

}
