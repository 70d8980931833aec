#include "game/battle/monsters/specials/monster_special_types.h"

#include "game/battle/monsters/monster_death_other_monster_murder.h"
#include "game/battle/monsters/monster_death_polymorph.h"
#include "game/battle/monsters/monster_death_roof_collapse.h"
#include "game/battle/monsters/monster_death_run_away.h"
#include "game/battle/monsters/monster_death_simple_animation.h"
#include "game/battle/monsters/monster_death_teleport.h"
#include "game/battle/monsters/monster_death_wait_for_other_bosses_killed.h"
#include "game/battle/monsters/specials/monster_mimic_valdrun_ability_handler.h"
#include "game/battle/monsters/specials/monster_override_attack_handler.h"
#include "game/battle/monsters/specials/monster_special_attack_handler.h"
#include "game/battle/monsters/specials/monster_special_spawn_handler.h"

namespace game
{

template <>
MonsterSpecialTypes<MonsterSpecialSpawnHandler>::MonsterSpecialTypes()
{
}

template <>
MonsterSpecialTypes<MonsterSpecialAbilityHandler>::MonsterSpecialTypes()
{
    Add({
        {"mimic_valdrun"_sym, Make<MonsterMimicValdrunAbilityHandler>},
    });
}

template <>
MonsterSpecialTypes<MonsterOverrideAttackHandler>::MonsterSpecialTypes()
{
}

template <>
MonsterSpecialTypes<MonsterSpecialAttackHandler>::MonsterSpecialTypes()
{
}

template <>
MonsterSpecialTypes<MonsterDeathAnimationHandler>::MonsterSpecialTypes()
{
    Add({
        {"roof_collapse"_sym, Make<MonsterDeathRoofCollapse>},
        {"run"_sym, Make<MonsterDeathRunAway>},
        {"teleport"_sym, Make<MonsterDeathTeleport>},
        {"simple_animation"_sym, Make<MonsterDeathSimpleAnimation>},
        {"other_monster_kill"_sym, Make<MonsterDeathOtherMonsterMurder>},
        {"wait_for_other_bosses_killed"_sym, Make<MonsterDeathWaitForOtherBossesKilled>},
        {"polymorph"_sym, Make<MonsterDeathPolymorph>},
    });
}

}
