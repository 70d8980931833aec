/*
 * Places requested monsters next to a source and lets them walk to their lane, where they count as
 * arrived. Spawn declines a request while the source can't bring anything. A source passed as a
 * Monster also takes the spawner out of the area when it is killed for good.
 */
#include "game/battle/monsters/magic_monster_spawner.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"

namespace game
{

MagicMonsterSpawner::MagicMonsterSpawner(engine::Drawable& source, const Json& data)
    : fromMonster(dynamic_cast<Monster*>(&source)),
      monsterSource(dynamic_cast<Monster*>(&source)),
      source(&source),
      offsetX(SafeRead::Float(data, "offset_x"_sym, -100)),
      offsetY(SafeRead::Float(data, "offset_y"_sym)),
      walkX(SafeRead::Float(data, "walk_x"_sym, -100)),
      yRange(SafeRead::Float(data, "y_range"_sym)),
      keepSpawnY(SafeRead::Bool(data, "keep_spawn_y"_sym)),
      withFavorHealthOnly(SafeRead::Bool(data, "with_favor_health_only"_sym))
{
}

MagicMonsterSpawner::MagicMonsterSpawner(Monster& source, const Json& data)
    : MagicMonsterSpawner(static_cast<engine::Drawable&>(source), data)
{
    // OnKilled loses its listeners at the next Activate, so this holds for the source's present
    // life.
    source.OnKilled.Add(Bind<&MagicMonsterSpawner::SourceKilled>(this));
}

void MagicMonsterSpawner::Spawn(const MonsterSpawnInfo& info)
{
    const bool hasFavorHealth
        = monsterSource && monsterSource->CurrentHealthRange().HealthType == MonsterHealthType::Favor;
    // Scenery has no health range, so withFavorHealthOnly declines each of its requests.
    if (!source || (fromMonster && (!monsterSource || monsterSource->Stunned()))
        || (withFavorHealthOnly && !hasFavorHealth))
        return Decline(info);
    const Vector2 from = source->Position();
    // A yRange of 100 spreads the monsters from 50 above to 50 below the offset point.
    const float y = yRange * (engine::Utils::RandomFloat() - 0.5f) + from.y + offsetY;
    Monster* const monster = ActivateMonster(info, {from.x + offsetX, y});
    if (!monster)
        return;
    // Must come before WalkTo, whose target reads SpawnY.
    if (!keepSpawnY)
        monster->SetSpawnY(RandomLane());
    monster->WalkTo({std::trunc(from.x + walkX), monster->SpawnY()},
        Bind(monster, [](Monster& arrived) { arrived.DoneTransitioning(); }), {}, "walk"_sym);
    AddMonster(*monster, info);
}

void MagicMonsterSpawner::SourceKilled(Monster&, const LastHitInfo&, bool shouldDeactivate)
{
    if (shouldDeactivate)
        area->RemoveMonsterSpawner(*this);
}

}
