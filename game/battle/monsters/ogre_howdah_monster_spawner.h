#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/battle/monsters/burst_monster_spawner.h"
#include "game/names.h"

namespace game
{

// Lets monsters drop from the back of a monster that walks in like others. After its death the next one of its kind
// carries them.
class OgreHowdahMonsterSpawner : public BurstMonsterSpawner
{
public:
    OgreHowdahMonsterSpawner(std::int32_t monsterID, const Json&);

protected:
    void ActivateInternal() override;
    void DeactivateInternal() override;
    Monster* Carrier() const override { return source; }
    bool CarrierIsBusy(const Monster&) const override;
    void BurstStarts(Monster&) override;
    void Drop(Monster& carrier, const MonsterSpawnInfo&) override;

private:
    void AreaMonsterSpawned(ActiveCampaignData&, Monster&);
    void SourceKilled(Monster&, const LastHitInfo&, bool shouldDeactivate);

    const std::int32_t monsterID;
    Weak<Monster> source;
    base::Subscriptions listen;
};

}
