/*
 * Fills the tables that turn the type names of monster definitions into handlers. Each kind of
 * handler has its own specialized constructor, which passes pairs of name and factory to Add; that
 * makes a pool and a prototype for each name. A new behaviour needs its header here, because Make
 * creates the class itself, and an entry in the table of its kind. A name without an entry gives a
 * null handler on lookup.
 */
#include "game/battle/monsters/specials/monster_special_types.h"

#include "game/battle/monsters/monster_death_other_monster_murder.h"
#include "game/battle/monsters/monster_death_polymorph.h"
#include "game/battle/monsters/monster_death_roof_collapse.h"
#include "game/battle/monsters/monster_death_run_away.h"
#include "game/battle/monsters/monster_death_simple_animation.h"
#include "game/battle/monsters/monster_death_teleport.h"
#include "game/battle/monsters/monster_death_wait_for_other_bosses_killed.h"
#include "game/battle/monsters/specials/monster_hit_chance_ability.h"
#include "game/battle/monsters/specials/monster_mimic_valdrun_ability_handler.h"
#include "game/battle/monsters/specials/monster_override_attack_backstab.h"
#include "game/battle/monsters/specials/monster_special_ability_charge.h"
#include "game/battle/monsters/specials/monster_special_ability_sea_hag.h"
#include "game/battle/monsters/specials/monster_special_ability_tentacles.h"
#include "game/battle/monsters/specials/monster_special_attack_crown_of_madness.h"
#include "game/battle/monsters/specials/monster_special_attack_devourer.h"
#include "game/battle/monsters/specials/monster_special_attack_lift_valdrun.h"
#include "game/battle/monsters/specials/monster_special_attack_polymorph.h"
#include "game/battle/monsters/specials/monster_special_attack_pull_attack.h"
#include "game/battle/monsters/specials/monster_special_attack_puppeteers_lash.h"
#include "game/battle/monsters/specials/monster_special_attack_reanimate.h"
#include "game/battle/monsters/specials/monster_special_attack_skrevorm.h"
#include "game/battle/monsters/specials/monster_special_attack_spreading_vines.h"
#include "game/battle/monsters/specials/monster_special_attack_summons.h"
#include "game/battle/monsters/specials/monster_special_attack_swallow.h"
#include "game/battle/monsters/specials/monster_special_spawns.h"
#include "game/effects/generic/monsters/monster_death_morivex_kills_monster.h"
#include "game/effects/generic/monsters/monster_death_skrevorm_eats_monster.h"
#include "game/effects/generic/monsters/monster_death_ulgrathmor_tentacle.h"

namespace game
{

// Filling a table already creates one prototype for each entry, before there is a monster or a
// controller. The constructors of the handlers must therefore manage without both; a spawn handler
// gets them later through Setup.
template <>
MonsterSpecialTypes<MonsterSpecialSpawnHandler>::MonsterSpecialTypes()
{
    // The names are keys within one table, and a name listed twice would keep the later entry.
    Add({
        {"at_formation"_sym, Make<MonsterSpecialSpawnAtFormation>},
        {"dirrask"_sym, Make<MonsterSpecialSpawnDirrask>},
    });
}

// An entry must name a class that can be made without arguments and converts to the handler type
// of this table, or Make does not compile.
template <>
MonsterSpecialTypes<MonsterSpecialAbilityHandler>::MonsterSpecialTypes()
{
    Add({
        {"charge"_sym, Make<MonsterSpecialAbilityCharge>},
        {"displacer"_sym, Make<MonsterSpecialAbilityDisplacerHandler>},
        {"kraken"_sym, Make<MonsterSpecialAbilityKraken>},
        {"mimic_valdrun"_sym, Make<MonsterMimicValdrunAbilityHandler>},
        {"quirrik"_sym, Make<MonsterSpecialAbilityQuirrikHandler>},
        {"sea_hag"_sym, Make<MonsterSpecialAbilitySeaHag>},
        {"vaskhorran"_sym, Make<MonsterSpecialAbilityVaskhorran>},
    });
}

// The same name in another table would be a separate entry, since each handler type has its own
// singleton.
template <>
MonsterSpecialTypes<MonsterOverrideAttackHandler>::MonsterSpecialTypes()
{
    Add({
        {"backstab"_sym, Make<MonsterOverrideAttackBackstab>},
    });
}

// Three names lead to the same swallow class and differ just in the details that their attacks
// supply; the Druzelda entry is a subclass of it. Even so each name has its own pool, so a handler
// must be returned under the name by which it was taken, or it ends up among those of another
// name.
template <>
MonsterSpecialTypes<MonsterSpecialAttackHandler>::MonsterSpecialTypes()
{
    Add({
        {"crown_of_madness"_sym, Make<MonsterSpecialAttackCrownOfMadness>},
        {"devourer"_sym, Make<MonsterSpecialAttackDevourer>},
        {"druzelda_swallow"_sym, Make<MonsterSpecialAttackDruzeldaSwallow>},
        {"giant_toad"_sym, Make<MonsterSpecialAttackSwallow>},
        {"glarrow_swallow"_sym, Make<MonsterSpecialAttackSwallow>},
        {"golem_spawn"_sym, Make<MonsterSpecialAttackGolemSpawn>},
        {"lift_valdrun"_sym, Make<MonsterSpecialAttackLiftValdrun>},
        {"melee_summon"_sym, Make<MonsterSpecialAttackMeleeSummon>},
        {"polymorph_hero"_sym, Make<MonsterSpecialAttackPolymorph>},
        {"projectile_monster_spawn"_sym, Make<MonsterSpecialAttackProjectileSpawn>},
        {"pull_attack"_sym, Make<MonsterSpecialAttackPullAttack>},
        {"puppeteers_lash"_sym, Make<MonsterSpecialAttackPuppeteersLash>},
        {"reanimate"_sym, Make<MonsterSpecialAttackReanimate>},
        {"skrevorm"_sym, Make<MonsterSpecialAttackSkrevorm>},
        {"spreading_vines"_sym, Make<MonsterSpecialAttackSpreadingVines>},
        {"swallow"_sym, Make<MonsterSpecialAttackSwallow>},
    });
}

// The names need not resemble the classes: "run" gives MonsterDeathRunAway. Renaming a class is
// free of consequences for the definitions, while a changed name here would leave those that use
// it without a handler.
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
        {"skrevorm_eats_monster"_sym, Make<MonsterDeathSkrevormEatsMonster>},
        {"morivex_kills_monster"_sym, Make<MonsterDeathMorivexKillsMonster>},
        {"ulgrathmor_tentacle"_sym, Make<MonsterDeathUlgrathmorTentacle>},
    });
}

}
