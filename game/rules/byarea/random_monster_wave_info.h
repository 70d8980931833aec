#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/change_by_area.h"
#include "game/rules/forward.h"

namespace game
{

struct PotentialWave {
    std::vector<std::int32_t> MonsterIDs;
    std::pair<std::int32_t, std::int32_t> NumRange{1, 4};
    Json Properties;
    Dictionary<std::int32_t, Json> PropertiesByID;
    Json PotentialBoss; // nothing: none
};

// Now and then a random wave comes before or instead of a regular one.
class RandomMonsterWaveInfo : public MinAreaChange
{
public:
    RandomMonsterWaveInfo(const GameRules& owner, const Json&);

    double Chance = 1; // of each regular wave
    double WaveDelay = 1.8; // seconds, of a wave that doesn't replace another
    bool AffectsBossLevels = false;
    bool ReplaceWave = true;
    std::vector<PotentialWave> Waves;
    std::vector<Ref<MonsterDef>> GetMonstersForWave(AreaLevel&); // may be empty

private:
    std::int32_t DrawCount(const PotentialWave&, std::int32_t level) const;
    Ref<MonsterDef> MakeMonster(AreaLevel&, const PotentialWave&, std::int32_t monsterID) const;

    const GameRules& rules; // own the entry
    Json properties;
    Dictionary<std::int32_t, Json> propertiesByID;
    bool uniformDistribution = true;
    std::int32_t addedMonsters = 0; // for every so many levels
    std::int32_t levelsPerAddition = 0;
    std::int32_t lastLevelWithBoss = -1;
};

}
