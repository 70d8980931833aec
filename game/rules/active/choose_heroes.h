#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// One of the heroes that the description of an effect's targets means, or none.
Hero* ChooseTargetedHero(const Json& targets, OstvarsGameController&);

// Which heroes a rule may take from the party.
struct TakeableHeroes {
    explicit TakeableHeroes(const Json& details);
    // The formation's heroes, without escorts and the lost ones.
    std::vector<Hero*> In(const Formation&, const std::vector<std::int32_t>& lost) const;

    std::vector<std::int32_t> IgnoredHeroes;
    std::vector<std::int32_t> IgnoredSlots;
};

}
