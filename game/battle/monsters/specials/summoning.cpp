/*
 * Lets a monster bring others into its area or remove them, by way of the area and the caller's
 * own generator.
 */
#include "game/battle/monsters/specials/summoning.h"

#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"

namespace game
{

Ref<MonsterDef> MonsterForThisLevel(OstvarsGameController& controller, std::int32_t monsterID)
{
    // An area may have no level at the moment, in which case there is no definition either.
    AreaLevel* const level = controller.GetArea().GetAreaLevel();
    return level ? level->CreateMonsterDef(monsterID) : nullptr;
}

Monster* Summon(Monster& by, Ref<MonsterDef> def, Vector2 place, bool force)
{
    // The place loses its fractions towards zero: 10.7 and -3.2 become 10 and -3.
    return by.Controller().GetArea().ActivateMonster(
        std::move(def), by.GetMonsterGenerator(), {std::trunc(place.x), std::trunc(place.y)}, force);
}

void Dismiss(Monster& monster)
{
    monster.Controller().GetArea().DeactivateMonster(monster);
}

}
