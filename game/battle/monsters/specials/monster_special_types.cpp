#include "game/battle/monsters/specials/monster_special_types.h"

#include "game/battle/monsters/monster_death_animation_handler.h"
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
}

}
