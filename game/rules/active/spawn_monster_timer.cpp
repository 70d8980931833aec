/*
 * Spawns one kind of monster in the current area at a fixed interval. ApplyEffects stores the
 * controller and starts a one-shot timer, which Spawn starts again, so the loop lasts until
 * RemoveEffects stops it or Spawn finds an area without a level.
 */
#include "game/rules/active/spawn_monster_timer.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/collection/effect_key_collection.h"

namespace game
{

SpawnMonsterTimer::SpawnMonsterTimer(const Json& details)
    : monsterID(SafeRead::Int(details, "monster_id"_sym)),
      bossLevels(SafeRead::Bool(details, "boss_levels"_sym)),
      time(SafeRead::Float(details, "time"_sym)),
      timeBase(SafeRead::Bool(details, "real_time"_sym) ? engine::FrameTime::Real : engine::FrameTime::Game)
{
}

void SpawnMonsterTimer::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    timer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    StartTimer();
}

void SpawnMonsterTimer::RemoveEffects()
{
    timer.Stop();
}

void SpawnMonsterTimer::StartTimer()
{
    timer.Start(time, Bind<&SpawnMonsterTimer::Spawn>(this), engine::Repeat::Once, timeBase);
}

void SpawnMonsterTimer::Spawn()
{
    Area& area = controller->GetArea();
    AreaLevel* const level = area.GetAreaLevel();
    if (!level)
        return;
    // Restarted ahead of the checks below, so that a boss area or a blocking effect key costs this
    // one monster but not the later ones.
    StartTimer();
    if ((!bossLevels && level->IsBossArea())
        || area.EffectKeys().HasEffect("block_spawn_monster_timer"_sym, ParentMode::DontIncludeParents))
        return;
    if (Ref<MonsterDef> monster = level->CreateMonsterDef(monsterID)) {
        monster->BlocksSpawns = false;
        area.SpawnMonster(std::move(monster));
    }
}

}
