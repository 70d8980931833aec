#pragma once

#include "game/battle/forward.h"
#include "game/battle/monsters/burst_monster_spawner.h"
#include "game/names.h"

namespace game
{

// Lets monsters drop from a large monster that stands in the area and throws them off.
class TRexMonsterSpawner : public BurstMonsterSpawner
{
public:
    TRexMonsterSpawner(Monster& source, const Json&);

protected:
    Monster* Carrier() const override { return source; }
    bool CarrierIsBusy(const Monster&) const override;
    void BurstStarts(Monster& carrier) override;
    void Drop(Monster& carrier, const MonsterSpawnInfo&) override;

private:
    void SourceKilled(Monster&, const LastHitInfo&, bool shouldDeactivate);

    Weak<Monster> source;
};

}
