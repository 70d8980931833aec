// Deaths in which somebody else comes for the monster.
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// Sets up deaths in which a helper takes part. A test defines what it needs, calls Begin, kills
// one monster and then advances time in steps; it holds the victim weakly, because the death
// itself removes it at some point.
class MonsterDeaths : public BattleParty
{
protected:
    Area& GetArea() const { return Party().Controller()->GetArea(); }

    // The definition comes from monster 2001 with the given JSON laid over it. The transition is
    // ended first so that the monster stands fully in the battle when it is killed.
    Monster& Kill(const char* death)
    {
        const Ref<MonsterDef> def = GetArea().GetAreaLevel()->CreateMonsterDef(2001, *Json::Parse(death), false);
        Monster* const monster = GetArea().ActivateMonster(def, nullptr, {900, 500}, true);
        monster->DoneTransitioning();
        monster->KillMonster({.ForceKillNow = true});
        return *monster;
    }
    // What the monster layer holds beyond the active monsters, which makes a death's helpers
    // countable without knowing their type.
    std::size_t Figures() const { return GetArea().MonsterLayer().NumChildren() - GetArea().ActiveMonsters().size(); }
};

// No waves come, and the eater spawns and activates on demand, so it enters when a death calls for
// it.
constexpr const char* eater = R"({
"attack_defines": [{"id": 296, "target": "front", "cooldown": 5, "animations": [{"type": "melee_attack",
    "special_attack_handler": {"type": "skrevorm", "line_up_offset_x": 300, "line_up_offset_y": 20,
        "bring_to_mouth_move_x": 50, "bring_to_mouth_move_speed": 100}}]}],
"monster_defines": [{"id": 2200, "name": "Skrevorm", "graphic_id": 20002, "attack_id": 3101,
    "properties": {"additional_layers": [{"graphic_id": 20003, "static_position": true}]}}],
"adventure_area_defines": [{"id": 6001, "properties": {"spawn_time": 500, "min_spawns": 0, "max_spawns": 0,
    "static_monsters": {"skrevorm": {"monster_id": 2200, "x": 1500, "y": 500, "spawn_manually": true,
        "activate_manually": true}}}}]})";

}

TEST_F(MonsterDeaths, SkrevormSwallowsAndGoesHome)
{
    Define(eater);
    Begin({.watched = true});
    const Weak<Monster> victim = &Kill(R"({"death_animation": "skrevorm_eats_monster"})");
    const auto& monsters = GetArea().ActiveMonsters();
    const auto found = std::ranges::find(monsters, 2200, [](const Monster* monster) { return monster->Def().ID; });
    ASSERT_NE(found, monsters.end());
    Monster& skrevorm = **found;
    const Vector2 home = *skrevorm.StaticPosition;
    EXPECT_GT(skrevorm.X(), 9000);
    Run(2.3);
    ASSERT_TRUE(victim);
    const float carried = victim->X();
    Run(0.1);
    EXPECT_LT(victim->X(), carried);
    // Moving 50 to the mouth at a speed of 100 takes the half second.
    Run(0.5);
    EXPECT_FALSE(victim) << "swallowed after half a second";
    Run(10);
    EXPECT_EQ(skrevorm.Position(), home) << "also without the victim";
    EXPECT_EQ(skrevorm.FirstLayer()->Position(), home);
    EXPECT_FALSE(skrevorm.ManuallyMovingMonster());
    EXPECT_FALSE(skrevorm.Transitioning());
    EXPECT_EQ(skrevorm.MonsterGraphic().GetSequence(), skrevorm.AnimationFrames().Idle());
}

TEST_F(MonsterDeaths, MorivexStrikesInPassing)
{
    Begin({.watched = true});
    const std::size_t before = Figures();
    const Weak<Monster> victim
        = &Kill(R"({"death_animation": {"type": "morivex_kills_monster", "morivex_move_speed": 1000,
            "time_until_remove": 1}})");
    EXPECT_EQ(Figures(), before + 1);
    Run(0.9);
    EXPECT_TRUE(victim->IsDying());
    Run(0.4);
    EXPECT_TRUE(victim->IsDead()) << "and still there";
    // At 1.3 seconds the victim was dead; with time_until_remove at 1 it has to be gone at 2.3.
    Run(1);
    EXPECT_FALSE(victim);
    Run(1);
    EXPECT_EQ(Figures(), before) << "it has left the screen";
}

TEST_F(MonsterDeaths, TentacleDragsItOff)
{
    Begin({.watched = true});
    const std::size_t before = Figures();
    const char* const death = R"({"death_animation": {"type": "ulgrathmor_tentacle", "drag_time": 1, "wait_time": 1}})";
    const Weak<Monster> victim = &Kill(death);
    EXPECT_EQ(Figures(), before + 2);
    Run(0.5);
    EXPECT_FALSE(victim->Visible());
    EXPECT_TRUE(victim->IsDying());
    // 2.5 seconds in all exceed the 1 of dragging and the 1 of waiting.
    Run(2);
    EXPECT_FALSE(victim);
    EXPECT_EQ(Figures(), before);

    // The area ends meanwhile.
    GetArea().DeactivateMonster(Kill(death));
    // The helpers go at once with the monster, and three seconds later nothing of the stopped
    // death has added or removed a figure again.
    EXPECT_EQ(Figures(), before);
    Run(3);
    EXPECT_EQ(Figures(), before);
}
