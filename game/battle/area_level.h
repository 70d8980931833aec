#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/rules/forward.h"

namespace game
{

// One numbered level of the running adventure. The campaign data owns it; AdventureDef::GetAreaByLevel gives it.
class AreaLevel : public base::Object
{
public:
    // The level's number counts from 1, the place in the adventure's list of areas from 0. Adventures with fewer areas
    // go through them again.
    AreaLevel(ActiveCampaignData&, AreaDef&, std::int32_t areaIndex, std::int32_t level);

    std::int32_t Level() const { return level; }
    AreaDef& GetAreaDef() const { return *def; } // with this level's overrides
    WeatherType Weather() const; // at the start of the area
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
    void SetQuestComplete(); // tells nobody, and the party stays
    void ResetQuest(bool sendEvent);
    void SetQuest(bool applyChanges);
    std::int32_t SpawnNextQuestLoot(std::int32_t requestedAmount); // how many to drop
    void MonsterNotConsideredForQuestLoot();
    void DecrementLootSpawned();
    // Fit for this level and yours to change. None: unknown id.
    Ref<MonsterDef> CreateMonsterDef(std::int32_t monsterID, const Json& copyProperties = {}, bool isBoss = false);
    Ref<MonsterDef> CreateMonsterDef(MonsterDef& from, const Json& copyProperties = {}, bool isBoss = false);
    Ref<MonsterDef> CreateTreasureMonster(std::optional<Quad> gold = {}); // none: as much as its definition says
    MonsterDef* CreateOrGetCachedMonsterDef(std::int32_t monsterID); // only to read
    // Waves count from 1. Empty if there is no such wave.
    std::vector<Ref<MonsterDef>> GetBossWave(std::int32_t waveNumber, bool flagAsBoss = false);
    Ref<MonsterDef> GetLastBossMonster(const Json& copyProperties);
    Ref<MonsterDef> AdminTestCreateMonsterDef(MonsterDef&, std::int32_t spawnLevel);
    Quad Health() const;
    Quad MonsterGold() const;
    Quad GetAverageMonsterHealth();
    double GetSpawnTime(GameRules*) const;
    std::int32_t GetAverageNumberOfMonstersPerWave(GameRules*) const;
    // 0 without rules.
    double ComputeMonsterAttackDPS(MonsterDef*, std::int32_t levelOffset, std::int32_t levelMultiplier);

private:
    // Rules may count each level several times, and begin elsewhere.
    Quad ComputeHealth(std::int32_t levelOffset, std::int32_t levelMultiplier) const;
    Quad ComputeGold(std::int32_t levelOffset, std::int32_t levelMultiplier) const;
    bool AddPropertiesFor(MonsterDef& from, MonsterDef& to) const; // true if there were any
    void FinishProperties(MonsterDef&, bool changed) const;
    double QuestMultiplierOfEffects(double multiplier, std::vector<EffectKey*>& sources);
    void AreaProgressComplete();
    Quad AverageOfMonsters(Quad (*valueOf)(MonsterDef&));

    ActiveCampaignData& campaign;
    const Ref<GameRules> rules;
    const Ref<AreaDef> def; // its own
    const std::int32_t areaIndex;
    std::int32_t level;
    Quad health;
    Quad monsterGold;
    std::string questDesc;
    std::string questProgressSentence;
    std::int32_t questAmount = 1;
    std::int32_t questRemaining = 5;
    std::int32_t lootInterval = 1; // kills for each drop of the quest
    std::int32_t lootRequested = 0; // kills since the last drop
    std::int32_t lootSpawned = 0;
    Dictionary<std::int32_t, Ref<MonsterDef>> monsterDefs;
};

}
