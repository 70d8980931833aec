/*
 * Hands monster definitions to randomly chosen spawners and keeps track of what becomes of them. A
 * request counts as waiting under its monster id until the spawner reports back through
 * MonsterSpawned or MonsterDeclined. A spawned monster then stays in the alive list until it, or
 * the generator, is deactivated. Setup must come before the first spawn, because MonsterSpawned
 * uses area, and CreateMonsterDef yields nothing before SetAreaLevel.
 */
#include "game/battle/monsters/monster_generator.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_spawner.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"

namespace game
{

void MonsterGenerator::Setup(OstvarsGameController& controller)
{
    gameController = &controller;
    area = &controller.GetArea();
}

void MonsterGenerator::SetAreaLevel(AreaLevel& level)
{
    areaLevel = &level;
}

void MonsterGenerator::SetGeneralData(const Json& data)
{
    // Anything but a dictionary leaves the earlier properties in place.
    if (data["properties"_sym].AsDictionary())
        additionalProperties = data["properties"_sym];
}

void MonsterGenerator::Activate()
{
    // The exchange sets the flag and returns its old value, so a repeated call doesn't reach
    // ActivateInternal.
    if (!std::exchange(active, true))
        ActivateInternal();
}

void MonsterGenerator::Deactivate()
{
    if (!std::exchange(active, false))
        return;
    aliveSpawnedMonsters.clear();
    waitingSpawnsByMonsterId.Clear(); // the spawners drop them too
    DeactivateInternal();
}

void MonsterGenerator::Pause()
{
    // Pauses nest: after two calls to Pause, only the second Resume reaches ResumeInternal.
    if (++pauseCount == 1)
        PauseInternal();
}

void MonsterGenerator::Resume()
{
    // A surplus Resume must not take the count below zero, or the next Pause wouldn't bring it to
    // 1 and would have no effect.
    if (pauseCount > 0 && --pauseCount == 0)
        ResumeInternal();
}

void MonsterGenerator::AddSpawner(MonsterSpawner& spawner)
{
    // A spawner listed twice would be picked twice as often, so duplicates are ignored.
    if (std::ranges::find(spawners, &spawner, &Ref<MonsterSpawner>::Get) == spawners.end())
        spawners.push_back(&spawner);
}

void MonsterGenerator::RemoveSpawner(MonsterSpawner& spawner)
{
    std::erase_if(spawners, [&](const MonsterSpawner* one) { return one == &spawner; });
}

void MonsterGenerator::Clear()
{
    spawners.clear();
    additionalProperties = {};
}

void MonsterGenerator::SpawnMonster(Ref<MonsterDef> def, double delay)
{
    if (!def)
        return;
    if (DefaultNonBlockingMonsters)
        def->BlocksSpawns = false;
    if (spawners.empty())
        return;
    // Counted before the spawner is called, so that a report that comes back at once finds its
    // entry.
    ++waitingSpawnsByMonsterId[def->ID];
    if (!additionalProperties.IsNothing())
        def->AddProperties(additionalProperties);
    const Ref<MonsterSpawner> spawner = engine::Utils::GetRandomElement(spawners);
    spawner->SpawnMonster(this, std::move(def), delay, Bind<&MonsterGenerator::MonsterSpawned>(this),
        Bind<&MonsterGenerator::MonsterDeclined>(this));
}

// Gives null without an area level or without ids; SpawnMonster accepts that null and does
// nothing.
Ref<MonsterDef> MonsterGenerator::CreateMonsterDef(
    const std::vector<std::int32_t>& monsterIDs, const Json& properties) const
{
    return areaLevel && !monsterIDs.empty()
        ? areaLevel->CreateMonsterDef(engine::Utils::GetRandomElement(monsterIDs), properties)
        : nullptr;
}

void MonsterGenerator::MonsterSpawned(Monster& monster)
{
    area->BasicMonsterSpawned();
    NoLongerWaiting(monster.Def().ID);
    Track(monster);
}

void MonsterGenerator::MonsterDeclined(MonsterDef& def)
{
    NoLongerWaiting(def.ID);
}

void MonsterGenerator::NoLongerWaiting(std::int32_t monsterID)
{
    // With two waiting, the first report leaves 1 and the second removes the entry. An unknown id
    // is ignored, as when a report arrives after Deactivate has cleared the counts.
    if (std::int32_t* count = waitingSpawnsByMonsterId.Find(monsterID); count && --*count < 1)
        waitingSpawnsByMonsterId.Remove(monsterID);
}

std::int32_t MonsterGenerator::CountWaitingByMonsterId(std::int32_t monsterID) const
{
    return waitingSpawnsByMonsterId.Get(monsterID);
}

void MonsterGenerator::AddChainedMonster(Monster& from, Monster& added)
{
    // A monster that comes from a tracked one is tracked as well, without ever having counted as
    // waiting. Those that come from other monsters are left out.
    if (Tracks(from))
        Track(added);
}

bool MonsterGenerator::Tracks(const Monster& monster) const
{
    return std::ranges::find(aliveSpawnedMonsters, &monster) != aliveSpawnedMonsters.end();
}

void MonsterGenerator::Track(Monster& monster)
{
    monster.OnDeactivate.Add(Bind<&MonsterGenerator::MonsterDeactivated>(this));
    aliveSpawnedMonsters.push_back(&monster);
}

void MonsterGenerator::MonsterDeactivated(Monster& monster)
{
    // Does nothing if Deactivate has already emptied the list.
    std::erase(aliveSpawnedMonsters, &monster);
}

}
