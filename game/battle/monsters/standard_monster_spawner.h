#pragma once

#include "game/battle/monsters/monster_spawner.h"
#include "game/names.h"

namespace game
{

// Lets monsters walk in from the right edge, on any lane.
class StandardMonsterSpawner : public MonsterSpawner
{
public:
    explicit StandardMonsterSpawner(const Json& = {});

protected:
    void Spawn(const MonsterSpawnInfo&) override;
    void ActivateInternal() override;
    void DeactivateInternal() override;

private:
    using Range = std::optional<std::pair<float, float>>;
    static Range ReadRange(const Json&, Symbol key); // of "100,300"
    float ChooseLane(const MonsterDef&) const;
    void Update();

    Range yRange;
    Range bossYRange;
    std::optional<std::int32_t> spawnX; // from the play area's right edge
    std::optional<float> zOffsetBaseY;
    std::optional<float> zOffset;
};

}
