#pragma once

#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

#include <functional>

struct CalledMonster {
    double Health = 100;
    base::Vector2 At{1200, 500};
    bool Stands = false; // else it goes on to the heroes
    std::int32_t ID = 2001;
    bool IsBoss = false;
    std::function<void(game::MonsterDef&)> Change; // last, before it comes
};

// One that has come in already, beside those of the area: CallMonster(Party(), {.Health = 1e9, .Stands = true}).
game::Monster& CallMonster(const game::QuellaneGameInstance& party, const CalledMonster& called = {});
