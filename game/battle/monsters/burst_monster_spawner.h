#pragma once

#include "engine/core/tween_group.h"
#include "game/battle/monsters/monster_spawner.h"
#include "game/names.h"

namespace game
{

// Base of spawners that let monsters drop from a carrier. Requests gather for a moment and come together: the first one
// after a pause begins a burst.
class BurstMonsterSpawner : public MonsterSpawner
{
protected:
    BurstMonsterSpawner(const Json&, float gatherTime);

    void Spawn(const MonsterSpawnInfo&) final;
    void ActivateInternal() override;
    void DeactivateInternal() override;

    virtual Monster* Carrier() const = 0; // none: nothing comes
    virtual bool CarrierIsBusy(const Monster&) const = 0;
    virtual void BurstStarts(Monster& carrier) = 0;
    virtual void Drop(Monster& carrier, const MonsterSpawnInfo&) = 0;

    void GrowFrom(Monster&, float scale);
    void DeclineQueued(); // the carrier won't come back
    // Lets the monster's picture fall from the carrier's height to the ground.
    void Fall(Monster&, float distance, Callback<void()> landed = {});

    const float offsetX;
    const float offsetY;
    float pause = 2; // seconds from one burst to the next

private:
    void Update(float elapsed);

    const float gatherTime;
    float timeSinceBurst = 0;
    std::vector<MonsterSpawnInfo> queuedMonsters;
    engine::TweenGroup spawnAnimations;
};

}
