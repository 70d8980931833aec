/*
 * Places each new monster at the right side of the play area and ends its entrance once it has
 * walked in far enough. The optional settings are read once on construction; what is left out
 * falls back to the play area, the area's definition or the monster's own. While active, a pass of
 * the frame manager watches the spawned monsters, so activation and deactivation have to come in
 * pairs.
 */
#include "game/battle/monsters/standard_monster_spawner.h"

#include "base/number.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"

namespace game
{

StandardMonsterSpawner::StandardMonsterSpawner(const Json& data)
    : yRange(ReadRange(data, "y_range"_sym)),
      bossYRange(ReadRange(data, "boss_y_range"_sym)),
      spawnX(SafeRead::NullableInt(data, "spawn_x"_sym))
{
    if (data.Has("z_offset_base_y"_sym))
        zOffsetBaseY = SafeRead::Float(data, "z_offset_base_y"_sym);
    if (data.Has("z_offset"_sym))
        zOffset = SafeRead::Float(data, "z_offset"_sym);
}

StandardMonsterSpawner::Range StandardMonsterSpawner::ReadRange(const Json& data, Symbol key)
{
    // Gives no range unless both halves around the comma are numbers, and the usual lanes then
    // apply: "100,300" is read as 100 to 300, "100" as none.
    const std::string text = SafeRead::GetString(data, key);
    const std::size_t comma = text.find(',');
    if (comma == std::string::npos)
        return {};
    const auto first = base::ParseReal(std::string_view(text).substr(0, comma));
    const auto second = base::ParseReal(std::string_view(text).substr(comma + 1));
    return first && second ? Range({float(*first), float(*second)}) : std::nullopt;
}

void StandardMonsterSpawner::ActivateInternal()
{
    engine::EnterFrameManager::Instance().Add(this, Bind<&StandardMonsterSpawner::Update>(this));
}

void StandardMonsterSpawner::DeactivateInternal()
{
    engine::EnterFrameManager::Instance().Remove(this);
}

void StandardMonsterSpawner::Spawn(const MonsterSpawnInfo& info)
{
    const MonsterDef& def = *info.Def;
    const GamePlayAreaRect& place = gameController->PlayAreaRect();
    const std::int32_t x = (spawnX ? place.PlayAreaRight() + *spawnX : place.SpawnX()) + def.SpawnOffsetX;
    // ForceSpawnY wins over any range, yet a lane is chosen in either case, since the argument is
    // evaluated first.
    Monster* const monster = ActivateMonster(info, {float(x), def.ForceSpawnY.value_or(ChooseLane(def))});
    if (!monster)
        return;
    // Only one offset is set. With a base of 400, a monster at y 250 gets 150 and one at 380 gets
    // 20, so the offset evens out the lanes.
    if (zOffsetBaseY)
        monster->SetZOffset("standardspawner"_sym, *zOffsetBaseY - monster->Y());
    else if (zOffset)
        monster->SetZOffset("standardspawner"_sym, *zOffset);
    else if (def.ZOffset != 0)
        monster->SetZOffset("def"_sym, def.ZOffset);
    AddMonster(*monster, info);
}

float StandardMonsterSpawner::ChooseLane(const MonsterDef& def) const
{
    if (const Range& range = def.Boss ? bossYRange : yRange)
        return range->first + engine::Utils::RandomFloat() * (range->second - range->first);
    if (!def.Boss)
        return RandomLane();
    const AreaDef& areaDef = areaLevel->GetAreaDef();
    const float start = areaDef.SpawnAreaStart(), end = areaDef.SpawnAreaEnd();
    // Bosses keep out of the first third of the spawn area: from 100 to 400 they get 199 to 400.
    return float(gameController->PlayAreaRect().GetRandomSpawnY(start + (end - start) * 0.33f, end));
}

void StandardMonsterSpawner::Update()
{
    // Monsters with a special spawn are passed over here even when they are beyond this line.
    const float complete = area->MonsterTransitionCompleteX();
    for (std::size_t i = 0; i < SpawnedMonsters().size();
        ++i) // one that goes away meanwhile leaves the next to the next pass
        if (Monster& monster = *SpawnedMonsters()[i];
            monster.Transitioning() && monster.X() < complete && !monster.HasSpecialSpawn())
            monster.DoneTransitioning();
}

}
