#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "game/battle/forward.h"
#include "game/battle/monsters/monster_generator.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/rules/forward.h"

namespace game
{

// Every area has one. In ordinary areas a wave comes when its time is over, or as soon as no monster that blocks waves
// is left. Areas with boss waves go through their list, and begin it anew while anybody fights.
//
// Its sources are split: standard_monster_generator.cpp (regular waves) and _bosses.
class StandardMonsterGenerator : public MonsterGenerator
{
public:
    using MonsterSource = Callback<Ref<MonsterDef>(AreaLevel&)>; // none: somebody else decides

    Ref<MonsterDef> GetRandomMonster(const Json& addedProperties = {}) const; // a regular one, or none
    void SpawnRandomMonsterGroup(std::int32_t count);
    void AddMonsterSpawner(MonsterSource); // asked first for each regular monster
    void RemoveMonsterSpawner(const MonsterSource&);
    void SetNextWaveToSpawnTreasureMonsters(std::vector<double> amounts, std::int32_t killDelay);
    float MonsterSpawnStaggerDelay() const { return staggerDelay; } // seconds between two monsters of a wave
    void SetMonsterSpawnStaggerDelay(float to) { staggerDelay = to; }

    bool LastBossKilledFlag = false;
    std::int32_t WaveNumber = 0; // of the boss waves, from 1
    std::int32_t NumBossWaves = 0;

    void CheckForNewSpawns() override;

protected:
    void PauseInternal() override;
    void ResumeInternal() override;
    void ActivateInternal() override;
    void DeactivateInternal() override;
    void SpawnMonster(Ref<MonsterDef>, double delay) override; // with its duplicates

private:
    GameRules* Rules() const;
    Ref<MonsterDef> CreateMonsterDef(std::int32_t id, bool boss) const;
    void SpawnNewWave();
    void SpawnRegularWave(const GameRules&);
    std::int32_t RegularWaveSize(const GameRules&) const;
    void SpawnExtraEnemies(double delay);
    void SpawnNewMonster(double delay, const Json& addedProperties = {});
    bool SpawnCollectMonster(double delay, const Json& addedProperties); // true: it comes in place of a regular one
    void UpdateNextCollectMonster(bool areaStart);
    void CheckForGuaranteedSpawns(double delay);
    bool TrySpawnRandomWaves(bool isBossWave); // false: they replace the usual one
    std::int32_t GetNumberOfSimultaneousSpawnsForWave();
    std::vector<std::int32_t> GetNonBossMonsters() const;
    void AreaEffectKeysChanged(EffectKeyCollection&, EffectKey&);
    void ReadSpawnDelay();

    void StartBossWaves(bool isRepeat);
    void SpawnNextBossWave();
    bool OnlyBossIsLeft() const;
    void AddAdditionalBosses(std::vector<Ref<MonsterDef>>& wave, std::int32_t index, bool isFinal);
    void AnyMonsterKilled(ActiveCampaignData&, Monster&);
    void BossMonsterLootLocation(ActiveCampaignData&, Monster&);

    base::Subscriptions listen;
    engine::SimpleTimer spawnTimer;
    engine::SimpleTimer spawnDelayTimer; // several changes are read once
    float staggerDelay = 0.4f;
    std::int32_t treasureMonsterKillDelay = 0;
    std::size_t treasureMonsters = 0;
    std::int32_t waveID = 0;
    std::int32_t monstersUntilCollectMonsterSpawned = 0; // −1: no more
    std::size_t nextCollectGivenMonster = 0;
    std::vector<MonsterSource> potentialMonsterSpawners;
    std::int32_t realNumBossWaves = 0; // of the definition
    bool isRepeatBossWaves = false;
    std::optional<std::int32_t> firstWaveWithNoMonsters; // ends the search when all waves are empty
};

}
