#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Decide what comes when. The area owns them for one level, the standard one for ever.
class MonsterGenerator : public base::Object
{
public:
    void Setup(OstvarsGameController&);
    void SetAreaLevel(AreaLevel&);
    void SetGeneralData(const Json&);
    void Activate();
    void Deactivate();
    bool Active() const;
    void Pause();
    void Resume(); // nests
    void AddSpawner(MonsterSpawner&);
    void RemoveSpawner(MonsterSpawner&);
    const std::vector<Ref<MonsterSpawner>>& Spawners() const;
    void Clear();
    virtual void CheckForNewSpawns();
    virtual std::int32_t CountWaitingByMonsterId(std::int32_t) const;
    bool DefaultNonBlockingMonsters = false;
    void AddChainedMonster(Monster& from, Monster& added); // made by one of its monsters
};

}
