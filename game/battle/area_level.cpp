/*
 * Derives what one numbered level is worth, runs its quest and builds its monsters. The
 * constructor computes health and gold first, and the definitions made later multiply these cached
 * values. Monster definitions are copies with properties merged in layers, from the caller through
 * the rules to the area. SetQuest fixes the goal, the drop interval and the counters;
 * AddQuestProgress then counts down and passes completion to the campaign, the listeners and the
 * game controller. The loot counters limit quest drops to the same goal, so the methods that
 * finish or restart a quest set both.
 */
#include "game/battle/area_level.h"

#include "base/log.h"
#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/features/quest_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_range.h"
#include "game/effects/keys/effect_key.h"
#include "game/game_text.h"
#include "game/rules/byarea/added_property_control_flag.h"
#include "game/rules/byarea/monster_changes_by_area.h"
#include "game/rules/game_rules.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/visuals/drops/goober_manager.h"

namespace game
{

namespace
{

constexpr std::int32_t treasureMonsterID = 99;

bool Happens(double share)
{
    return engine::Utils::RandomDouble() <= share;
}

// A later merge overwrites the same key. This writes to Properties alone; FinishProperties calls
// ProcessProperties after the last merge.
void Merge(MonsterDef& def, const Json& properties)
{
    const Json::Dictionary* const added = properties.AsDictionary();
    if (!added)
        return;
    for (const auto& [key, value] : *added)
        def.Properties.Set(key.AsSymbol(), value);
}

}

AreaLevel::AreaLevel(ActiveCampaignData& campaign, AreaDef& area, std::int32_t areaIndex, std::int32_t level)
    : campaign(campaign),
      rules(campaign.CurrentRules()),
      def(area.ForLevel(level)),
      areaIndex(areaIndex),
      level(level)
{
    // SetQuest dereferences the quest unchecked, so an area without one gets a default QuestDef
    // before the call below.
    if (!def->GetQuestDef()) {
        base::Log::Warning(base::Concat("Area ", def->ID, " has no quest and gets a plain one"));
        def->SetQuestDef(New<QuestDef>());
    }
    const MonsterLevelOffsetsData& offsets = rules->MonsterLevelOffsets;
    health = ComputeHealth(offsets.Health, offsets.LevelMultiplier);
    monsterGold = ComputeGold(offsets.Gold, offsets.LevelMultiplier);
    SetQuest(false);
}

WeatherType AreaLevel::Weather() const
{
    // The first tag with an entry in the rules wins, over the rules' change for this level and the
    // area's own weather.
    for (const Symbol tag : def->Tags())
        if (const WeatherType* tagged = rules->WeatherByTags.Find(tag))
            return *tagged;
    const WeatherInfo* const change = rules->AreaWeather ? rules->AreaWeather->GetChangeAtArea(level) : nullptr;
    return change ? change->Weather : def->Weather;
}

std::string AreaLevel::DisplayName() const
{
    const std::string word = Text("TIKKORGRIDSQUARE_LEVEL_TEXT"_sym, "Level");
    return base::Concat(def->Name, " - ", word, " ", level);
}

bool AreaLevel::IsBossLevel(std::int32_t level)
{
    return level % 5 == 0;
}

bool AreaLevel::IsBossArea() const
{
    return IsBossLevel(level);
}

// The index counts from 0 and the level from 1. With 50 areas, level 50 has index 49 and isn't
// looped, while level 51 starts again at index 0 and is.
bool AreaLevel::IsLoopedArea() const
{
    return areaIndex < level - 1;
}

bool AreaLevel::IsAvailable() const
{
    return campaign.HighestAvailableAreaLevel() >= level;
}

AreaLevel* AreaLevel::PreviousArea() const
{
    const AdventureDef* const adventure = campaign.GetAdventureDef();
    return adventure ? adventure->GetAreaByLevel(campaign, level - 1).Get() : nullptr;
}

AreaLevel* AreaLevel::NextArea() const
{
    const AdventureDef* const adventure = campaign.GetAdventureDef();
    return adventure ? adventure->GetAreaByLevel(campaign, level + 1).Get() : nullptr;
}

// --- What its monsters are worth

Quad AreaLevel::Health() const
{
    return health;
}

Quad AreaLevel::MonsterGold() const
{
    return monsterGold;
}

Quad AreaLevel::ComputeHealth(std::int32_t levelOffset, std::int32_t levelMultiplier) const
{
    return rules->GetHealthAtLevel(levelOffset + levelMultiplier * level);
}

// Gold is health raised to an exponent, unless the rules fix an amount. Reductions, the bonus
// after a boss and the rules' multiplier apply to a fixed amount too.
Quad AreaLevel::ComputeGold(std::int32_t levelOffset, std::int32_t levelMultiplier) const
{
    const MonsterBaseStatsData& stats = rules->MonsterBaseStats;
    const std::int32_t goldLevel = levelOffset + level;
    double exponent = stats.HeathGoldRatio;
    // A curve replaces the fixed ratio. The highest place not above goldLevel counts, in whatever
    // order the curve lists them: with places 1, 100 and 200, 150 takes the value at 100. Below
    // the lowest place the exponent stays 0.
    if (stats.HealthGoldRatioCurve.Count() > 0) {
        exponent = 0;
        std::int32_t from = std::numeric_limits<std::int32_t>::min();
        for (const auto& [place, value] : stats.HealthGoldRatioCurve)
            if (place <= goldLevel && place >= from) {
                from = place;
                exponent = double(value);
            }
    }
    Quad gold = Quad::Pow(ComputeHealth(levelOffset, levelMultiplier), exponent);
    if (const Quad* fixed = stats.GoldOverrides.Find(goldLevel))
        gold = *fixed;
    // Whole division counts the finished blocks: with 50 areas per reduction, level 120 has two,
    // so the ratio applies squared. 0 turns reductions off and must not reach the division.
    const std::int32_t reductions = rules->GoldReductionPerAreas == 0 ? 0 : level / rules->GoldReductionPerAreas;
    gold *= std::pow(double(rules->GoldReductionRatio), double(reductions));
    // The first two levels after a boss pay better.
    const std::int32_t afterBoss = level > 5 ? level % 5 : 0;
    // Level 6 gets 6 / 1, so 6 percent more, and level 7 gets 6 / 2, so 3 percent. Levels 1 and 2
    // follow no boss and get no bonus.
    if (afterBoss == 1 || afterBoss == 2)
        gold *= Quad(6 / afterBoss) / 100 + 1;
    return gold * rules->MonsterGoldMultiplier;
}

double AreaLevel::GetSpawnTime(GameRules* current) const
{
    return current && current->RegularMonsterSpawnTime ? *current->RegularMonsterSpawnTime : def->BaseSpawnTime;
}

double AreaLevel::ComputeMonsterAttackDPS(MonsterDef*, std::int32_t levelOffset, std::int32_t levelMultiplier)
{
    const MonsterBaseStatsData& stats = rules->MonsterBaseStats;
    const std::int32_t at = levelOffset + levelMultiplier * level;
    // Without a curve the exponent is one below the level, so level 1 has BaseDPS itself. A base
    // of 10 and a rate of 1.1 give 10 * 1.21 = 12.1 at level 3, before the multipliers.
    const double damage = stats.DPSGrowthRateCurve.Count() > 0
        ? double(stats.GetCurveValue(stats.DPSGrowthRateCurve, at, stats.BaseDPS))
        : stats.BaseDPS * std::pow(stats.DPSGrowthRate, at - 1);
    return def->MonsterDamageMultiplier * (rules->MonsterDamageModifier * damage);
}

// --- The quest

void AreaLevel::SetQuest(bool applyChanges)
{
    // Calling this again sets the progress anew, and with applyChanges the chances among the
    // effects are rolled again, so the goal can differ from one call to the next.
    const QuestDef& quest = *def->GetQuestDef();
    questProgressSentence = quest.Properties.Has("quest_progress_text"_sym)
        ? SafeRead::GetString(quest.Properties, "quest_progress_text"_sym)
        : quest.ProgressSentence;
    std::int32_t goal = quest.GoalAmount;
    double multiplier = rules->QuestRequirementMultiplier * rules->GetQuestRequirementMultByArea(level);
    std::vector<EffectKey*> sources; // of its changes
    if (applyChanges && campaign.GameController()) {
        // Effects multiply the goal of these two types; others keep theirs. The product is cut to
        // a whole number, at least 1: 0.8 * 12 = 9.6 makes 9.
        if (quest.QuestType == QuestTypes::Collect || quest.QuestType == QuestTypes::Kill) {
            multiplier = QuestMultiplierOfEffects(multiplier, sources);
            goal = std::max(1, std::int32_t(multiplier * quest.GoalAmount));
        }
        // An override replaces the multiplied goal. Of several the last one wins, and amounts
        // below 1 are passed over.
        if (IsBossArea())
            for (EffectKey* key : campaign.EffectKeys().GetEffectsByKey(
                     "boss_area_objective_requirement_override"_sym, ParentMode::DontIncludeParents))
                if (const auto amount = std::int32_t(key->GetDefaultComputedAmount()); amount >= 1) {
                    sources.push_back(key);
                    goal = amount;
                }
    }
    ActiveCampaignEventDispatcher& events = campaign.EventDispatcher();
    if (goal != questAmount) {
        questAmount = goal;
        if (goal != quest.GoalAmount)
            events.FireAreaQuestRequirementsChanged(*this, sources);
    }
    questDesc = base::Replace(
        rules->GetQuestTextOverrideByArea(level).value_or(quest.Description), "AMOUNT", base::Concat(questAmount));
    // Spreads the drops over the kills the quest should take: 25 kills for 10 drops give 2.5,
    // rounded up to a drop on every third request. A goal of 0 can't be divided by and takes the
    // kills as its interval.
    const std::int32_t kills = std::int32_t(multiplier * rules->QuestKillGoalBase);
    lootInterval = questAmount > 0 ? std::int32_t(std::ceil(float(kills) / float(questAmount))) : kills;
    // A level below the highest available one counts as done, with its loot already dropped, so it
    // hands out no more.
    if (level < campaign.HighestAvailableAreaLevel()) {
        questRemaining = 0;
        lootSpawned = questAmount;
    } else {
        questRemaining = questAmount;
        lootRequested = lootSpawned = 0;
    }
    events.FireAreaQuestUpdated(*this);
}

double AreaLevel::QuestMultiplierOfEffects(double multiplier, std::vector<EffectKey*>& sources)
{
    const EffectKeyQueryParams& query = campaign.GameController()->ControllerQueryParams();
    // Percentages compound: with a sign of -1, two effects of 20 give 0.8 * 0.8 = 0.64. A key that
    // fails its roll changes neither the multiplier nor the sources.
    const auto each = [&](Symbol name, double sign, bool byChance) {
        for (EffectKey* key : campaign.EffectKeys().GetEffectsByKey(name, ParentMode::DontIncludeParents)) {
            const auto amount = [&](Symbol of) { return double(key->GetComputedAmount(of, &query, &campaign)); };
            if (byChance && !Happens(amount("chance"_sym) / 100))
                continue;
            multiplier *= 1 + sign * amount("amount"_sym) / 100;
            sources.push_back(key);
        }
    };
    const bool patron = campaign.GameInstance().PatronHandler().ActivePatron();
    each(patron ? "quest_requirements_mult"_sym : "quest_requirements_non_patron_mult"_sym, -1, false);
    if (const AdventureDef* objective = campaign.CurrentObjective(); objective && objective->IsRepeatable())
        multiplier *= 1
            + 0.01 * double(campaign.EffectKeys().GetEffectChainValue("quest_requirement_mod_free_play"_sym, 0, query));
    each("chance_reduce_quest_requirement"_sym, -1, true);
    each("chance_increase_quest_requirement"_sym, 1, true);
    return multiplier;
}

std::string AreaLevel::QuestDesc() const
{
    return questDesc;
}

std::string AreaLevel::QuestProgressSentence() const
{
    return questProgressSentence;
}

std::int32_t AreaLevel::QuestAmount() const
{
    return questAmount;
}

std::int32_t AreaLevel::QuestRemaining() const
{
    return questRemaining;
}

bool AreaLevel::IsComplete() const
{
    return questRemaining < 1;
}

// Progress after completion is ignored, so a quest completes once until it is set again. Going
// past the goal is fine: 3 left less 5 gives -2, which counts as complete.
bool AreaLevel::AddQuestProgress(std::int32_t amount)
{
    if (IsComplete())
        return false;
    questRemaining -= amount;
    campaign.EventDispatcher().FireAreaQuestUpdated(*this);
    if (!IsComplete())
        return false;
    AreaProgressComplete();
    return true;
}

// Listeners hear of it after the campaign's own AreaCompleted has run, and the controller comes
// last. Offline play fires a different event.
void AreaLevel::AreaProgressComplete()
{
    campaign.AreaCompleted(*this);
    if (campaign.GameInstance().InOfflineMode())
        campaign.EventDispatcher().FireAreaCompletedOffline(*this);
    else
        campaign.EventDispatcher().FireAreaCompleted(*this);
    campaign.GameController()->AreaCompleted(*this);
}

// Goobers are picked up before questRemaining is read, so progress made by the pickup counts. If
// that already finishes the quest, AddQuestProgress does nothing more.
void AreaLevel::ForceCompleteQuest()
{
    if (OstvarsGameController* controller = campaign.GameController())
        controller->GetGooberManager().PickupAllActiveGoobers();
    AddQuestProgress(questRemaining);
}

// The loot has to count as dropped too, or SpawnNextQuestLoot would still hand it out for a
// finished quest.
void AreaLevel::SetQuestComplete()
{
    questRemaining = 0;
    lootSpawned = questAmount;
}

void AreaLevel::ResetQuest(bool sendEvent)
{
    lootRequested = lootSpawned = 0;
    questRemaining = questAmount;
    if (sendEvent)
        campaign.EventDispatcher().FireAreaQuestUpdated(*this);
}

// Returns 0 until lootInterval requests have gathered, and no more than the goal still lacks: with
// a goal of 10 and 9 dropped, a request for 2 gets 1.
std::int32_t AreaLevel::SpawnNextQuestLoot(std::int32_t requestedAmount)
{
    ++lootRequested;
    if (lootSpawned >= questAmount || lootRequested < lootInterval)
        return 0;
    // Subtracting instead of clearing keeps the surplus that MonsterNotConsideredForQuestLoot can
    // build up, so the next drop comes sooner.
    lootRequested -= lootInterval;
    const std::int32_t amount = std::min(requestedAmount, questAmount - lootSpawned);
    lootSpawned += amount;
    return amount;
}

void AreaLevel::MonsterNotConsideredForQuestLoot()
{
    ++lootRequested;
}

void AreaLevel::DecrementLootSpawned()
{
    lootSpawned = std::max(lootSpawned - 1, 0);
}

// --- Its monsters

Ref<MonsterDef> AreaLevel::CreateMonsterDef(std::int32_t monsterID, const Json& copyProperties, bool isBoss)
{
    if (rules->MonsterReplaceMonstersByID)
        if (const MonsterReplacements* change = rules->MonsterReplaceMonstersByID->GetChangeAtArea(level))
            monsterID = change->GetReplacedMonsterID(monsterID);
    MonsterDef* const from = OstvarsGameDataSet::Instance().GetMonsterDefByID(monsterID);
    return from ? CreateMonsterDef(*from, copyProperties, isBoss) : nullptr;
}

Ref<MonsterDef> AreaLevel::CreateMonsterDef(MonsterDef& from, const Json& copyProperties, bool isBoss)
{
    // Works on a copy, because the definition passed in may be the data set's own. The stats are
    // worked out after the last merge, from the multipliers the copy has by then.
    const Ref<MonsterDef> made = from.Copy();
    bool changed = !copyProperties.IsNothing();
    Merge(*made, copyProperties);
    made->Boss = made->Boss || isBoss;
    if (!made->Boss && !rules->AddedMonsterProperties.IsNothing()) {
        const Json& added = rules->AddedMonsterProperties;
        const bool excluded = std::ranges::any_of(SafeRead::ListString(added, "exclude_tagged_monsters"_sym),
            [&](const std::string& tags) { return made->ParseTagExpression(tags); });
        // Excluded monsters cost no roll. The value is a fraction despite its name, and without it
        // every monster not excluded gets the properties.
        if (!excluded && Happens(SafeRead::Float(added, "percent_of_monsters"_sym, 1))) {
            Merge(*made, added);
            changed = true;
        }
    }
    if (made->Boss && !rules->AddedBossMonsterProperties.IsNothing()) {
        Merge(*made, rules->AddedBossMonsterProperties);
        changed = true;
    }
    // The |= calls AddPropertiesFor even when changed is already true; a short-circuiting || would
    // skip its merges.
    changed |= AddPropertiesFor(from, *made);
    FinishProperties(*made, changed);

    made->Level = level;
    // OverrideHealth is taken as it is, without the adjustment. Otherwise health 1000, multiplier
    // 2 and adjustment 0.5 give 1000.
    made->SetAreaHealth(made->OverrideHealth ? Quad(*made->OverrideHealth)
                                             : health * made->OverrideHealthMultiplier.value_or(made->HealthMultiplier)
                * rules->MonsterHealthAdjustment);
    made->Gold = monsterGold * made->GoldMultiplier * made->AdditionalGoldMultiplier;
    const MonsterBaseStatsData& stats = rules->MonsterBaseStats;
    const double speed = stats.SpeedGrowthRateCurve.Count() > 0
        ? double(stats.GetCurveValue(stats.SpeedGrowthRateCurve, level, stats.BaseSpeed))
        : stats.BaseSpeed * std::pow(stats.SpeedGrowthRate, level - 1);
    made->Speed = speed * made->SpeedMultiplier * rules->MonsterMoveSpeedMultiplier * made->AdditionalSpeedMultiplier;
    const MonsterLevelOffsetsData& offsets = rules->MonsterLevelOffsets;
    made->BaseAttackDPS = made->AttackDPS = ComputeMonsterAttackDPS(made, offsets.Damage, offsets.LevelMultiplier);
    return made;
}

// Unlike ordinary monsters, these get the added properties without a roll or excluded tags, and
// their speed doesn't grow with the level. Gold passed in is final, with no multiplier applied.
Ref<MonsterDef> AreaLevel::CreateTreasureMonster(std::optional<Quad> gold)
{
    const std::vector<std::int32_t>& others = rules->OverrideTreasureMonsterIDs;
    const std::int32_t id = others.empty() ? treasureMonsterID : engine::Utils::GetRandomElement(others);
    MonsterDef* const from = OstvarsGameDataSet::Instance().GetMonsterDefByID(id);
    if (!from)
        return nullptr;
    const Ref<MonsterDef> made = from->Copy();
    const bool adds = !rules->AddedMonsterProperties.IsNothing() && (!made->Boss || rules->AddMonsterPropertiesToBoss);
    if (adds)
        Merge(*made, rules->AddedMonsterProperties);
    const bool addedMore = AddPropertiesFor(*from, *made);
    FinishProperties(*made, adds || addedMore);
    made->Level = level;
    made->DefaultHealthRange().MaxHealth = made->OverrideHealth
        ? Quad(*made->OverrideHealth)
        : health * made->OverrideHealthMultiplier.value_or(made->HealthMultiplier);
    const MonsterLevelOffsetsData& offsets = rules->MonsterLevelOffsets;
    made->BaseAttackDPS = made->AttackDPS = ComputeMonsterAttackDPS(made, offsets.Damage, offsets.LevelMultiplier);
    made->TreasureMonster = true;
    made->Speed *= rules->MonsterMoveSpeedMultiplier;
    made->Gold = gold.value_or(monsterGold * made->GoldMultiplier * made->AdditionalGoldMultiplier);
    return made;
}

// Rules may add properties to monsters with a tag or of an id.
bool AreaLevel::AddPropertiesFor(MonsterDef& from, MonsterDef& to) const
{
    // Tags and id are those of the definition before merging, but Boss is read from the copy,
    // which the caller may have made a boss. Entries by id come after those by tag and win on the
    // same key.
    bool any = false;
    for (const auto& [flags, properties] : rules->AddedMonsterPropertiesByTag)
        if (from.ParseTagExpression(flags.TagExpr) && Admits(flags.AffectsBosses, to.Boss)
            && Admits(flags.BossLevels, IsBossArea())) {
            Merge(to, properties);
            any = true;
        }
    for (const auto& [flags, properties] : rules->AddedMonsterPropertiesByID)
        if (from.ID == flags.ID && Admits(flags.BossLevels, IsBossArea())) {
            Merge(to, properties);
            any = true;
        }
    return any;
}

void AreaLevel::FinishProperties(MonsterDef& made, bool changed) const
{
    // The entry under -1 serves monsters without one of their own; the two aren't combined. Merged
    // last, these properties have the final say.
    const Json* properties = def->AreaMonsterProperties.Find(made.ID);
    if (!properties)
        properties = def->AreaMonsterProperties.Find(-1);
    if (properties)
        Merge(made, *properties);
    if (properties || changed)
        made.ProcessProperties();
}

MonsterDef* AreaLevel::CreateOrGetCachedMonsterDef(std::int32_t monsterID)
{
    // An unknown id leaves an empty entry, and the next call tries again. A definition once made
    // is shared by later callers, with the outcome of its random roll, so changing it would shift
    // the averages.
    Ref<MonsterDef>& known = monsterDefs[monsterID];
    if (!known)
        known = CreateMonsterDef(monsterID);
    return known;
}

Ref<MonsterDef> AreaLevel::AdminTestCreateMonsterDef(MonsterDef& from, std::int32_t spawnLevel)
{
    // Sets level for the length of this call and restores it on return, which is why level isn't
    // const like areaIndex. -1 keeps the area's own.
    const base::Scoped other(level, spawnLevel == -1 ? level : spawnLevel);
    return CreateMonsterDef(from);
}

std::vector<Ref<MonsterDef>> AreaLevel::GetBossWave(std::int32_t waveNumber, bool flagAsBoss)
{
    std::vector<Ref<MonsterDef>> wave;
    // Wave 1 is at index 0. Ids without a definition are left out, so the result can be shorter
    // than the list.
    if (waveNumber >= 1 && waveNumber <= std::int32_t(def->Bosses.size()))
        for (const std::int32_t id : def->Bosses[std::size_t(waveNumber - 1)])
            if (Ref<MonsterDef> boss = CreateMonsterDef(id, {}, flagAsBoss))
                wave.push_back(std::move(boss));
    return wave;
}

Ref<MonsterDef> AreaLevel::GetLastBossMonster(const Json& copyProperties)
{
    if (!def->FlagLastBossWaveAsBosses || def->Bosses.empty() || def->Bosses.back().empty())
        return nullptr;
    return CreateMonsterDef(def->Bosses.back().back(), copyProperties);
}

// --- On average

Quad AreaLevel::AverageOfMonsters(Quad (*valueOf)(MonsterDef&))
{
    // An id listed twice counts twice. Boss waves take the place of the ordinary monsters, and an
    // area that lists neither is judged by monster 1.
    std::vector<std::int32_t> ids = def->Monsters;
    if (def->HasBossWaves()) {
        ids.clear();
        for (const std::vector<std::int32_t>& wave : def->Bosses)
            ids.insert(ids.end(), wave.begin(), wave.end());
    } else if (ids.empty())
        ids = {1};
    Quad sum;
    for (const std::int32_t id : ids)
        if (MonsterDef* monster = CreateOrGetCachedMonsterDef(id))
            sum += valueOf(*monster);
    // Boss waves may hold no ids, and then there is nothing to divide by.
    return ids.empty() ? Quad() : sum / double(ids.size());
}

Quad AreaLevel::GetAverageMonsterHealth()
{
    return AverageOfMonsters([](MonsterDef& monster) { return monster.DefaultHealthRange().MaxHealth.value_or(1); });
}

std::int32_t AreaLevel::GetAverageNumberOfMonstersPerWave(GameRules* current) const
{
    if (current && current->RegularMonsterSpawnTime)
        return 1;
    // Cut to a whole number: 4 * 1.3 = 5.2 makes 5.
    const std::int32_t monsters = def->HasBossWaves() ? 4 : 2;
    return current ? std::int32_t(monsters * current->EnemyMultiplier) : monsters;
}

}
