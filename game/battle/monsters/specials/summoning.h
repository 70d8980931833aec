#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Monsters that a monster calls. They count among those of its generator.
Ref<MonsterDef> MonsterForThisLevel(OstvarsGameController&, std::int32_t monsterID); // or none
Monster* Summon(Monster& by, Ref<MonsterDef>, Vector2 place, bool force = false); // none if the area is full
void Dismiss(Monster&); // without a death

}
