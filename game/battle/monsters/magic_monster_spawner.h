/*
 * Declares a spawner that holds its source weakly, so the source may vanish before the spawner
 * does.
 */
#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/battle/monsters/monster_spawner.h"
#include "game/names.h"

namespace game
{

// Lets monsters appear beside a monster or a piece of scenery.
class MagicMonsterSpawner : public MonsterSpawner
{
public:
    MagicMonsterSpawner(engine::Drawable& source, const Json&);
    MagicMonsterSpawner(Monster& source, const Json&);

protected:
    void Spawn(const MonsterSpawnInfo&) override;

private:
    void SourceKilled(Monster&, const LastHitInfo&, bool shouldDeactivate);

    // Tells a monster that is gone from scenery that never was one; monsterSource is empty in both
    // cases.
    const bool fromMonster;
    Weak<Monster> monsterSource;
    Weak<engine::Drawable> source;
    float offsetX;
    float offsetY;
    float walkX;
    float yRange;
    bool keepSpawnY;
    bool withFavorHealthOnly;
};

}
