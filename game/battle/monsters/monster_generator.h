#pragma once

#include "game/battle/area_types.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Decides which monsters come, when and how many, and hands them to one of its spawners. The area owns it for one
// level, the standard one for ever.
class MonsterGenerator : public base::Object
{
public:
    void Setup(OstvarsGameController&);
    void SetAreaLevel(AreaLevel&);
    void SetGeneralData(const Json&);
    void Activate();
    void Deactivate();
    bool Active() const { return active; }
    void Pause();
    void Resume(); // needed once for each Pause
    bool Paused() const { return pauseCount > 0; }

    void AddSpawner(MonsterSpawner&);
    void RemoveSpawner(MonsterSpawner&);
    const std::vector<Ref<MonsterSpawner>>& Spawners() const { return spawners; }
    void Clear(); // for the next level

    virtual void CheckForNewSpawns() { } // monsters have left the area
    std::int32_t CountWaitingByMonsterId(std::int32_t monsterID) const; // monsters on their way
    void AddChainedMonster(Monster& from, Monster& added); // made by one of its monsters
    bool Tracks(const Monster&) const; // made here and still in play
    void Track(Monster&);
    const MonsterList& AliveSpawnedMonsters() const { return aliveSpawnedMonsters; }
    bool DefaultNonBlockingMonsters = false; // the next regular wave doesn't wait for them

protected:
    virtual void PauseInternal() { }
    virtual void ResumeInternal() { }
    virtual void ActivateInternal() = 0;
    virtual void DeactivateInternal() = 0;
    virtual void SpawnMonster(Ref<MonsterDef>, double delay); // none: nothing happens
    Ref<MonsterDef> CreateMonsterDef(const std::vector<std::int32_t>& monsterIDs, const Json& properties = {}) const;

    OstvarsGameController* gameController = nullptr;
    Area* area = nullptr;
    Ref<AreaLevel> areaLevel;

private:
    void MonsterSpawned(Monster&);
    void MonsterDeclined(MonsterDef&);
    void NoLongerWaiting(std::int32_t monsterID);
    void MonsterDeactivated(Monster&);

    bool active = false;
    std::int32_t pauseCount = 0;
    std::vector<Ref<MonsterSpawner>> spawners;
    MonsterList aliveSpawnedMonsters;
    Json additionalProperties;
    Dictionary<std::int32_t, std::int32_t> waitingSpawnsByMonsterId;
};

}
