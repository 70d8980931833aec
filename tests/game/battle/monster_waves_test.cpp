/*
 * Puts a party into an area and looks, after measured stretches of game time, at the monsters
 * standing there. The fixture writes the area's definition first and begins the battle afterwards,
 * so the waves follow the JSON that the test passes in. Some tests watch the area's own waves;
 * others build a spawner by hand, which gets Setup, the area level and Activate before it is asked
 * for a monster, and count the callbacks by which it answers.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_spatial_hash.h"
#include "game/battle/monsters/standard_monster_spawner.h"
#include "game/battle/monsters/t_rex_monster_spawner.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/core/effect.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

// Nobody fights: what comes stays until a test removes it.
class MonsterWaves : public BattleParty
{
protected:
    void BeginAt(std::int32_t area, std::string_view areaProperties, std::string_view waves = "")
    {
        // The id is 6000 plus the area, so area 5 is written as 6005. The waves text is pasted in
        // front of "monsters" and must therefore bring its own trailing comma; left empty, it
        // leaves the JSON whole.
        Define(R"({"adventure_area_defines": [{"id": )" + std::to_string(6000 + area) + ", " + std::string(waves)
            + R"("monsters": [2001], "properties": )" + std::string(areaProperties) + "}]}");
        Logs = false;
        Begin({.area = area});
    }
    Area& GetArea() const { return Party().Controller()->GetArea(); }
    std::vector<std::int32_t> Monsters() const
    {
        std::vector<std::int32_t> ids;
        for (const Monster* monster : GetArea().ActiveMonsters())
            ids.push_back(monster->Def().ID);
        return ids;
    }
    void Remove(std::size_t index) { GetArea().DeactivateMonster(*GetArea().ActiveMonsters()[index]); }
};

TEST_F(MonsterWaves, ComeInTurn)
{
    BeginAt(1, R"({"spawn_time": 5, "min_spawns": 3, "max_spawns": 3})");
    Run(0.1);
    EXPECT_EQ(Monsters().size(), 1u);
    EXPECT_EQ(GetArea().CountWaitingToSpawnByMonsterId(2001), 2);
    Run(0.5); // the second after 0.4 seconds
    EXPECT_EQ(Monsters().size(), 2u);
    Run(0.5);
    EXPECT_EQ(Monsters().size(), 3u);
    EXPECT_EQ(GetArea().CountWaitingToSpawnByMonsterId(2001), 0);
    Run(5);
    EXPECT_EQ(Monsters().size(), 6u);
    // Index 0 each time, because the others move up when one goes. The sixth removal empties the
    // area, and the first of the next wave must be there without another Run.
    for (int i = 0; i < 6; ++i)
        Remove(0);
    EXPECT_EQ(Monsters().size(), 1u) << "with nobody left the next wave comes at once";
}

TEST_F(MonsterWaves, AreNeverEndless)
{
    BeginAt(1, R"({"min_spawns": 1000000000, "max_spawns": 1000000000})");
    Run(0.1);
    EXPECT_LE(GetArea().CountWaitingToSpawnByMonsterId(2001), 1000);
}

TEST_F(MonsterWaves, EndWithTheBoss)
{
    BeginAt(5, R"({"spawn_time": 5})", R"("waves": [[2001], [2001, 2002]], )");
    Run(0.1);
    EXPECT_EQ(Monsters(), (std::vector{2001}));
    Remove(0);
    EXPECT_EQ(Monsters(), (std::vector{2001})) << "the next wave need not wait";
    Run(0.5);
    EXPECT_EQ(Monsters(), (std::vector{2001, 2002}));
    for (const Monster* monster : GetArea().ActiveMonsters())
        EXPECT_TRUE(monster->Def().Boss && monster->Def().PowerBoosts);

    const base::Ref<AreaLevel> level = GetArea().GetAreaLevel();
    std::vector<bool> complete;
    // The loop walks a copy that holds references, so a kill may change the area's own list
    // without upsetting the iteration or ending a monster before its turn.
    for (const base::Ref<Monster>& monster : std::vector(GetArea().ActiveMonsters())) {
        monster->KillMonster({.ForceKillNow = true});
        complete.push_back(level->IsComplete());
    }
    EXPECT_EQ(complete, (std::vector{false, true}));
}

TEST_F(MonsterWaves, LeaveTheirPropertiesBehind)
{
    BeginAt(
        2, R"({"monster_generators": {"standard": {"spawners": ["area"], "properties": {"spawn_offset_x": -70}}}})");
    Run(0.1);
    // The area's offset shows in the definition that the monster carries. Monster 2001 must read 0
    // again in area 1, so the change may not reach a definition that both areas share.
    EXPECT_EQ(GetArea().ActiveMonsters().at(0)->Def().SpawnOffsetX, -70);
    GetArea().GotoPrevArea(true);
    Run(10);
    EXPECT_EQ(GetArea().GetAreaLevel()->Level(), 1);
    EXPECT_EQ(GetArea().ActiveMonsters().at(0)->Def().SpawnOffsetX, 0);
}

TEST_F(MonsterWaves, AreHeldBackAndCancelled)
{
    BeginAt(1, R"({"spawn_time": 5, "min_spawns": 1, "max_spawns": 1})");
    Run(0.1);
    Monster& first = *GetArea().ActiveMonsters().front();
    const auto spawner = base::New<StandardMonsterSpawner>();
    spawner->Setup(*Party().Controller());
    spawner->SetAreaLevel(*GetArea().GetAreaLevel());
    spawner->Activate();
    int came = 0, declined = 0;
    const auto ask = [&](double delay) {
        spawner->SpawnMonster(nullptr, GetArea().GetAreaLevel()->CreateMonsterDef(2001), delay,
            Bind(&first, [&came] { ++came; }), Bind(&first, [&declined] { ++declined; }));
    };
    spawner->Pause("test"_sym);
    // A request made during the pause is declined, not kept: Resume brings nothing, which leaves 0
    // came and 1 declined.
    ask(0);
    spawner->Resume("test"_sym);
    EXPECT_EQ(std::pair(came, declined), std::pair(0, 1));
    // The first request is met at once and makes it 1 and 1. The second is due after a second, but
    // Deactivate drops it without calling either callback, so the counts are the same two seconds
    // later.
    ask(0);
    ask(1);
    EXPECT_EQ(std::pair(came, declined), std::pair(1, 1));
    spawner->Deactivate();
    Run(2);
    EXPECT_EQ(std::pair(came, declined), std::pair(1, 1));
}

TEST_F(MonsterWaves, AreDeclinedWhenTheirCarrierDies)
{
    BeginAt(1, R"({"spawn_time": 100, "min_spawns": 1, "max_spawns": 1})");
    Run(0.1);
    Monster& carrier = *GetArea().ActiveMonsters().front();
    const auto spawner = base::New<TRexMonsterSpawner>(carrier, base::Json());
    spawner->Setup(*Party().Controller());
    spawner->SetAreaLevel(*GetArea().GetAreaLevel());
    spawner->Activate();
    int declined = 0;
    spawner->SpawnMonster(
        nullptr, GetArea().GetAreaLevel()->CreateMonsterDef(2001), 0, {}, Bind(spawner, [&declined] { ++declined; }));
    EXPECT_EQ(declined, 0) << "it waits for the others of its burst";
    carrier.KillMonster({.ForceKillNow = true});
    // The carrier's death need not decline the waiting monster at once, only within these three
    // seconds.
    Run(3);
    EXPECT_EQ(declined, 1);
    spawner->Deactivate();
}

TEST_F(MonsterWaves, AreFoundByPlace)
{
    BeginAt(1, R"({"spawn_time": 100, "min_spawns": 1, "max_spawns": 1})");
    Run(0.1);
    Monster& monster = *GetArea().ActiveMonsters().front();
    MonsterSpatialHash& places = GetArea().GetMonsterSpatialHash();
    const auto found
        = [&](base::Vector2 center, float radius) { return !places.GetMonstersInArea(center, radius, {1, 1}).empty(); };
    EXPECT_FALSE(found(monster.Position(), 50)) << "it is still walking in";
    Run(2);
    EXPECT_TRUE(found(monster.Position(), 0));
    // 60 to the side with a radius of 50 misses by 10, while radius 0 on the spot itself was
    // enough.
    EXPECT_FALSE(found(monster.Position() + base::Vector2{60, 0}, 50));
    EXPECT_GE(places.MonsterActiveXPosition(), monster.X());
    // Removal has to take the monster out of the hash as well; a radius of 500 around its last
    // position would still find a leftover entry.
    Remove(0);
    EXPECT_FALSE(found(monster.Position(), 500));
}
