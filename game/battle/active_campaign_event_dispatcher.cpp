#include "game/battle/active_campaign_event_dispatcher.h"

#include "game/battle/heroes/hero.h"

namespace game
{

ActiveCampaignEventDispatcher::ActiveCampaignEventDispatcher(ActiveCampaignData& activeCampaign)
    : activeCampaign(activeCampaign)
{
}

template <class Event, class... A>
void ActiveCampaignEventDispatcher::Raise(const Event& event, A&&... arguments)
{
    if (Active)
        event(activeCampaign, std::forward<A>(arguments)...);
}

void ActiveCampaignEventDispatcher::Update(float)
{
    for (const Weak<Hero>& moved : std::exchange(movedHeroes, {}))
        if (Hero* hero = moved)
            Stats_HeroSlotChanged(activeCampaign, *hero);
    if (std::exchange(powerBoostHappened, false))
        PowerBoostHappened(activeCampaign);
    if (std::exchange(powerBoostCleared, false))
        PowerBoostCleared(activeCampaign);
}

void ActiveCampaignEventDispatcher::AddHeroPreKilledListener(std::int32_t priority, HeroPreKilledListener listener)
{
    const auto place
        = std::ranges::upper_bound(heroPreKilled, priority, {}, [](const auto& entry) { return entry.first; });
    std::pair entry(priority, std::move(listener));
    if (std::find(heroPreKilled.begin(), place, entry) == place)
        heroPreKilled.insert(place, std::move(entry));
}

void ActiveCampaignEventDispatcher::RemoveHeroPreKilledListener(
    std::int32_t priority, const HeroPreKilledListener& listener)
{
    std::erase(heroPreKilled, std::pair(priority, listener));
}

void ActiveCampaignEventDispatcher::FireHeroPreKilled(Hero& hero, IEffectSource* source, bool canRevive)
{
    if (!Active)
        return;
    // Listeners that come or go meanwhile change the next death, not this one.
    for (const auto& [priority, listener] : std::vector(heroPreKilled)) {
        if (hero.Alive())
            return;
        listener(activeCampaign, hero, source, canRevive);
    }
}

// --- One method for each event, in the order of the header

void ActiveCampaignEventDispatcher::FireGameStarted()
{
    Raise(GameStarted);
}

void ActiveCampaignEventDispatcher::FireActiveDataLoaded()
{
    Raise(ActiveDataLoaded);
}

void ActiveCampaignEventDispatcher::FireGameControllerPreDeactivate()
{
    Raise(GameControllerPreDeactivate);
}

void ActiveCampaignEventDispatcher::FireObjectiveChanged()
{
    ObjectiveChanged(activeCampaign);
}

void ActiveCampaignEventDispatcher::FireAdventureStatusChanged(AdventureDef& adventure)
{
    Raise(AdventureStatusChanged, adventure);
}

void ActiveCampaignEventDispatcher::FireAdventureReset(ResetInfo& resetInfo)
{
    AdventureReset(activeCampaign, resetInfo);
}

void ActiveCampaignEventDispatcher::FireResetScreenClosed()
{
    ResetScreenClosed(activeCampaign);
}

void ActiveCampaignEventDispatcher::FireSaveStarted()
{
    Raise(SaveStarted);
}

void ActiveCampaignEventDispatcher::FireSaveFinished()
{
    Raise(SaveFinished);
}

void ActiveCampaignEventDispatcher::FireEventEffectsAdded(SpecialEventHandler& handler)
{
    Raise(EventEffectsAdded, handler);
}

void ActiveCampaignEventDispatcher::FireEventEffectsRemoved(SpecialEventHandler& handler)
{
    Raise(EventEffectsRemoved, handler);
}

void ActiveCampaignEventDispatcher::FireStatChanged(Symbol statName)
{
    Raise(StatChanged, statName);
}

void ActiveCampaignEventDispatcher::FireAchievementGlobalDPSRecalculated(Quad amount)
{
    Raise(AchievementGlobalDPSRecalculated, amount);
}

void ActiveCampaignEventDispatcher::FireConsoleDragHeroChanged(FormationSlot* dragSlot)
{
    Raise(ConsoleDragHeroChanged, dragSlot);
}

void ActiveCampaignEventDispatcher::FireOnSecondsWorthOfPlay(std::int32_t seconds)
{
    Raise(OnSecondsWorthOfPlay, seconds);
}

void ActiveCampaignEventDispatcher::FireGoldChanged(Quad amount)
{
    Raise(GoldChanged, amount);
}

void ActiveCampaignEventDispatcher::FireGoldGained(Quad amount, bool gainedAtCurrentTime)
{
    Raise(GoldGained, amount, gainedAtCurrentTime);
}

void ActiveCampaignEventDispatcher::FireInstrumentMonsterGoldGained(MonsterDef& monsterDef, Quad amount)
{
    Raise(InstrumentMonsterGoldGained, monsterDef, amount);
}

void ActiveCampaignEventDispatcher::FireHoardedGoldChanged(Quad amount)
{
    Raise(HoardedGoldChanged, amount);
}

void ActiveCampaignEventDispatcher::FireMonsterGold(Quad gold, std::int32_t& numberOfGoobers, Vector2 location)
{
    Raise(MonsterGold, gold, numberOfGoobers, location);
}

void ActiveCampaignEventDispatcher::FireKillingBlowGold(Hero& killer, Quad gold, IEffectSource* source)
{
    Raise(KillingBlowGold, killer, gold, source);
}

void ActiveCampaignEventDispatcher::FireDPSChanged(bool countUpNumbers)
{
    Raise(DPSChanged, countUpNumbers);
}

void ActiveCampaignEventDispatcher::FireAveragedDPSChanged()
{
    Raise(AveragedDPSChanged);
}

void ActiveCampaignEventDispatcher::FireModifiedDPSChanged()
{
    Raise(ModifiedDPSChanged);
}

void ActiveCampaignEventDispatcher::FireDisplayModifiedDPSChanged(bool countUpNumbers)
{
    Raise(DisplayModifiedDPSChanged, countUpNumbers);
}

void ActiveCampaignEventDispatcher::FireStaticDPSChanged()
{
    Raise(StaticDPSChanged);
}

void ActiveCampaignEventDispatcher::FireUltimateDPSChanged()
{
    Raise(UltimateDPSChanged);
}

void ActiveCampaignEventDispatcher::FirePowerScoreChanged(bool countUpNumbers)
{
    Raise(PowerScoreChanged, countUpNumbers);
}

void ActiveCampaignEventDispatcher::FireClickLevelChanged(std::int32_t level)
{
    Raise(ClickLevelChanged, level);
}

void ActiveCampaignEventDispatcher::FireClickDamageChanged()
{
    Raise(ClickDamageChanged);
}

void ActiveCampaignEventDispatcher::FireCritChanceChanged()
{
    Raise(CritChanceChanged);
}

void ActiveCampaignEventDispatcher::FireCritMultiplierChanged()
{
    Raise(CritMultiplierChanged);
}

void ActiveCampaignEventDispatcher::FireGoldMultiplierChanged()
{
    Raise(GoldMultiplierChanged);
}

void ActiveCampaignEventDispatcher::FireDisplayValuesUpdated()
{
    Raise(DisplayValuesUpdated);
}

void ActiveCampaignEventDispatcher::FireCritChanged(Symbol key, IEffectOwner* owner, Quad newPercent)
{
    Raise(CritChanged, key, owner, newPercent);
}

void ActiveCampaignEventDispatcher::FireAreaChanged(AreaLevel& from, AreaLevel& to, bool wasUserAction)
{
    Raise(AreaChanged, from, to, wasUserAction);
    Raise(PostAreaChanged, from, to, wasUserAction);
}

void ActiveCampaignEventDispatcher::FireAreaChangedTransitionStart(AreaLevel& to)
{
    Raise(AreaChangedTransitionStart, to);
}

void ActiveCampaignEventDispatcher::FireHeroTransitionOffComplete()
{
    Raise(HeroTransitionOffComplete);
}

void ActiveCampaignEventDispatcher::FireAreaChangedTransitionComplete(AreaLevel& area)
{
    Raise(AreaChangedTransitionComplete, area);
}

void ActiveCampaignEventDispatcher::FireAreaChangePreRestoreHeroes()
{
    Raise(AreaChangePreRestoreHeroes);
}

void ActiveCampaignEventDispatcher::FireAreaWeatherChanged(WeatherType weather, WeatherChangeSource source)
{
    Raise(AreaWeatherChanged, weather, source);
}

void ActiveCampaignEventDispatcher::FireAreaCompleted(AreaLevel& area)
{
    Raise(AreaCompleted, area);
}

void ActiveCampaignEventDispatcher::FireAreaCompletedOffline(AreaLevel& area)
{
    Raise(AreaCompletedOffline, area);
}

void ActiveCampaignEventDispatcher::FireAreaFailed(AreaLevel& area)
{
    Raise(AreaFailed, area);
}

void ActiveCampaignEventDispatcher::FireAreaQuestUpdated(AreaLevel& area)
{
    Raise(AreaQuestUpdated, area);
}

void ActiveCampaignEventDispatcher::FireAreaQuestRequirementsChanged(
    AreaLevel& area, const std::vector<EffectKey*>& sources)
{
    Raise(AreaQuestRequirementsChanged, area, sources);
}

void ActiveCampaignEventDispatcher::FireAreaQuestRewardsChanged(AreaLevel& area, const std::vector<EffectKey*>& sources)
{
    Raise(AreaQuestRewardsChanged, area, sources);
}

void ActiveCampaignEventDispatcher::FireAreaSkippedWithSource(AreaSkipSourceFlag source, std::int32_t area)
{
    Raise(AreaSkippedWithSource, source, area);
}

void ActiveCampaignEventDispatcher::FireBonusHighestAreaLevels(
    std::int32_t fromLevel, std::int32_t toLevel, AreaSkipSourceFlag skipSources)
{
    Raise(BonusHighestAreaLevels, fromLevel, toLevel, skipSources);
    if (toLevel > fromLevel)
        FireAreasSkipped(fromLevel, toLevel, toLevel - fromLevel);
}

void ActiveCampaignEventDispatcher::FireAreasSkipped(
    std::int32_t startArea, std::int32_t endArea, std::int32_t totalAreas)
{
    Raise(AreasSkipped, startArea, endArea, totalAreas);
}

void ActiveCampaignEventDispatcher::FireBossAreaSkipped(std::int32_t bossLevel)
{
    Raise(BossAreaSkipped, bossLevel);
}

void ActiveCampaignEventDispatcher::FireBossLootSackOpened(Goober& sack)
{
    Raise(BossLootSackOpened, sack);
}

void ActiveCampaignEventDispatcher::FireOfflineAreaSeconds(std::int32_t area, std::int32_t seconds)
{
    Raise(OfflineAreaSeconds, area, seconds);
}

void ActiveCampaignEventDispatcher::FireOfflineAreasCompleted(
    std::int32_t startArea, std::int32_t endArea, std::int32_t totalAreas)
{
    Raise(OfflineAreasCompleted, startArea, endArea, totalAreas);
}

void ActiveCampaignEventDispatcher::FireOfflineSimulatedMonstersKilled(std::int32_t heroID, std::int32_t monsterCount)
{
    Raise(OfflineSimulatedMonstersKilled, heroID, monsterCount);
}

void ActiveCampaignEventDispatcher::FireBackgroundPausedScrolling()
{
    Raise(BackgroundPausedScrolling);
}

void ActiveCampaignEventDispatcher::FireBackgroundResumedScrolling()
{
    Raise(BackgroundResumedScrolling);
}

void ActiveCampaignEventDispatcher::FireWaveSpawned(bool isBossArea, std::int32_t waveUniqueID)
{
    Raise(WaveSpawned, isBossArea, waveUniqueID);
}

void ActiveCampaignEventDispatcher::FireSimultaneousMonsterSpawned(std::int32_t count)
{
    Raise(SimultaneousMonsterSpawned, count);
}

void ActiveCampaignEventDispatcher::FireAdditionalMonsterSpawned(IEffectSource* source)
{
    Raise(AdditionalMonsterSpawned, source);
}

void ActiveCampaignEventDispatcher::FireMonsterSpawned(Monster& monster)
{
    if (!Active)
        return;
    MonsterSpawned(activeCampaign, monster);
    NumMonstersChanged(activeCampaign);
    MonsterPostSpawned(activeCampaign, monster);
}

void ActiveCampaignEventDispatcher::FireMonsterOnScreen(std::int32_t countMonstersOnScreen)
{
    Raise(MonsterOnScreen, countMonstersOnScreen);
}

void ActiveCampaignEventDispatcher::FireMonsterMoved(Monster& monster, float x, float y)
{
    Raise(MonsterMoved, monster, x, y);
}

void ActiveCampaignEventDispatcher::FireMonsterPushedBack(Monster& monster)
{
    Raise(MonsterPushedBack, monster);
}

void ActiveCampaignEventDispatcher::FireMonsterClicked(MonsterDef& monsterDef)
{
    Raise(MonsterClicked, monsterDef);
}

void ActiveCampaignEventDispatcher::FireMonsterDamaged(
    Monster& monster, Quad damageDealt, Quad damageTaken, IEffectSource* source, MonsterDamageCategory category)
{
    Raise(MonsterDamaged, monster, damageDealt, damageTaken, source, category);
}

void ActiveCampaignEventDispatcher::FireInstrumentMonsterDamage(
    Quad attempted, Quad actual, Hero* fromHero, HeroAttackInstance* attack)
{
    Raise(InstrumentMonsterDamage, attempted, actual, fromHero, attack);
}

void ActiveCampaignEventDispatcher::FireInstrumentFamiliarClickDamage(Quad attempted, Quad actual)
{
    Raise(InstrumentFamiliarClickDamage, attempted, actual);
}

void ActiveCampaignEventDispatcher::FireMonsterStunnedChanged(
    Monster& monster, IEffectSource* source, MonsterStunState state)
{
    Raise(MonsterStunnedChanged, monster, source, state);
}

void ActiveCampaignEventDispatcher::FireMonsterStunStacksChanged(Monster& monster, std::int32_t stunStacks)
{
    Raise(MonsterStunStacksChanged, monster, stunStacks);
}

void ActiveCampaignEventDispatcher::FireMonsterSlowStacksChanged(Monster& monster, std::int32_t slowStacks)
{
    Raise(MonsterSlowStacksChanged, monster, slowStacks);
}

void ActiveCampaignEventDispatcher::FireMonsterDynamicTagsChanged(Monster& monster, Symbol tag)
{
    Raise(MonsterDynamicTagsChanged, monster, tag);
}

void ActiveCampaignEventDispatcher::FirePowerBoostHappened()
{
    powerBoostHappened = true;
}

void ActiveCampaignEventDispatcher::FirePowerBoostCleared()
{
    powerBoostCleared = true;
}

void ActiveCampaignEventDispatcher::FireGroundAreaEffectAddedToMonster(
    IEffectSource* source, Monster& monster, Effect* effect)
{
    Raise(GroundAreaEffectAddedToMonster, source, monster, effect);
}

void ActiveCampaignEventDispatcher::FireGroundAreaEffectRemovedFromMonster(
    IEffectSource* source, Monster& monster, Effect* effect)
{
    Raise(GroundAreaEffectRemovedFromMonster, source, monster, effect);
}

void ActiveCampaignEventDispatcher::FireMonsterReverseTaunted(Monster& monster, const Set<std::int32_t>& sourceHeroIDs)
{
    Raise(MonsterReverseTaunted, monster, sourceHeroIDs);
}

void ActiveCampaignEventDispatcher::FirePreMonsterAttack(Monster& monster, AttackDef& attack)
{
    Raise(PreMonsterAttack, monster, attack);
}

void ActiveCampaignEventDispatcher::FireSpecialAttackCreated(
    Monster& monster, MonsterSpecialAttackHandler& attack, Hero* hero)
{
    Raise(SpecialAttackCreated, monster, attack, hero);
}

void ActiveCampaignEventDispatcher::FireMonsterAttackEnded(Monster& monster, AttackDef& attack)
{
    Raise(MonsterAttackEnded, monster, attack);
}

void ActiveCampaignEventDispatcher::FirePreMonsterKilledPreDeactivate(
    Monster& monster, const LastHitInfo& killer, Quad gold)
{
    Raise(PreMonsterKilledPreDeactivate, monster, killer, gold);
}

void ActiveCampaignEventDispatcher::FireMonsterKilledPreDeactivate(
    Monster& monster, const LastHitInfo& killer, Quad gold)
{
    Raise(MonsterKilledPreDeactivate, monster, killer, gold);
}

void ActiveCampaignEventDispatcher::FireMonsterKilled(Monster& monster)
{
    Raise(MonsterKilled, monster);
}

void ActiveCampaignEventDispatcher::FireBossMonsterLootSpawnLocation(Monster& monster)
{
    Raise(BossMonsterLootSpawnLocation, monster);
}

void ActiveCampaignEventDispatcher::FireMonsterRespawned(Monster& monster, std::int32_t respawnIteration)
{
    Raise(MonsterRespawned, monster, respawnIteration);
}

void ActiveCampaignEventDispatcher::FireMonsterExplosionKills(std::int32_t numKills)
{
    Raise(MonsterExplosionKills, numKills);
}

void ActiveCampaignEventDispatcher::FireDOTKilledMonster(Monster& monster, IEffectSource* source)
{
    Raise(DOTKilledMonster, monster, source);
}

void ActiveCampaignEventDispatcher::FireMonsterPreEffectKeysCleared(Monster& monster)
{
    Raise(MonsterPreEffectKeysCleared, monster);
}

void ActiveCampaignEventDispatcher::FireMonsterDeactivated(Monster& monster)
{
    if (!Active)
        return;
    MonsterDeactivated(activeCampaign, monster);
    NumMonstersChanged(activeCampaign);
}

void ActiveCampaignEventDispatcher::FireHeroAttackStarted(Hero& hero, HeroAttackInstance& attack)
{
    Raise(HeroAttackStarted, hero, attack);
}

void ActiveCampaignEventDispatcher::FireHeroAsyncAttackStarted(Hero& hero, HeroAttackInstance& attack)
{
    Raise(HeroAsyncAttackStarted, hero, attack);
}

void ActiveCampaignEventDispatcher::FireHeroAttackDamageCalculated(Hero& hero, HeroAttackInstance& attack)
{
    Raise(HeroAttackDamageCalculated, hero, attack);
}

void ActiveCampaignEventDispatcher::FireHeroAttackFailed(Hero& hero, AttackFailReason reason)
{
    Raise(HeroAttackFailed, hero, reason);
}

void ActiveCampaignEventDispatcher::FirePreAttemptingMonsterHit(
    Hero& hero, Monster& monster, HeroAttackInstance& attack, Quad& damage, HitType hitType)
{
    Raise(PreAttemptingMonsterHit, hero, monster, attack, damage, hitType);
}

void ActiveCampaignEventDispatcher::FireAttemptingMonsterHit(
    Hero& hero, Monster& monster, HeroAttackInstance& attack, Quad damage)
{
    Raise(AttemptingMonsterHit, hero, monster, attack, damage);
}

void ActiveCampaignEventDispatcher::FireAttemptedMonsterHit(
    Hero& hero, Monster& monster, HeroAttackInstance& attack, const DamageResult& result)
{
    Raise(AttemptedMonsterHit, hero, monster, attack, result);
}

void ActiveCampaignEventDispatcher::FireMonsterMissed(Hero& hero, Monster& monster, HeroAttackInstance& attack)
{
    Raise(MonsterMissed, hero, monster, attack);
}

void ActiveCampaignEventDispatcher::FireHeroAttackSingleHit(
    HeroAttackInstance& attack, MonsterTarget& target, Quad damage)
{
    Raise(HeroAttackSingleHit, attack, target, damage);
}

void ActiveCampaignEventDispatcher::FireHeroAttackEnded(Hero& hero, HeroAttackInstance& attack)
{
    Raise(HeroAttackEnded, hero, attack);
}

void ActiveCampaignEventDispatcher::FireHeroAsyncAttackEnded(Hero& hero, HeroAttackInstance& attack)
{
    Raise(HeroAsyncAttackEnded, hero, attack);
}

void ActiveCampaignEventDispatcher::FireInstrumentHeroAttackEnded(Hero& hero, HeroAttackInstance& attack)
{
    Raise(InstrumentHeroAttackEnded, hero, attack);
}

void ActiveCampaignEventDispatcher::FireHeroAttackChanged(Hero& hero, AttackDef* attack)
{
    Raise(HeroAttackChanged, hero, attack);
}

void ActiveCampaignEventDispatcher::FireHeroAttackTimeChanged(Hero& hero, AttackDef* attack)
{
    Raise(HeroAttackTimeChanged, hero, attack);
}

void ActiveCampaignEventDispatcher::FireHeroUltimateAttackChanged(Hero& hero, AttackDef* attack)
{
    Raise(HeroUltimateAttackChanged, hero, attack);
}

void ActiveCampaignEventDispatcher::FireHeroUltimateAttackTimerChanged(Hero& hero, AttackDef* attack)
{
    Raise(HeroUltimateAttackTimerChanged, hero, attack);
}

void ActiveCampaignEventDispatcher::FireHeroAttacksEnabledChanged(Hero& hero)
{
    Raise(HeroAttacksEnabledChanged, hero);
}

void ActiveCampaignEventDispatcher::FireRandomOrbStackCount(AttackDef& attack, std::int32_t count)
{
    Raise(RandomOrbStackCount, attack, count);
}

void ActiveCampaignEventDispatcher::FireHeroAttackedPreDamage(Hero& hero, Monster& monster, AttackDef& attack)
{
    Raise(HeroAttackedPreDamage, hero, monster, attack);
}

void ActiveCampaignEventDispatcher::FireHeroAttacked(
    Hero& hero, Monster& monster, AttackDef& attack, const CritInstance& crit)
{
    Raise(HeroAttacked, hero, monster, attack, crit);
}

void ActiveCampaignEventDispatcher::FireNumAttackersChanged(
    Hero* hero, FormationSlot& slot, std::int32_t numAttackers, AttackingMonsterChangeType type)
{
    Raise(NumAttackersChanged, hero, slot, numAttackers, type);
}

void ActiveCampaignEventDispatcher::FireFormationAttackersChanged(std::int32_t numAttackers)
{
    Raise(FormationAttackersChanged, numAttackers);
}

void ActiveCampaignEventDispatcher::FireHeroKilled(Hero& hero)
{
    Raise(HeroKilled, hero);
}

void ActiveCampaignEventDispatcher::FireAllHeroesKilled()
{
    Raise(AllHeroesKilled);
}

void ActiveCampaignEventDispatcher::FireHeroReplacedByEscort(Hero& hero)
{
    Raise(HeroReplacedByEscort, hero);
}

void ActiveCampaignEventDispatcher::FireHeroAppearsDeadChanged(Hero& hero)
{
    Raise(HeroAppearsDeadChanged, hero);
}

void ActiveCampaignEventDispatcher::FireHeroRevived(Hero& hero)
{
    Raise(HeroRevived, hero);
}

void ActiveCampaignEventDispatcher::FireHeroRevivedWithHealthTransfer(Hero& reviver, Hero& revived)
{
    Raise(HeroRevivedWithHealthTransfer, reviver, revived);
}

void ActiveCampaignEventDispatcher::FireHeroHealed(Hero& hero, double amount, double realAmount)
{
    Raise(HeroHealed, hero, amount, realAmount);
}

void ActiveCampaignEventDispatcher::FireHealApplied(Hero& fromHero, double amount, double realAmount, Hero& toHero)
{
    Raise(HealApplied, fromHero, amount, realAmount, toHero);
}

void ActiveCampaignEventDispatcher::FireHeroDamaged(Hero& hero, double amount, double realAmount)
{
    Raise(HeroDamaged, hero, amount, realAmount);
}

void ActiveCampaignEventDispatcher::FireFixedIncomingHeroDamageReduced(
    Hero& hero, IEffectSource* damageSource, HeroDamageType damageType, double damageModDiff, double finalDamageMod)
{
    Raise(FixedIncomingHeroDamageReduced, hero, damageSource, damageType, damageModDiff, finalDamageMod);
}

void ActiveCampaignEventDispatcher::FireHeroGaveTemporaryHP(IEffectSource* source, Hero& toHero, double amount)
{
    Raise(HeroGaveTemporaryHP, source, toHero, amount);
}

void ActiveCampaignEventDispatcher::FireHeroHealthChanged(Hero& hero)
{
    Raise(HeroHealthChanged, hero);
}

void ActiveCampaignEventDispatcher::FireHeroMaxHealthChanged(Hero& hero)
{
    Raise(HeroMaxHealthChanged, hero);
}

void ActiveCampaignEventDispatcher::FireHeroOverwhelmThresholdChanged(Hero* hero)
{
    Raise(HeroOverwhelmThresholdChanged, hero);
}

void ActiveCampaignEventDispatcher::FireHeroOverwhelmedChanged(Hero& hero, bool overwhelmed)
{
    Raise(HeroOverwhelmedChanged, hero, overwhelmed);
}

void ActiveCampaignEventDispatcher::FireHeroBenched(Hero& hero)
{
    Raise(HeroBenched, hero);
}

void ActiveCampaignEventDispatcher::FireHeroUnbenched(Hero& hero)
{
    Raise(HeroUnbenched, hero);
}

void ActiveCampaignEventDispatcher::FireHeroSkinChanged(Hero& hero)
{
    Raise(HeroSkinChanged, hero);
}

void ActiveCampaignEventDispatcher::FireHeroNameChanged(Hero& hero)
{
    Raise(HeroNameChanged, hero);
}

void ActiveCampaignEventDispatcher::FireHeroTagsChanged(Hero& hero)
{
    Raise(HeroTagsChanged, hero);
}

void ActiveCampaignEventDispatcher::FireHeroEnchanted(Hero& hero)
{
    Raise(HeroEnchanted, hero);
}

void ActiveCampaignEventDispatcher::FireItemLevelsGained(Hero& hero, LootDef& loot, std::int32_t levelsGained)
{
    Raise(ItemLevelsGained, hero, loot, levelsGained);
}

void ActiveCampaignEventDispatcher::FireHeroLeveled(Hero& hero, std::int32_t levels)
{
    Raise(HeroLeveled, hero, levels);
}

void ActiveCampaignEventDispatcher::FireHeroLevelChanged(Hero& hero, std::int32_t newLevel)
{
    Raise(HeroLevelChanged, hero, newLevel);
}

void ActiveCampaignEventDispatcher::FireHeroLevelAmount(std::int32_t levelAmount)
{
    Raise(HeroLevelAmount, levelAmount);
}

void ActiveCampaignEventDispatcher::FireMaxHeroLevelChanged()
{
    Raise(MaxHeroLevelChanged);
}

void ActiveCampaignEventDispatcher::FireLevelToNextUpgradePressed(bool buyUpgrade)
{
    Raise(LevelToNextUpgradePressed, buyUpgrade);
}

void ActiveCampaignEventDispatcher::FireUpgradeUnlocked(UpgradeDef& upgrade)
{
    Raise(UpgradeUnlocked, upgrade);
}

void ActiveCampaignEventDispatcher::FireUpgradePurchased(UpgradeDef& upgrade)
{
    Raise(UpgradePurchased, upgrade);
}

void ActiveCampaignEventDispatcher::FireHeroUpgradeAdded(Hero& hero, UpgradeDef& upgrade)
{
    Raise(HeroUpgradeAdded, hero, upgrade);
}

void ActiveCampaignEventDispatcher::FireReSpecBuffUsed(
    Hero& hero, const std::vector<UpgradeDef*>& previouslyChosenSpecs)
{
    Raise(ReSpecBuffUsed, hero, previouslyChosenSpecs);
}

void ActiveCampaignEventDispatcher::FireAvailableHeroesChanged(const std::vector<Hero*>& heroes)
{
    Raise(AvailableHeroesChanged, heroes);
}

void ActiveCampaignEventDispatcher::FireFormationHeroClicked(Hero& hero)
{
    Raise(FormationHeroClicked, hero);
}

void ActiveCampaignEventDispatcher::FireFormationHeroSlotMoved(Hero& hero)
{
    Raise(FormationHeroSlotMoved, hero);
}

void ActiveCampaignEventDispatcher::FireHeroSlotChanged(Hero& hero, FormationSlot* from, FormationSlot* to)
{
    if (!Active)
        return;
    HeroSlotChanged(activeCampaign, hero);
    HeroSlotChangedFromTo(activeCampaign, hero, from, to);
    movedHeroes.Add(&hero);
}

void ActiveCampaignEventDispatcher::FireActivePositionalAbilityAdded(Hero& hero, Effect& parentEffect)
{
    Raise(ActivePositionalAbilityAdded, hero, parentEffect);
}

void ActiveCampaignEventDispatcher::FireActivePositionalAbilityRemoved(Hero& hero, Effect& parentEffect)
{
    Raise(ActivePositionalAbilityRemoved, hero, parentEffect);
}

void ActiveCampaignEventDispatcher::FireFamiliarsChanged(Familiar* familiar)
{
    Raise(FamiliarsChanged, familiar);
}

void ActiveCampaignEventDispatcher::FireEffectKeyChanged(EffectKey& key, EffectChangedType type)
{
    Raise(EffectKeyChanged, key, type);
}

void ActiveCampaignEventDispatcher::FireEffectKeyHandlerApplied(EffectKeyHandler& handler)
{
    Raise(EffectKeyHandlerApplied, handler);
}

void ActiveCampaignEventDispatcher::FireEffectKeyHandlerUnapplied(EffectKeyHandler& handler)
{
    Raise(EffectKeyHandlerUnapplied, handler);
}

void ActiveCampaignEventDispatcher::FireFormationAbilityActivated(Effect& effect)
{
    Raise(FormationAbilityActivated, effect);
}

void ActiveCampaignEventDispatcher::FireFormationAbilityDeactivated(Effect& effect)
{
    Raise(FormationAbilityDeactivated, effect);
}

void ActiveCampaignEventDispatcher::FireFormationAbilityTargetsChanged(Effect& ability)
{
    Raise(FormationAbilityTargetsChanged, ability);
}

void ActiveCampaignEventDispatcher::FireFormationAbilityEffectScaleChanged(Effect& ability)
{
    Raise(FormationAbilityEffectScaleChanged, ability);
}

void ActiveCampaignEventDispatcher::FireFormationAbilityBonusChanged(Effect& ability)
{
    Raise(FormationAbilityBonusChanged, ability);
}

void ActiveCampaignEventDispatcher::FireFormationAbilityStacksChanged(EffectStacks& stacks)
{
    Raise(FormationAbilityStacksChanged, stacks);
}

void ActiveCampaignEventDispatcher::FireFormationAbilityStacksMaxed(EffectStacks& stacks)
{
    Raise(FormationAbilityStacksMaxed, stacks);
}

void ActiveCampaignEventDispatcher::FireEffectStacksChanged(EffectStacks& stacks, double change)
{
    Raise(EffectStacksChanged, stacks, change);
}

void ActiveCampaignEventDispatcher::FireEffectTriggerTriggered(Effect& ability, std::int32_t count)
{
    Raise(EffectTriggerTriggered, ability, count);
}

void ActiveCampaignEventDispatcher::FireBroadcastStacks(Symbol broadcastName, std::int32_t stackCount)
{
    Raise(BroadcastStacks, broadcastName, stackCount);
}

void ActiveCampaignEventDispatcher::FireTrackedEffectActivated(Effect& effect)
{
    Raise(TrackedEffectActivated, effect);
}

void ActiveCampaignEventDispatcher::FireTrackedEffectDeactivated(Effect& effect)
{
    Raise(TrackedEffectDeactivated, effect);
}

void ActiveCampaignEventDispatcher::FireEffectDataChanged(Effect& effect)
{
    Raise(EffectDataChanged, effect);
}

void ActiveCampaignEventDispatcher::FireNewHeroUnderDuplicateFormationAbilities(IEffectSource* source, Hero& hero)
{
    Raise(NewHeroUnderDuplicateFormationAbilities, source, hero);
}

void ActiveCampaignEventDispatcher::FireThingsTransformed(std::int32_t thingCount)
{
    Raise(ThingsTransformed, thingCount);
}

void ActiveCampaignEventDispatcher::FireDistractionSpawned(Distraction& distraction)
{
    Raise(DistractionSpawned, distraction);
}

void ActiveCampaignEventDispatcher::FireDistractionClicked(Distraction& distraction)
{
    Raise(DistractionClicked, distraction);
}

void ActiveCampaignEventDispatcher::FireDistractionRemoved(Distraction& distraction)
{
    Raise(DistractionRemoved, distraction);
}

void ActiveCampaignEventDispatcher::FireGooberCollected(GooberPayload& payload)
{
    Raise(GooberCollected, payload);
}

void ActiveCampaignEventDispatcher::FireGemGooberCollected(std::int32_t amount, LootSourceType source)
{
    Raise(GemGooberCollected, amount, source);
}

void ActiveCampaignEventDispatcher::FireTimeGatePieceGooberCollected()
{
    Raise(TimeGatePieceGooberCollected);
}

void ActiveCampaignEventDispatcher::FireDoritheUltHits(std::int32_t hits)
{
    Raise(DoritheUltHits, hits);
}

void ActiveCampaignEventDispatcher::FireYembraWeretiger(bool isWeretiger)
{
    Raise(YembraWeretiger, isWeretiger);
}

void ActiveCampaignEventDispatcher::FireFeswickExtraAttacks(std::int32_t attacks)
{
    Raise(FeswickExtraAttacks, attacks);
}

void ActiveCampaignEventDispatcher::FireBratheHexedUniqueMonster()
{
    Raise(BratheHexedUniqueMonster);
}

void ActiveCampaignEventDispatcher::FireGharvoRapidStrikeTriggered(Hero& hero)
{
    Raise(GharvoRapidStrikeTriggered, hero);
}

void ActiveCampaignEventDispatcher::FireGharvoMarkedEnemiesCountChanged(std::int32_t count)
{
    Raise(GharvoMarkedEnemiesCountChanged, count);
}

void ActiveCampaignEventDispatcher::FireDavrienneMarkedForDeathOrStunnedChanged()
{
    Raise(DavrienneMarkedForDeathOrStunnedChanged);
}

void ActiveCampaignEventDispatcher::FireDavrienneMarkedMonster(Monster& monster, Effect& markDebuff)
{
    Raise(DavrienneMarkedMonster, monster, markDebuff);
}

void ActiveCampaignEventDispatcher::FireDavrienneUnmarkedMonster(Monster& monster, Effect& markDebuff)
{
    Raise(DavrienneUnmarkedMonster, monster, markDebuff);
}

void ActiveCampaignEventDispatcher::FireDavrienneGrievousWoundsStackCountChanged(
    Monster& monster, std::int32_t stackCount)
{
    Raise(DavrienneGrievousWoundsStackCountChanged, monster, stackCount);
}

void ActiveCampaignEventDispatcher::FireTumbekLifelongEnemiesUpdated()
{
    Raise(TumbekLifelongEnemiesUpdated);
}

void ActiveCampaignEventDispatcher::FireKiExplosionHits(std::int32_t hits)
{
    Raise(KiExplosionHits, hits);
}

void ActiveCampaignEventDispatcher::FirePaidUpFrontUpdated()
{
    Raise(PaidUpFrontUpdated);
}

void ActiveCampaignEventDispatcher::FireTazraniImpSummoned(std::int32_t imp)
{
    Raise(TazraniImpSummoned, imp);
}

void ActiveCampaignEventDispatcher::FireTazraniImpUnsummoned(std::int32_t imp)
{
    Raise(TazraniImpUnsummoned, imp);
}

void ActiveCampaignEventDispatcher::FireOmbriscaReserveSporesChanged()
{
    Raise(OmbriscaReserveSporesChanged);
}

void ActiveCampaignEventDispatcher::FireOmbriscaSporesUsedChanged()
{
    Raise(OmbriscaSporesUsedChanged);
}

void ActiveCampaignEventDispatcher::FireNumValdrunsOfFessaliChanged()
{
    Raise(NumValdrunsOfFessaliChanged);
}

void ActiveCampaignEventDispatcher::FireNumZealotStacksChanged()
{
    Raise(NumZealotStacksChanged);
}

void ActiveCampaignEventDispatcher::FireTarvuSteelbonesChanged()
{
    Raise(TarvuSteelbonesChanged);
}

void ActiveCampaignEventDispatcher::FireSylvathProtectedKilled()
{
    Raise(SylvathProtectedKilled);
}

void ActiveCampaignEventDispatcher::FireSylvathBattleRageEnded()
{
    Raise(SylvathBattleRageEnded);
}

void ActiveCampaignEventDispatcher::FireZelkaMonsterPartsChanged()
{
    Raise(ZelkaMonsterPartsChanged);
}

void ActiveCampaignEventDispatcher::FireOneHeroIsManyHeroesPreSwitch(
    Hero& hero, std::int32_t fromHeroIndex, std::int32_t toHeroIndex)
{
    Raise(OneHeroIsManyHeroesPreSwitch, hero, fromHeroIndex, toHeroIndex);
}

void ActiveCampaignEventDispatcher::FireOneHeroIsManyHeroesPostSwitch(
    Hero& hero, std::int32_t fromHeroIndex, std::int32_t toHeroIndex)
{
    Raise(OneHeroIsManyHeroesPostSwitch, hero, fromHeroIndex, toHeroIndex);
}

void ActiveCampaignEventDispatcher::FireVelmiraTotalGivenPortentAmountChanged()
{
    Raise(VelmiraTotalGivenPortentAmountChanged);
}

void ActiveCampaignEventDispatcher::FireRosmerinaSocialiteBuffTargetsChanged(
    EffectKeyHandler& handler, const std::vector<FormationSlot*>& targetSlots)
{
    Raise(RosmerinaSocialiteBuffTargetsChanged, handler, targetSlots);
}

void ActiveCampaignEventDispatcher::FireDevrinnaUltimateUsed()
{
    Raise(DevrinnaUltimateUsed);
}

void ActiveCampaignEventDispatcher::FireDevrinnaUltimateEnded()
{
    Raise(DevrinnaUltimateEnded);
}

void ActiveCampaignEventDispatcher::FireDulverSpiritAttackEnded()
{
    Raise(DulverSpiritAttackEnded);
}

void ActiveCampaignEventDispatcher::FireOsselMinuteMeteorCast()
{
    Raise(OsselMinuteMeteorCast);
}

void ActiveCampaignEventDispatcher::FireTeshkaZombieBodyguardDamageAbsorbed(Hero& target)
{
    Raise(TeshkaZombieBodyguardDamageAbsorbed, target);
}

void ActiveCampaignEventDispatcher::FireOphriWildMagicEffectStarted(
    std::int32_t effectKeyIndex, Vector2 position, float duration)
{
    Raise(OphriWildMagicEffectStarted, effectKeyIndex, position, duration);
}

void ActiveCampaignEventDispatcher::FireOphriWildMagicEffectRestarted(
    std::int32_t effectKeyIndex, Vector2 position, float duration)
{
    Raise(OphriWildMagicEffectRestarted, effectKeyIndex, position, duration);
}

void ActiveCampaignEventDispatcher::FireOphriWildMagicEffectEnded(std::int32_t effectKeyIndex)
{
    Raise(OphriWildMagicEffectEnded, effectKeyIndex);
}

void ActiveCampaignEventDispatcher::FireSetQueniraGraphicState(QueniraGraphicState flags, bool set)
{
    Raise(SetQueniraGraphicState, flags, set);
}

void ActiveCampaignEventDispatcher::FireQueniraGraphicStateUpdated(
    QueniraGraphicState oldState, QueniraGraphicState newState)
{
    Raise(QueniraGraphicStateUpdated, oldState, newState);
}

void ActiveCampaignEventDispatcher::FireVorzakZombieCountChanged(std::int32_t count)
{
    Raise(VorzakZombieCountChanged, count);
}

void ActiveCampaignEventDispatcher::FireVorzakZhervakkothsSymbolSummoned(float duration)
{
    Raise(VorzakZhervakkothsSymbolSummoned, duration);
}

void ActiveCampaignEventDispatcher::FireTrabaskinFavoredFoeCountChanged(std::int32_t count)
{
    Raise(TrabaskinFavoredFoeCountChanged, count);
}

void ActiveCampaignEventDispatcher::FireTrabaskinFavoredFoeScanned(std::uint64_t packedTags)
{
    Raise(TrabaskinFavoredFoeScanned, packedTags);
}

void ActiveCampaignEventDispatcher::FireQuinnavelUltPowerup()
{
    Raise(QuinnavelUltPowerup);
}

void ActiveCampaignEventDispatcher::FireVoshkaiUltTransform()
{
    Raise(VoshkaiUltTransform);
}

void ActiveCampaignEventDispatcher::FireVoshkaiUltMonsterDebuffed(Monster& monster, std::int32_t stars)
{
    Raise(VoshkaiUltMonsterDebuffed, monster, stars);
}

void ActiveCampaignEventDispatcher::FireVelthornaUltImmunity()
{
    Raise(VelthornaUltImmunity);
}

void ActiveCampaignEventDispatcher::FireVorrissaSoulCoinPowerup()
{
    Raise(VorrissaSoulCoinPowerup);
}

void ActiveCampaignEventDispatcher::FireVorrissaSoulCoinChanged(bool isSoulCoinActive)
{
    Raise(VorrissaSoulCoinChanged, isSoulCoinActive);
}

void ActiveCampaignEventDispatcher::FireVorthaneTransformed(TransformType transformType)
{
    Raise(VorthaneTransformed, transformType);
}

void ActiveCampaignEventDispatcher::FireVorthaneGrevauntResurrectionCasted()
{
    Raise(VorthaneGrevauntResurrectionCasted);
}

void ActiveCampaignEventDispatcher::FirePDGenericProjectileMoveComplete(Symbol name, Vector2 position)
{
    Raise(PDGenericProjectileMoveComplete, name, position);
}

}
