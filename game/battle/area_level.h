#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/forward.h"

namespace game
{

// One numbered level of the running adventure. The campaign data owns it; AdventureDef::GetAreaByLevel gives it.
class AreaLevel : public base::Object
{
public:
    std::int32_t Level() const;
    AreaDef& GetAreaDef() const; // with this level's overrides
    std::string DisplayName() const;
    bool IsBossArea() const; // each fifth
    bool IsLoopedArea() const;
    bool IsAvailable() const;
    AreaLevel* PreviousArea() const;
    AreaLevel* NextArea() const;
    static bool IsBossLevel(std::int32_t level);
    std::string QuestDesc() const;
    std::string QuestProgressSentence() const;
    std::int32_t QuestAmount() const;
    std::int32_t QuestRemaining() const;
    bool IsComplete() const;
    bool AddQuestProgress(std::int32_t amount); // true: completed by it
    void ForceCompleteQuest();
    void ResetQuest(bool sendEvent);
    void SetQuest(bool applyChanges);
    std::int32_t SpawnNextQuestLoot(std::int32_t requestedAmount); // how many to drop
    void MonsterNotConsideredForQuestLoot();
    void DecrementLootSpawned();
    // Also from a MonsterDef&: fit for this level and yours to change; none: unknown id.
    Ref<MonsterDef> CreateMonsterDef(std::int32_t monsterID, const Json& copyProperties = {}, bool isBoss = false);
    MonsterDef* CreateOrGetCachedMonsterDef(std::int32_t monsterID); // only to read
    // From 1; empty: none.
    std::vector<Ref<MonsterDef>> GetBossWave(std::int32_t waveNumber, bool flagAsBoss = false) const;
    Ref<MonsterDef> GetLastBossMonster(const Json& copyProperties) const;
    Ref<MonsterDef> AdminTestCreateMonsterDef(MonsterDef&, std::int32_t spawnLevel);
    Quad Health() const;
    Quad MonsterGold() const;
    Quad GetAverageMonsterHealth() const;
    double GetSpawnTime(GameRules*) const;
    std::int32_t GetAverageNumberOfMonstersPerWave(GameRules*) const;
    // 0 without rules.
    double ComputeMonsterAttackDPS(MonsterDef*, std::int32_t levelOffset, std::int32_t levelMultiplier);
};

}
