/*
 * Plays an area's fixed list of waves from first to last and notes when its last boss has fallen.
 * Starting sets the counters and spawns the first wave at once; a wave that brought monsters and
 * is not the last then starts the timer for the one after it. The wave number may run past the
 * length of the list, which is then gone through again. Before its monsters are spawned, a wave is
 * rewritten in a fixed order: final bosses replaced, extra ones added, bosses dropped on a repeat,
 * then the overrides of the rules. The kill handler compares the same counters to tell whether the
 * area's bosses are done.
 */
#include "base/log.h"
#include "base/number.h"
#include "engine/core/util/utils_random.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/standard_monster_generator.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/features/quest_def.h"
#include "game/rules/game_rules.h"

// Areas whose monsters come in a fixed order, mostly with a boss in the last wave.
namespace game
{

void StandardMonsterGenerator::StartBossWaves(bool isRepeat)
{
    isRepeatBossWaves = isRepeat;
    WaveNumber = 0;
    // realNumBossWaves keeps the length of the list, NumBossWaves the number of waves to play: a
    // list of 3 with an EnemyMultiplier of 2 gives 3 and 6.
    NumBossWaves = realNumBossWaves = areaLevel->GetAreaDef().NumBossWaves();
    const GameRules* const rules = Rules();
    // A rule that demands more kills already brings more monsters.
    if (rules && rules->QuestRequirementMultiplier * rules->GetQuestRequirementMultByArea(areaLevel->Level()) == 1)
        NumBossWaves *= base::ToInt32(base::RoundEven(rules->EnemyMultiplier));
    SpawnNextBossWave();
}

void StandardMonsterGenerator::SpawnNextBossWave()
{
    ++waveID;
    if (!areaLevel || realNumBossWaves < 1)
        return;
    // A wave may be asked for before the timer is over; stopping it keeps the pending call from
    // bringing one more wave.
    spawnTimer.Stop();
    ++WaveNumber;
    // Coming round to the wave that was noted as empty, with none filled since, means that the
    // whole list is empty, so the search stops here.
    if (firstWaveWithNoMonsters == WaveNumber || OnlyBossIsLeft())
        return;

    const AreaDef& def = areaLevel->GetAreaDef();
    const GameRules* const rules = Rules();
    const bool more = WaveNumber < NumBossWaves;
    const bool isFinal = !more && def.FlagLastBossWaveAsBosses;
    // Wraps the running number into the list, counted from 1: with 3 real waves, wave 4 fetches 1
    // again and wave 6 fetches 3.
    const std::int32_t index = (WaveNumber - 1) % realNumBossWaves + 1;
    std::vector<Ref<MonsterDef>> wave = areaLevel->GetBossWave(index, isFinal);
    if (isFinal)
        for (Ref<MonsterDef>& boss : wave) {
            if (rules && rules->ReplaceAllBosses)
                if (Ref<MonsterDef> other = CreateMonsterDef(*rules->ReplaceAllBosses, true))
                    boss = std::move(other);
            // Holds for the replacement and for the original boss, which stays when no other
            // definition could be made.
            boss->PowerBoosts = true;
        }
    // Must come before the bosses are erased, so that added ones are dropped on a repeat too.
    AddAdditionalBosses(wave, index, isFinal);
    if (isRepeatBossWaves && !def.SpawnBossesOnRepeat)
        std::erase_if(wave, [](const MonsterDef* monster) { return monster->Boss; });

    const std::int32_t together = GetNumberOfSimultaneousSpawnsForWave();
    double delay = 0;
    for (std::size_t i = 0; i < wave.size(); ++i) {
        Ref<MonsterDef>& monster = wave[i];
        // Read before the monster is swapped, because the replacement has to count as a boss if it
        // takes the place of one.
        const bool boss = monster->Boss;
        if (const auto* others = !rules ? nullptr
                : boss                  ? &rules->OverrideBossIDs
                                        : &rules->OverrideMonsterIDs;
            others && !others->empty())
            if (Ref<MonsterDef> other = CreateMonsterDef(engine::Utils::GetRandomElement(*others), boss)) {
                monster = std::move(other);
                monster->PowerBoosts = monster->PowerBoosts || boss;
            }
        CheckForGuaranteedSpawns(delay);
        SpawnMonster(monster, delay);
        // Grows only after the monster has been spawned: with together at 2 and a stagger of 0.4,
        // five monsters get the delays 0, 0, 0, 0.4 and 0.8.
        if (std::int32_t(i) >= together)
            delay += staggerDelay;
    }
    TrySpawnRandomWaves(true);
    area->MonsterWaveSpawned();
    CheckForGuaranteedSpawns(staggerDelay * double(wave.size()));

    if (wave.empty()) {
        // Only the first empty wave of a row is noted; a later one must not move the mark, or the
        // search would not end after one round.
        if (!firstWaveWithNoMonsters)
            firstWaveWithNoMonsters = WaveNumber;
        CheckForNewSpawns();
        return;
    }
    firstWaveWithNoMonsters.reset();
    if (more)
        spawnTimer.Start(5, Bind<&StandardMonsterGenerator::SpawnNextBossWave>(this));
}

// In areas whose quest is to kill static monsters, the death of the last one ends the waves.
bool StandardMonsterGenerator::OnlyBossIsLeft() const
{
    const AreaDef& def = areaLevel->GetAreaDef();
    const QuestDef* const quest = def.GetQuestDef();
    // Without a tracked kill the answer is false, so an area where no static monster has fallen
    // yet does not count as cleared.
    const Monster* const killed = area->TrackInitialMonsterKilled();
    return !def.FlagLastBossWaveAsBosses && killed && killed->IsStaticMonster() && quest
        && quest->QuestType == QuestTypes::KillStaticMonsters
        && std::ranges::none_of(area->ActiveMonsters(), [](const Monster* monster) {
               return monster->Active() && monster->IsAlive() && monster->IsStaticMonster();
           });
}

void StandardMonsterGenerator::AddAdditionalBosses(std::vector<Ref<MonsterDef>>& wave, std::int32_t index, bool isFinal)
{
    const GameRules* const rules = Rules();
    const AdditionalBossInfo* const change = rules ? rules->AdditionalBosses->CurrentChange() : nullptr;
    // A change that is not meant for the boss wave is matched against the running number, not the
    // index in the list, so it applies once even if the list is played several times.
    if (!change || !areaLevel->GetAreaDef().FlagLastBossWaveAsBosses
        || !(change->BossWave ? isFinal : change->WaveNumber == WaveNumber))
        return;
    const auto add = [&](std::int32_t id, bool boss) {
        if (Ref<MonsterDef> def = CreateMonsterDef(id, boss)) {
            if (change->UseAreaBoss || !change->UseNextAreaBoss) // those of the next area stay as they are
                def->PowerBoosts = boss;
            wave.push_back(std::move(def));
        }
    };
    AreaLevel* from = change->UseAreaBoss ? areaLevel.Get() : nullptr;
    // Declared out here because from is a plain pointer; this reference keeps the next area's
    // level alive until the loop below is through.
    Ref<AreaLevel> next;
    if (!from && change->UseNextAreaBoss) {
        ActiveCampaignData& campaign = gameController->ActiveCampaign();
        if (const AdventureDef* const adventure = campaign.GetAdventureDef())
            next = adventure->GetAreaByLevel(campaign, areaLevel->Level() + 5);
        // Stays null without an adventure or a level that far ahead, and then nothing is added,
        // not even from AdditionalBossIDs.
        from = next;
    }
    for (std::int32_t i = 0; i < change->NumExtraBosses; ++i)
        if (from)
            for (const Ref<MonsterDef>& boss : from->GetBossWave(index, isFinal))
                add(boss->ID, isFinal && change->UseAreaBoss);
        else if (!change->UseNextAreaBoss && !change->AdditionalBossIDs.empty())
            add(engine::Utils::GetRandomElement(change->AdditionalBossIDs), isFinal);
}

void StandardMonsterGenerator::AnyMonsterKilled(ActiveCampaignData&, Monster& killed)
{
    if (!areaLevel->IsBossArea())
        return;
    const AreaDef& def = areaLevel->GetAreaDef();
    const auto& monsters = area->ActiveMonsters();
    if (def.HasBossWaves()) {
        // The flag is only ever raised here, so later kills cannot take it back. A static boss
        // counts even before the last wave, but in both cases everybody else must be dead.
        LastBossKilledFlag |= (WaveNumber >= NumBossWaves || (killed.IsStaticMonster() && killed.Def().Boss))
            && std::ranges::all_of(monsters, [](const Monster* monster) { return monster->IsDead(); });
        return;
    }
    const QuestDef* const quest = def.GetQuestDef();
    // Living bosses that the quest does not list are ignored: if it names only 12, the death of
    // boss 12 is enough while boss 30 still stands.
    LastBossKilledFlag |= killed.Def().Boss && std::ranges::all_of(monsters, [&](const Monster* monster) {
        const MonsterDef& other = monster->Def();
        return monster->IsDead() || !other.Boss
            || (quest && !quest->MonsterIDs.IsEmpty() && !quest->MonsterIDs.Contains(other.ID));
    });
}

void StandardMonsterGenerator::BossMonsterLootLocation(ActiveCampaignData&, Monster& monster)
{
    // Each further boss overwrites the place, so the last one handled decides it.
    if (monster.Def().Boss)
        area->ChestSpawnLoc = monster.Position();
}

}
