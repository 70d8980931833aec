/*
 * Lets monsters use their special attacks on heroes and checks that hero, slot, area and graphics
 * come out right, even when something cuts the attack short. Some tests drive a handler by hand:
 * Setup gives it controller, monster and hero, an Activate call starts it with JSON details, and
 * Run lets time pass. Others define an attack in JSON and wait for a called monster to use it.
 * Waves are switched off in every test, so the monsters are those that a test calls or a special
 * attack adds.
 */
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_spawner.h"
#include "game/battle/monsters/specials/monster_special_attack_devourer.h"
#include "game/battle/monsters/specials/monster_special_attack_handler.h"
#include "game/battle/monsters/specials/monster_special_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/battle/call_monster.h"

using namespace game;

namespace
{

// Happens 1.5 seconds into the attack. With None it runs to its own end; HeroLeaves empties the
// slot while the attack still has the hero as its target.
enum class Interruption { None, MonsterHurt, MonsterDies, HeroDies, HeroLeaves };

struct SpecialsEnd : BattleParty, testing::WithParamInterface<std::tuple<const char*, bool, Interruption>> {
    const base::Scoped<bool> noWaves{MonsterSpawner::AdminAllowSpawns, false};
};

}

// However a special attack ends, hero and slot are as before.
TEST_P(SpecialsEnd, AndLeaveNothingBehind)
{
    const auto [name, watched, interruption] = GetParam();
    Logs = false;
    // The cooldowns and the spawn_time of 10000 lie far beyond the 17.5 seconds that the three Run
    // calls add up to, which leaves the field to the attack under test.
    Define(R"({"graphic_defines": [{"id": 14449, "graphic": "madness", "type": 1, "v": 1}],
        "adventure_area_defines": [{"id": 6001, "properties": {"spawn_time": 10000, "max_spawns": 1}}],
        "attack_defines": [{"id": 3001, "cooldown": 10000}, {"id": 3003, "cooldown": 10000}],
        "monster_defines": [{"id": 1137, "graphic_id": 20002, "attack_id": 3101}]})");
    Begin({.heroes = {{.id = 1001, .level = 50}, {.id = 1002, .level = 50}}, .watched = watched});
    // Held weakly because the monster may be gone after the interruption; each use after the first
    // Run asks for it first.
    const base::Weak<Monster> monster = &CallMonster(Party(), {.At = {1200, 500}});
    monster->SetManuallyMovingMonster("test"_sym, true);
    monster->ReevaluateAttacks();
    Hero& hero = GetHero(1001);
    FormationSlot& slot = *hero.Slot();

    auto& types = MonsterSpecialTypes<MonsterSpecialAttackHandler>::Instance();
    const auto attack = types.GetNewHandler(Symbol(name));
    attack->Setup(*Party().Controller(), *monster, &hero);
    // One object serves every handler in the suite. The interruption at 1.5 comes before the
    // swallow_time of 3 and the other times of 2 are up, and the 15 seconds afterwards give an
    // undisturbed attack time to end.
    const base::Json details = *base::Json::Parse(R"({"swallow_time": 3, "use_other_attacks": false,
        "damage_over_time": true, "release_damage_percent": 10, "duration": 2, "time": 2, "devour_time": 2,
        "kill_time": 2, "spawn_ids": [2002], "monster_ids": [2002], "tongue_data": [{"id": 2002}],
        "line_up_move_speed": 1000, "lift_move_speed": 1000, "return_move_speed": 1000, "bring_to_mouth_move_x": 100,
        "bring_to_mouth_move_speed": 100, "bring_to_mouth_time_scale": 1, "lift_time": 0.5, "lift_pos_y": -100,
        "pull_time": 0.5, "fall_time": 0.5, "polymorph_graphic_id": 20001, "polymorph_duration": 2})");
    if (attack->ActivateMelee(details)) // most need one of the two
        attack->ActivateRanged(details, *base::New<Projectile>());
    Run(1.5);
    // If the monster is gone already, MonsterHurt and MonsterDies do nothing and the case goes on
    // like None.
    if (monster && interruption == Interruption::MonsterHurt)
        monster->DamageMonster(monster->MaxHealth() / 2, MonsterDamageCategory::Other, nullptr);
    else if (monster && interruption == Interruption::MonsterDies)
        monster->KillMonster({.ForceKillNow = true});
    else if (interruption == Interruption::HeroDies)
        hero.KillHero(true);
    else if (interruption == Interruption::HeroLeaves)
        slot.Init(nullptr);
    Run(15);

    // A dead hero is revived first, since the checks below ask what the attack left behind and not
    // whether he survived it.
    if (!hero.Alive())
        hero.RestoreHealth(true);
    Run(1);
    EXPECT_TRUE(slot.Targetable);
    EXPECT_FALSE(slot.Locked());
    EXPECT_FALSE(slot.HeroAlphaLocked());
    EXPECT_EQ(slot.HeroGraphic().Position(), slot.HeroGraphic().DefaultPosition);
    if (interruption != Interruption::HeroLeaves)
        EXPECT_EQ(hero.Slot(), &slot);
    EXPECT_FALSE(hero.IsBlocked(&Party()));
    EXPECT_FALSE(hero.CheckHasEffect("disable_hero_properties"_sym, true));
    EXPECT_FALSE(monster && monster->PauseAttacks());
    // Also called when the attack has ended long ago, so Cancel has to bear that. OnDone is
    // emptied before the handler goes back to the registry, so no callback goes along with it.
    attack->Cancel();
    attack->OnDone = nullptr;
    types.ReturnHandler(Symbol(name), attack);
}

// Fifteen handlers, watched or not, with five interruptions: 15 x 2 x 5 = 150 cases.
INSTANTIATE_TEST_SUITE_P(All, SpecialsEnd,
    testing::Combine(
        testing::Values("crown_of_madness", "devourer", "druzelda_swallow", "giant_toad", "glarrow_swallow",
            "golem_spawn", "lift_valdrun", "melee_summon", "polymorph_hero", "projectile_monster_spawn", "pull_attack",
            "reanimate", "skrevorm", "spreading_vines", "swallow"),
        testing::Bool(),
        testing::Values(Interruption::None, Interruption::MonsterHurt, Interruption::MonsterDies,
            Interruption::HeroDies, Interruption::HeroLeaves)));

// It would die after its attack, but the devourer's pose ends the attack when that begins.
TEST_F(BattleParty, DevourersMayDieOfTheirOwnAttack)
{
    const base::Scoped<bool> noWaves{MonsterSpawner::AdminAllowSpawns, false};
    Logs = false;
    Define(R"({"attack_defines": [{"id": 3205, "target": "front", "cooldown": 1, "animations": [
            {"type": "ranged_attack", "projectile": "generic", "special_attack_handler": {"type": "devourer"}}]}],
        "monster_defines": [{"id": 2106, "graphic_id": 20002, "attack_id": 3205,
            "properties": {"die_after_damage_hero": true}}]})");
    Begin({.heroes = {{.id = 1001, .level = 50}}});
    // So much health can't be fought down in 15 seconds, so the monster's end has to come from
    // die_after_damage_hero.
    const base::Weak<Monster> monster = &CallMonster(Party(), {.Health = 1e9, .At = {700, 500}, .ID = 2106});
    Run(15);
    EXPECT_FALSE(monster && monster->IsAlive());
    EXPECT_TRUE(GetHero(1001).Alive());
}

TEST_F(BattleParty, DevouringTheLastHeroFailsTheArea)
{
    const base::Scoped<bool> noWaves{MonsterSpawner::AdminAllowSpawns, false};
    Logs = false;
    Begin({.heroes = {{.id = 1001, .level = 50}}, .area = 3});
    const auto devourer = base::New<MonsterSpecialAttackDevourer>();
    devourer->Setup(*Party().Controller(), CallMonster(Party(), {.Health = 1e9, .At = {700, 500}}), &GetHero(1001));
    devourer->ActivateRanged(*base::Json::Parse(R"({"devour_time": 1})"), *base::New<Projectile>());
    // Two seconds pass under the pause, twice the devour_time of 1, and the hero must still live:
    // the handler's time has to stand still as well. After Resume he is devoured, which fails area
    // 3, sends the party back to area 2 and brings him back to life.
    Party().Controller()->Pause();
    Run(2);
    EXPECT_TRUE(GetHero(1001).Alive()) << "nobody could save him";
    Party().Controller()->Resume();
    Run(10);
    EXPECT_EQ(Party().GetActiveCampaignData().CurrentAreaID(), 2);
    EXPECT_TRUE(GetHero(1001).Alive());
}

TEST_F(BattleParty, SpatOutMonstersSlideOnWithoutTheirSummoner)
{
    const base::Scoped<bool> noWaves{MonsterSpawner::AdminAllowSpawns, false};
    Logs = false;
    Begin({.heroes = {{.id = 1001, .level = 50}}});
    Monster& summoner = CallMonster(Party(), {.At = {700, 500}, .Stands = true});
    auto& types = MonsterSpecialTypes<MonsterSpecialAttackHandler>::Instance();
    Area& area = Party().Controller()->GetArea();
    const auto spit = [&]() -> Monster& {
        const auto attack = types.GetNewHandler("melee_summon"_sym);
        attack->Setup(*Party().Controller(), summoner, &GetHero(1001));
        attack->ActivateMelee(*base::Json::Parse(R"({"spawn_ids": [2002], "spit_offset_x": 1000})"));
        Monster& added = *area.ActiveMonsters().back();
        Run(0.3);
        // The summoner's part ends here, 0.3 seconds into the slide; the further 0.1 seconds show
        // that the monster is still on its way to X 0.
        attack->Cancel();
        types.ReturnHandler("melee_summon"_sym, attack);
        Run(0.1);
        EXPECT_GT(added.MonsterGraphic().X(), 100);
        return added;
    };
    Monster& added = spit();
    Run(1);
    EXPECT_EQ(added.MonsterGraphic().X(), 0);
    area.DeactivateMonster(added);

    // This one is taken away in mid-slide, unlike the first, which had arrived. Its X must then
    // stay as it is.
    Monster& gone = spit();
    area.DeactivateMonster(gone);
    const float x = gone.MonsterGraphic().X();
    Run(0.1);
    EXPECT_EQ(gone.MonsterGraphic().X(), x) << "it may be lent again by now";
}

TEST_F(BattleParty, RaisedHeroesStayHiddenWhereverTheyAre)
{
    const base::Scoped<bool> noWaves{MonsterSpawner::AdminAllowSpawns, false};
    Logs = false;
    Begin({.heroes = {{.id = 1001, .level = 50}, {.id = 1002, .level = 50}}});
    auto& types = MonsterSpecialTypes<MonsterSpecialAttackHandler>::Instance();
    const auto attack = types.GetNewHandler("reanimate"_sym);
    Hero& hero = GetHero(1001);
    hero.KillHero(false);
    attack->Setup(*Party().Controller(), CallMonster(Party(), {.Stands = true}), &hero);
    attack->ActivateRanged({}, *base::New<Projectile>());
    // Asks for the slot anew each time, so the answer follows the hero through the swap below.
    const auto shown = [&] { return hero.Slot()->HeroGraphic().ShouldBeVisible(); };
    EXPECT_FALSE(shown());
    // Another slot and another graphic are two ways in which he could appear too early; it takes
    // Cancel to show him again.
    hero.Slot()->SwapIn(*GetHero(1002).Slot());
    EXPECT_FALSE(shown());
    hero.SetOverrideHeroGraphic(20003);
    EXPECT_FALSE(shown());
    attack->Cancel();
    EXPECT_TRUE(shown());
    types.ReturnHandler("reanimate"_sym, attack);
}

// The hero can't be attacked meanwhile, so another monster would turn to the next one.
TEST_F(BattleParty, SkrevormsAreWhereTheyStoodAfterTheirMeal)
{
    const base::Scoped<bool> noWaves{MonsterSpawner::AdminAllowSpawns, false};
    Logs = false;
    Define(R"({"attack_defines": [{"id": 3205, "target": "front", "cooldown": 2, "animations": [{"type": "melee_attack",
            "special_attack_handler": {"type": "skrevorm", "line_up_offset_x": 300, "line_up_offset_y": 100,
                "line_up_move_speed": 200, "lift_move_y": -100, "lift_move_speed": 50, "return_move_speed": 200}}]}],
        "monster_defines": [{"id": 2106, "graphic_id": 20002, "attack_id": 3205}]})");
    Begin({.heroes = {{.id = 1001, .level = 50}, {.id = 1002, .level = 50}}});
    const Monster& monster = CallMonster(Party(), {.Health = 1e9, .At = {700, 500}, .ID = 2106});
    while (monster.CurrentAttackID() == 0)
        Run(0.1);
    while (monster.CurrentAttackID() == 1) {
        const base::Vector2 before = monster.Position();
        Run(0.1);
        // Line-up and return run at 200, that is 20 in a step of 0.1, so 60 leaves room for the
        // walk but catches a jump across the offset of 300.
        EXPECT_LT((monster.Position() - before).Length(), 60);
    }
}

// A hero's revenge for the hit kills it while the attack goes on.
TEST_F(BattleParty, SpecialAttacksMayEndWithTheirOwnHit)
{
    struct Avenger : base::Object {
        base::Weak<Monster> monster;
        int hits = 0; // until then
        void Avenge(Hero&, double)
        {
            // Kills the monster from inside the health event, so the handler is still busy with
            // its hit when its monster dies. Further changes take hits below zero and do nothing.
            if (--hits == 0 && monster)
                monster->KillMonster({.ForceKillNow = true});
        }
    } avenger;
    const base::Scoped<bool> noWaves{MonsterSpawner::AdminAllowSpawns, false};
    Logs = false;
    Define(R"({"attack_defines": [
        {"id": 3205, "target": "front", "cooldown": 2, "animations": [{"type": "melee_attack",
            "special_attack_handler": {"type": "pull_attack", "save_throw": {"base_chance": 100}}}]},
        {"id": 3206, "target": "front", "cooldown": 2, "animations": [{"type": "ranged_attack",
            "projectile": "generic", "special_attack_handler":
                {"type": "polymorph_hero", "polymorph_graphic_id": 20003, "polymorph_duration": 0.5}}]}],
        "monster_defines": [{"id": 2106, "graphic_id": 20002, "attack_id": 3205},
            {"id": 2107, "graphic_id": 20002, "attack_id": 3206}]})");
    Begin({.heroes = {{.id = 1001, .level = 50}}});
    GetHero(1001).HealthChanged.Add(base::Bind<&Avenger::Avenge>(&avenger));
    // Monster 2106 dies at the first change of health. For 2107 the count goes from 2 to 1 with
    // the projectile and reaches 0 with the hit of the attack itself.
    for (const auto& [id, hits] : {std::pair(2106, 1), {2107, 2}}) { // the projectile hits first
        avenger.hits = hits;
        avenger.monster = &CallMonster(Party(), {.Health = 1e9, .At = {700, 500}, .ID = id});
        Run(10);
        EXPECT_FALSE(avenger.monster && avenger.monster->IsAlive()) << id;
    }
    // However the polymorph ended, the hero must have his own graphic again.
    EXPECT_EQ(GetHero(1001).HeroGraphic(), GetHero(1001).GraphicID());
}
