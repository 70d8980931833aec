/*
 * Checks and delays requests for monsters and keeps a list of those in play, leaving the way they
 * enter to a derived class's Spawn. Setup has to run first, since the check reads the area, and
 * RandomLane needs the level as well. A request becomes a MonsterSpawnInfo, which goes to Spawn at
 * once or from a timer; ActivateMonster and AddMonster are there for Spawn to call.
 */
#include "game/battle/monsters/monster_spawner.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_generator.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void MonsterSpawner::Setup(OstvarsGameController& controller)
{
    gameController = &controller;
    area = &controller.GetArea();
}

void MonsterSpawner::SetAreaLevel(AreaLevel& level)
{
    areaLevel = &level;
}

void MonsterSpawner::Activate()
{
    if (std::exchange(active, true))
        return;
    // Pauses last for one activation: keys left on from before are dropped here.
    pauses.Clear();
    ActivateInternal();
}

void MonsterSpawner::Deactivate()
{
    if (!std::exchange(active, false))
        return;
    delays.Clear();
    spawnedMonsters.clear();
    DeactivateInternal();
}

bool MonsterSpawner::CanSpawnMonster(const MonsterDef& def) const
{
    if (Paused() || !AdminAllowSpawns)
        return false;
    // Any such key stops an ordinary monster; a boss is stopped only by a key whose data sets
    // include_bosses.
    for (const EffectKey* const key : area->EffectKeys().GetEffectsByKey("stop_spawns"_sym, ParentMode::IncludeParents))
        if (!def.Boss || SafeRead::Bool(key->Data(), "include_bosses"_sym))
            return false;
    return true;
}

void MonsterSpawner::SpawnMonster(MonsterGenerator* generator, Ref<MonsterDef> def, double delay,
    Callback<void(Monster&)> onSpawned, Callback<void(MonsterDef&)> onDeclined, bool isAdmin)
{
    if (!def)
        return;
    MonsterSpawnInfo info{std::move(def), generator, std::move(onSpawned), std::move(onDeclined)};
    // The check comes when the order is given, not when its delay ends, so a pause that begins
    // meanwhile doesn't decline it here. An admin's order skips the check.
    if (!isAdmin && !CanSpawnMonster(*info.Def))
        Decline(info);
    else if (delay > 0)
        delays.AddNew(float(delay), Bind(this, [this, info] { Spawn(info); }));
    else
        Spawn(info);
}

void MonsterSpawner::Decline(const MonsterSpawnInfo& info)
{
    info.OnDeclined(*info.Def);
}

Monster* MonsterSpawner::ActivateMonster(const MonsterSpawnInfo& info, Vector2 place)
{
    Monster* const monster
        = area->ActivateMonster(info.Def, info.Generator, {std::trunc(place.x), std::trunc(place.y)}, false);
    if (!monster)
        Decline(info);
    return monster;
}

void MonsterSpawner::AddMonster(Monster& monster, const MonsterSpawnInfo& info)
{
    // Runs before the monster is listed, so the callback doesn't find it in SpawnedMonsters yet.
    info.OnSpawned(monster);
    spawnedMonsters.push_back(&monster);
    monster.OnDeactivate.Add(Bind<&MonsterSpawner::MonsterDeactivated>(this));
}

void MonsterSpawner::MonsterDeactivated(Monster& monster)
{
    std::erase(spawnedMonsters, &monster);
}

float MonsterSpawner::RandomLane() const
{
    const AreaDef& def = areaLevel->GetAreaDef();
    return float(gameController->PlayAreaRect().GetRandomSpawnY(def.SpawnAreaStart(), def.SpawnAreaEnd()));
}

}
