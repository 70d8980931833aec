/*
 * Turns the request into a monster definition, activates it in the party's current area and ends
 * its transition before handing it back.
 */
#include "tests/support/battle/call_monster.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"

using namespace game;

Monster& CallMonster(const QuellaneGameInstance& party, const CalledMonster& called)
{
    Area& area = party.Controller()->GetArea();
    const Ref<MonsterDef> def = area.GetAreaLevel()->CreateMonsterDef(called.ID, {}, called.IsBoss);
    def->HealthRanges.front().MaxHealth = called.Health;
    def->HealthRanges.front().DontOverrideMaxHealth = true;
    def->StaticMonster = called.Stands;
    if (called.Stands)
        def->StaticPosition = called.At;
    // The callback comes after the other fields, so it can overrule them, and before
    // ActivateMonster, which gets the finished definition.
    if (called.Change)
        called.Change(*def);
    Monster* const monster = area.ActivateMonster(def, nullptr, called.At, true);
    monster->DoneTransitioning();
    return *monster;
}
