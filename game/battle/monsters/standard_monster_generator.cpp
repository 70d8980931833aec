/*
 * Decides which monsters enter an area, and when. Without boss waves, SpawnNewWave starts its own
 * timer again after each wave; with them, CheckForNewSpawns brings the next wave once the field is
 * clear. Monsters of a regular wave go through SpawnNewMonster, which picks quest, guaranteed,
 * random and ordinary ones, and then through SpawnMonster, which adds duplicates. A delay is
 * handed along this path so that the monsters of a wave arrive one after another. The effects and
 * rules of the area change the numbers at several of these steps.
 */
#include "game/battle/monsters/standard_monster_generator.h"

#include "base/number.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/features/quest_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/rules/byarea/added_property_control_flag.h"
#include "game/rules/byarea/guaranteed_monsters.h"
#include "game/rules/byarea/monster_duplicates_info.h"
#include "game/rules/byarea/random_monster_info_base.h"
#include "game/rules/game_rules.h"
#include "game/tutorial/tutorial_controller.h"

namespace game
{

namespace
{

// The base value that effects on the spawn delay start from.
constexpr float defaultStaggerDelay = 0.4f;

// Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4.
std::int32_t Rounded(double value)
{
    return base::ToInt32(base::RoundEven(value));
}

}

// May be null, so callers have to check before they use it.
GameRules* StandardMonsterGenerator::Rules() const
{
    return gameController->CurrentRules();
}

Ref<MonsterDef> StandardMonsterGenerator::CreateMonsterDef(std::int32_t id, bool boss) const
{
    return areaLevel->CreateMonsterDef(id, {}, boss);
}

void StandardMonsterGenerator::ActivateInternal()
{
    const AreaDef& def = areaLevel->GetAreaDef();
    // The countdown to the first quest monster must be set before the first wave below, which
    // already counts it down.
    if (const QuestDef* quest = def.GetQuestDef(); quest && quest->QuestType == QuestTypes::CollectFromMonster)
        UpdateNextCollectMonster(true);
    firstWaveWithNoMonsters.reset();
    isRepeatBossWaves = false;
    LastBossKilledFlag = false;
    for (engine::SimpleTimer* timer : {&spawnTimer, &spawnDelayTimer})
        timer->PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(gameController);

    ActiveCampaignEventDispatcher& events = gameController->ActiveCampaign().EventDispatcher();
    listen(events.MonsterKilledPreDeactivate, Bind<&StandardMonsterGenerator::AnyMonsterKilled>(this));
    listen(events.BossMonsterLootSpawnLocation, Bind<&StandardMonsterGenerator::BossMonsterLootLocation>(this));
    // The random changes must know the new level before the first wave, since TrySpawnRandomWaves
    // asks for the current one.
    if (GameRules* const rules = Rules()) {
        rules->RandomMonsterWaves->SetNewAreaAndCheckForChange(areaLevel->Level());
        rules->AdditionalBosses->SetNewAreaAndCheckForChange(areaLevel->Level());
    }
    if (def.HasBossWaves())
        StartBossWaves(false);
    else
        SpawnNewWave();
    EffectKeyCollection& effects = area->EffectKeys();
    for (auto* event : {&effects.EffectKeyAdded, &effects.EffectKeyRemoved, &effects.EffectKeyAmountChanged})
        listen(*event, Bind<&StandardMonsterGenerator::AreaEffectKeysChanged>(this));
}

// The wave timer starts itself again at each wave, so it would go on spawning for an area that is
// no longer active.
void StandardMonsterGenerator::DeactivateInternal()
{
    listen.Clear();
    spawnTimer.Stop();
}

void StandardMonsterGenerator::PauseInternal()
{
    if (spawnTimer.Active())
        spawnTimer.Pause();
}

void StandardMonsterGenerator::ResumeInternal()
{
    if (spawnTimer.Active())
        spawnTimer.Resume();
}

void StandardMonsterGenerator::CheckForNewSpawns()
{
    if (!areaLevel)
        return;
    const AreaDef& def = areaLevel->GetAreaDef();
    if (!def.HasBossWaves()) {
        // Brings the next wave early. SpawnNewWave also starts the timer again, so the usual wait
        // is counted from here.
        if (area->CheckShouldForceNextWave())
            SpawnNewWave();
        return;
    }
    // Where the definition says so, static monsters do not hold up the next wave: with the boss
    // dead and two static ones left, the field counts as clear.
    const bool anyLeft = std::ranges::any_of(area->ActiveMonsters(), [&](const Monster* monster) {
        return monster->Active() && !(def.RespawnBossWithStaticMonstersRemaining && monster->IsStaticMonster());
    });
    if (anyLeft)
        return;
    // After the last wave the bosses begin again. With 3 waves, a WaveNumber of 2 leads to the
    // next one and 3 to a new start.
    if (WaveNumber < NumBossWaves)
        SpawnNextBossWave();
    else
        StartBossWaves(true);
}

// --- A regular wave

void StandardMonsterGenerator::SpawnNewWave()
{
    // Counts up even if the wave is then held back, so the numbers that guaranteed monsters and
    // listeners get may have gaps.
    ++waveID;
    const GameRules* const rules = Rules();
    const bool blockedByTutorial = gameController->TutorialActive() && gameController->GetTutorialController()
        && gameController->GetTutorialController()->Option("block_monster_spawn"_sym);
    // The random wave is tried last, because the call itself rolls and spawns; it must not happen
    // when the wave is held back. It returns false if it takes the place of the regular wave.
    if (rules && !blockedByTutorial && !gameController->Paused() && TrySpawnRandomWaves(false))
        SpawnRegularWave(*rules);
    // Started in either case, so a wave that was held back is skipped and the next attempt comes
    // after the usual time.
    spawnTimer.Start(float(areaLevel->GetSpawnTime(Rules())), Bind<&StandardMonsterGenerator::SpawnNewWave>(this));
}

void StandardMonsterGenerator::SpawnRegularWave(const GameRules& rules)
{
    const std::int32_t count = RegularWaveSize(rules);
    const std::int32_t together = GetNumberOfSimultaneousSpawnsForWave();
    double delay = 0;
    for (std::int32_t i = 0; i < count; ++i) {
        SpawnNewMonster(delay);
        // The first monster and as many more as come together share delay 0. With 5 monsters, 2
        // together and a stagger of 0.4, the delays are 0, 0, 0, 0.4 and 0.8.
        if (i >= together)
            delay += staggerDelay;
    }
    area->MonsterWaveSpawned();
    // SpawnNewMonster asks for guaranteed monsters too. This last call comes after the wave and
    // uses the delay that follows its final monster.
    CheckForGuaranteedSpawns(delay);
    gameController->ActiveCampaign().EventDispatcher().FireWaveSpawned(areaLevel->IsBossArea(), waveID);
    if (!areaLevel->IsBossArea())
        SpawnExtraEnemies(delay);
}

std::int32_t StandardMonsterGenerator::RegularWaveSize(const GameRules& rules) const
{
    const AreaDef& def = areaLevel->GetAreaDef();
    const double multiplier = rules.EnemyMultiplier;
    const double variation = std::abs(engine::Utils::BoxMullerRandomNormal(0, 1));
    // The upper bound is applied last and so wins over the lower one. With a multiplier of 1,
    // bounds of 2 and 6 and a variation of 1.7, the sum 2.7 rounds to 3; a variation of 8 would
    // give 9 and is cut to 6.
    std::int32_t count = std::min(Rounded(multiplier * def.MaxSpawns),
        std::max(Rounded(multiplier * def.MinSpawns), Rounded(multiplier + variation * multiplier)));
    // Makes room for the treasure monsters, even beyond the upper bound of the area.
    if (treasureMonsterKillDelay < 1)
        count = std::max(count, std::int32_t(treasureMonsters));
    // A regular spawn time in the rules means single monsters, whatever was worked out above.
    return rules.RegularMonsterSpawnTime ? 1 : std::min(count, SafeRead::mostAtOnce);
}

void StandardMonsterGenerator::SpawnExtraEnemies(double delay)
{
    const EffectKeyQueryParams& query = gameController->ControllerQueryParams();
    for (EffectKey* const key : area->EffectKeys().GetEffectsByKey(
             "non_boss_wave_chances_extra_enemies"_sym, ParentMode::IncludeParents, &query)) {
        const Json& data = key->Data();
        // One roll serves the whole list of chances of an effect, so the results are linked. For
        // 50 and 20 percent, a roll of 0.1 gives two extra monsters, 0.3 gives one and 0.7 none.
        const double roll = engine::Utils::RandomDouble();
        std::int32_t extra = 0;
        for (const double percent : SafeRead::ListDouble(data, "chances"_sym)) {
            const double chance = percent * double(key->BonusMult()) / 100;
            if (!(chance > 0))
                continue;
            // Splits a chance above 1 into sure monsters and a rest to roll for: 2.5 gives two and
            // a half chance of a third. A chance of exactly 1 has no sure part and a rest of 1,
            // which the roll meets. The cap keeps the number fit for conversion.
            const double sure = std::min(std::ceil(chance) - 1, 1000.0);
            extra += std::int32_t(sure) + (roll <= chance - sure);
        }
        Json added;
        if (data.Has("overlay_graphic_id"_sym)) {
            Json overlay;
            overlay.Set("graphic"_sym, SafeRead::Int(data, "overlay_graphic_id"_sym));
            overlay.Set("y"_sym, SafeRead::Double(data, "overlay_offset_y"_sym));
            added.Set("overlays"_sym, Json::List{overlay});
        }
        for (std::int32_t i = 0; i < extra; ++i) {
            SpawnNewMonster(delay, added);
            gameController->ActiveCampaign().EventDispatcher().FireAdditionalMonsterSpawned(key->Source());
            // The delay runs on from one effect to the next, so their monsters line up instead of
            // arriving together.
            delay += staggerDelay;
        }
    }
}

// Rolls and tells the listeners, so it has to be called once for a wave and its result kept.
std::int32_t StandardMonsterGenerator::GetNumberOfSimultaneousSpawnsForWave()
{
    // The chain starts from 1, which is then taken off, so without effects the result is 0. A
    // chain value of 2.3 leaves 1.3: one monster for sure and a second with a chance of 0.3.
    const double expected = double(area->EffectKeys().GetEffectChainValue(
                                "simultaneous_monster_spawn_chance"_sym, 1, gameController->ControllerQueryParams()))
        - 1;
    if (!(expected > 0))
        return 0;
    const double sure = std::floor(std::min(expected, 1000.0));
    const std::int32_t count = std::int32_t(sure) + (engine::Utils::RandomDouble() < expected - sure);
    if (count > 0)
        gameController->ActiveCampaign().EventDispatcher().FireSimultaneousMonsterSpawned(count);
    return count;
}

void StandardMonsterGenerator::AreaEffectKeysChanged(EffectKeyCollection&, EffectKey& key)
{
    // Looks for the whole effect chain and not just for the key itself. The new value is read
    // shortly afterwards by the timer, not within the event.
    if (EffectKeyCollection::EffectInChain(key.Key(), "spawn_delay_mod"_sym))
        spawnDelayTimer.Start(0.1f, Bind<&StandardMonsterGenerator::ReadSpawnDelay>(this));
}

void StandardMonsterGenerator::ReadSpawnDelay()
{
    const Quad delay = area->EffectKeys().GetEffectChainValue(
        "spawn_delay_mod"_sym, defaultStaggerDelay, gameController->ControllerQueryParams());
    // Effects may push the delay below zero; a result of -0.2 counts as 0 and the monsters come
    // together.
    staggerDelay = std::max(float(double(delay)), 0.f);
}

void StandardMonsterGenerator::SetNextWaveToSpawnTreasureMonsters(std::vector<double> amounts, std::int32_t killDelay)
{
    // Just the number of amounts is kept here. RegularWaveSize uses it as a lower bound for the
    // wave while the kill delay is below 1.
    treasureMonsters = amounts.size();
    treasureMonsterKillDelay = killDelay;
}

// --- A regular monster, and what comes with it or in its place

void StandardMonsterGenerator::SpawnNewMonster(double delay, const Json& addedProperties)
{
    // The quest monster is tried first. If it blocks other spawns, neither guaranteed, random nor
    // ordinary monsters follow in this call.
    if (SpawnCollectMonster(delay, addedProperties))
        return;
    CheckForGuaranteedSpawns(delay);
    const GameRules* const rules = Rules();
    // A random monster from the rules comes in addition to the ordinary one, unless its definition
    // blocks spawns; then it takes its place.
    if (rules && !areaLevel->IsBossArea())
        if (const RandomMonsterInfoBase* random = rules->GetRandomMonster(*gameController))
            if (const Ref<MonsterDef> def
                = random->GetMonsterDef(*gameController, areaLevel->Level(), addedProperties)) {
                def->IsObjectiveGeneratedMonster = true;
                SpawnMonster(def, delay);
                if (def->BlocksSpawns)
                    return;
            }
    SpawnMonster(GetRandomMonster(addedProperties), delay);
}

bool StandardMonsterGenerator::SpawnCollectMonster(double delay, const Json& addedProperties)
{
    const QuestDef* const quest = areaLevel->GetAreaDef().GetQuestDef();
    // The countdown comes last in the condition, so it moves only while the quest can still use a
    // monster. From 3 it goes to 2, 1 and 0, and the third call spawns. A value of -1 means that
    // no more are due, and stays.
    if (!quest || quest->QuestType != QuestTypes::CollectFromMonster || areaLevel->IsComplete()
        || (quest->GivenMonsters.empty() && quest->MonstersToCollect.empty())
        || monstersUntilCollectMonsterSpawned == -1 || --monstersUntilCollectMonsterSpawned > 0)
        return false;
    MonsterDef* wanted = nullptr;
    // Given monsters come in their listed order, others are drawn at random.
    if (!quest->GivenMonsters.empty())
        wanted = quest->GivenMonsters[std::min(nextCollectGivenMonster, quest->GivenMonsters.size() - 1)].first;
    else
        wanted = engine::Utils::GetRandomElement(quest->MonstersToCollect);
    // Follows the choice above because it moves the index on, and precedes the check below so that
    // a missing definition does not hold up the next countdown.
    UpdateNextCollectMonster(false);
    if (!wanted)
        return false;
    const Ref<MonsterDef> def = areaLevel->CreateMonsterDef(*wanted, addedProperties);
    // Given monsters arrive beside the ordinary one, so the method then returns false and
    // SpawnNewMonster goes on.
    if (!quest->GivenMonsters.empty())
        def->BlocksSpawns = false;
    def->IsObjectiveGeneratedMonster = true;
    def->IsQuestCollectMonster = true;
    SpawnMonster(def, delay);
    return def->BlocksSpawns;
}

void StandardMonsterGenerator::UpdateNextCollectMonster(bool areaStart)
{
    const QuestDef& quest = *areaLevel->GetAreaDef().GetQuestDef();
    if (areaStart)
        nextCollectGivenMonster = 0;
    if (quest.GivenMonsters.empty()) {
        // A range of 5 and 8 gives 5 plus a random part of 3.
        const auto [first, second] = quest.MonsterToCollectSpawnRange;
        monstersUntilCollectMonsterSpawned
            = first + base::ToInt32(engine::Utils::RandomDouble() * double(second - first));
        return;
    }
    if (!areaStart)
        ++nextCollectGivenMonster;
    // Past the end of the list the countdown becomes -1, which SpawnCollectMonster takes as
    // finished.
    monstersUntilCollectMonsterSpawned = nextCollectGivenMonster < quest.GivenMonsters.size()
        ? quest.GivenMonsters[nextCollectGivenMonster].second
        : -1;
}

void StandardMonsterGenerator::CheckForGuaranteedSpawns(double delay)
{
    const GameRules* const rules = Rules();
    if (!rules)
        return;
    // A change is asked until it has no monster left, with 0.1 between them. One that replaces the
    // regular monster or repeats gives a single monster for each call, as it might otherwise keep
    // on answering. The delay is carried over to the next change.
    for (const Ref<IActiveGameChange>& change : rules->ActiveGameChanges())
        if (auto* const guaranteed = dynamic_cast<GuaranteedMonsters*>(change.Get()))
            while (const Ref<MonsterDef> def = guaranteed->GetPotentialSpawn(*gameController, waveID)) {
                def->IsObjectiveGeneratedMonster = true;
                SpawnMonster(def, delay);
                if (guaranteed->ReplacesRegularMonster() || guaranteed->Repeats())
                    break;
                delay += 0.1;
            }
}

// Returns whether the regular wave should still come: true if no random wave happens or it is an
// addition, false if it replaces the regular one.
bool StandardMonsterGenerator::TrySpawnRandomWaves(bool isBossWave)
{
    const GameRules* const rules = Rules();
    RandomMonsterWaveInfo* const change = rules ? rules->RandomMonsterWaves->CurrentChange() : nullptr;
    if (!change)
        return true;
    const bool happens = change->Chance > engine::Utils::RandomDouble();
    if (!happens || (isBossWave && !change->AffectsBossLevels))
        return true;
    // A replacing wave starts at once, as nothing comes before it. An additional one waits for its
    // own delay.
    double delay = change->ReplaceWave ? 0 : change->WaveDelay;
    for (Ref<MonsterDef>& def : change->GetMonstersForWave(*areaLevel)) {
        SpawnMonster(std::move(def), delay);
        delay += staggerDelay;
    }
    return !change->ReplaceWave;
}

void StandardMonsterGenerator::AddMonsterSpawner(MonsterSource source)
{
    // Adding the same source twice has no effect. The order of adding counts, because
    // GetRandomMonster takes the first source that answers.
    if (std::ranges::find(potentialMonsterSpawners, source) == potentialMonsterSpawners.end())
        potentialMonsterSpawners.push_back(std::move(source));
}

void StandardMonsterGenerator::RemoveMonsterSpawner(const MonsterSource& source)
{
    std::erase(potentialMonsterSpawners, source);
}

Ref<MonsterDef> StandardMonsterGenerator::GetRandomMonster(const Json& addedProperties) const
{
    // Goes through a copy, so that a source may add or remove spawners while it is asked. The
    // added properties are not passed to these sources.
    for (const MonsterSource& source : std::vector(potentialMonsterSpawners))
        if (Ref<MonsterDef> def = source(*areaLevel))
            return def;
    const GameRules* const rules = Rules();
    // A list in the rules takes precedence over the monsters of the area, with or without boss
    // waves.
    if (rules && !rules->OverrideMonsterIDs.empty())
        return MonsterGenerator::CreateMonsterDef(rules->OverrideMonsterIDs, addedProperties);
    const AreaDef& def = areaLevel->GetAreaDef();
    if (!def.HasBossWaves())
        return MonsterGenerator::CreateMonsterDef(def.Monsters, addedProperties);
    return MonsterGenerator::CreateMonsterDef(GetNonBossMonsters(), addedProperties);
}

std::vector<std::int32_t> StandardMonsterGenerator::GetNonBossMonsters() const
{
    const AreaDef& def = areaLevel->GetAreaDef();
    if (!def.HasBossWaves())
        return def.Monsters;
    std::vector<std::int32_t> ids;
    // Gathers each ordinary monster of the boss waves once. If 1 is a boss, waves of 1, 2 and 2, 3
    // give 2 and 3. Unknown monsters are left out, and the result may be empty.
    for (const auto& wave : def.Bosses)
        for (const std::int32_t id : wave)
            if (const MonsterDef* known = OstvarsGameDataSet::Instance().GetMonsterDefByID(id);
                known && !known->Boss && std::ranges::find(ids, id) == ids.end())
                ids.push_back(id);
    return ids;
}

// The list is read once for the group, and an empty one spawns nothing. Small random gaps keep the
// monsters from arriving in step.
void StandardMonsterGenerator::SpawnRandomMonsterGroup(std::int32_t count)
{
    const std::vector<std::int32_t> ids = GetNonBossMonsters();
    double delay = 0;
    for (std::int32_t i = 0; i < count && !ids.empty(); ++i) {
        SpawnMonster(MonsterGenerator::CreateMonsterDef(ids), delay);
        delay += engine::Utils::RandomDouble() * 0.1;
    }
}

void StandardMonsterGenerator::SpawnMonster(Ref<MonsterDef> def, double delay)
{
    const GameRules* const rules = Rules();
    const MonsterDuplicatesInfo* const duplicates = rules ? rules->MonsterDuplicates.Get() : nullptr;
    // An empty tag expression lets every monster through; otherwise its tags have to match.
    const bool suits = duplicates && def && Admits(duplicates->AffectsBossLevels, areaLevel->IsBossArea())
        && (duplicates->AllowedTags.empty() || def->ParseTagExpression(duplicates->AllowedTags));
    MonsterGenerator::SpawnMonster(def, delay);
    // Copies go straight to the base method and are therefore not duplicated themselves. With a
    // count of 2 and a delay of 1 they arrive at 1.5 and 2.
    for (std::int32_t i = 1; suits && i <= duplicates->DuplicateCount; ++i) {
        const Ref<MonsterDef> copy = areaLevel->CreateMonsterDef(*def, duplicates->DuplicateProperties, def->Boss);
        // Outside boss areas a copy must not advance quests, or duplication would speed them up.
        if (!areaLevel->IsBossArea())
            copy->CountsForQuests = false;
        if (!duplicates->DuplicatesDropGold)
            copy->Gold = 0;
        MonsterGenerator::SpawnMonster(copy, delay + 0.5 * i);
    }
}

}
