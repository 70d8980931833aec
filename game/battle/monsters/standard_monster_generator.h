#pragma once

#include "game/battle/forward.h"
#include "game/battle/monsters/monster_generator.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// First asked for each ordinary monster.
class StandardMonsterGenerator : public MonsterGenerator
{
public:
    Ref<MonsterDef> GetRandomMonster(const Json& addedProperties = {}) const;
    void SetNextWaveToSpawnTreasureMonsters(std::vector<double> amounts, std::int32_t killDelay);
    float MonsterSpawnStaggerDelay() const;
    void SetMonsterSpawnStaggerDelay(float to);
    bool LastBossKilledFlag = false;
    std::int32_t WaveNumber = 0;
    std::int32_t NumBossWaves = 0;
    void AddMonsterSpawner(Callback<Ref<MonsterDef>(AreaLevel&)>);
    void RemoveMonsterSpawner(Callback<Ref<MonsterDef>(AreaLevel&)>); // none: as usual
};

}
