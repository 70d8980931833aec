#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/change_by_area.h"

namespace game
{

struct PotentialWave {
    std::vector<std::int32_t> MonsterIDs;
    std::pair<std::int32_t, std::int32_t> NumRange;
};

class RandomMonsterWaveInfo : public MinAreaChange
{
public:
    double Chance = 1;
    double WaveDelay = 1.8;
    bool AffectsBossLevels = false;
    bool ReplaceWave = true;
    std::vector<Ref<MonsterDef>> GetMonstersForWave(AreaLevel&) const;
    std::vector<PotentialWave> Waves;
};

}
