/*
 * Runs a countdown each frame and, when it ends, asks for a group of monsters, then picks the next
 * waiting time at random around a base. The ids and settings come from the data in the
 * constructor. Activation hooks Update into the frame manager and deactivation unhooks it. Each
 * monster gets a definition of its own, adjusted here before it goes to SpawnMonster.
 */
#include "game/battle/monsters/constant_monster_generator.h"

#include "base/log.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/defs/battle/monster_def.h"
#include "game/visuals/background/paralax_background.h"

namespace game
{

// Without "allow_stun", only static monsters resist stuns; this default reads staticMonsters, so
// that field must stay declared before allowStun.
ConstantMonsterGenerator::ConstantMonsterGenerator(const Json& data)
    : baseTime(SafeRead::Float(data, "base_time"_sym)),
      randomAmount(SafeRead::Float(data, "random"_sym)),
      staticMonsters(SafeRead::Bool(data, "static"_sym)),
      stopOnBGStop(SafeRead::Bool(data, "stop_on_bg_stop"_sym, true)),
      allowStun(SafeRead::Bool(data, "allow_stun"_sym, !staticMonsters)),
      spawnNum(SafeRead::Count(data, "spawn_num"_sym, 1)),
      multiSpawnDelay(SafeRead::Float(data, "multispawn_delay"_sym, 0.2f))
{
    if (data.Has("monster_id"_sym))
        monsterIDs.push_back(SafeRead::Int(data, "monster_id"_sym));
    // Adds to the single id above, so an id given in both places is in the list twice.
    for (const std::int32_t id : SafeRead::ListInt(data, "monster_ids"_sym))
        monsterIDs.push_back(id);
}

void ConstantMonsterGenerator::ActivateInternal()
{
    nextSpawnTime = 0.3f;
    engine::EnterFrameManager::Instance().Add(this, Bind<&ConstantMonsterGenerator::Update>(this));
}

void ConstantMonsterGenerator::DeactivateInternal()
{
    engine::EnterFrameManager::Instance().Remove(this);
}

void ConstantMonsterGenerator::Update(float elapsed)
{
    // The countdown stands still here, so a stop delays the next group and doesn't skip it.
    if (Paused() || !area->Active()
        || (stopOnBGStop && (area->ScrollSpeed() <= 0 || area->GetParalaxBackground().Paused())))
        return;
    if (nextSpawnTime > 0)
        nextSpawnTime -= elapsed;
    if (nextSpawnTime > 0)
        return;
    // With spawnNum 3 and a delay of 0.2, the monsters get delays of 0, 0.2 and 0.4 seconds.
    for (std::int32_t i = 0; i < spawnNum; ++i)
        SpawnNewMonster(multiSpawnDelay * float(i));
    // A base of 4 and a random amount of 2 give 3 to 5 seconds.
    nextSpawnTime = baseTime - randomAmount / 2 + randomAmount * engine::Utils::RandomFloat();
}

void ConstantMonsterGenerator::SpawnNewMonster(double delay)
{
    if (monsterIDs.empty() || !areaLevel)
        return;
    if (const Ref<MonsterDef> def = CreateMonsterDef(monsterIDs)) {
        // The setting can make a monster static, but it leaves one that its definition makes
        // static as it is.
        def->StaticMonster = def->StaticMonster || staticMonsters;
        def->AllowStun = allowStun;
        SpawnMonster(def, delay);
    } else
        base::Log::Error("ConstantMonsterGenerator tried to spawn a monster, but the monster define was null!");
}

}
