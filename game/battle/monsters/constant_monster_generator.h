#pragma once

#include "game/battle/monsters/monster_generator.h"
#include "game/names.h"

namespace game
{

// Brings a monster every few seconds, by default only while the background scrolls.
class ConstantMonsterGenerator : public MonsterGenerator
{
public:
    explicit ConstantMonsterGenerator(const Json&);

protected:
    void ActivateInternal() override;
    void DeactivateInternal() override;

private:
    void Update(float elapsed);
    void SpawnNewMonster(double delay);

    float baseTime; // seconds between two
    float randomAmount;
    std::vector<std::int32_t> monsterIDs;
    bool staticMonsters;
    bool stopOnBGStop;
    bool allowStun;
    std::int32_t spawnNum; // at once
    float multiSpawnDelay;
    float nextSpawnTime = -1;
};

}
