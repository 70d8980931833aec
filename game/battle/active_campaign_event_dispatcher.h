#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/visuals/forward.h"

namespace game
{

template <class... A>
using CampaignEvent = Event<void(ActiveCampaignData&, A...)>;

// A part of the campaign data. So: events.HeroKilled.Add(Bind<&MyHandler::HeroKilled>(this)), void
// HeroKilled(ActiveCampaignData&, Hero&).
class ActiveCampaignEventDispatcher : public base::Object
{
public:
    bool Active = false; // while false nothing is told, except where marked
    void Update(float elapsed); // once a pass, by the campaign data
    template <auto Method>
    void AddHeroPreKilledListener(std::int32_t priority, base::BoundMethod<Method> listener);
    // (ActiveCampaignData&, Hero&, IEffectSource source, bool canRevive), lowest priority first; who heals the hero
    // ends the chain and saves it.
    template <auto Method>
    void RemoveHeroPreKilledListener(std::int32_t priority, base::BoundMethod<Method> listener);
    // HeroKilled follows only if the hero is still dead.
    void FireHeroPreKilled(Hero&, IEffectSource* source, bool canRevive);

    // --- Party and adventure

    // The party is set up and plays.
    CampaignEvent<> GameStarted;
    void FireGameStarted();
    CampaignEvent<> ActiveDataLoaded;
    void FireActiveDataLoaded();
    // Before the battle is torn down.
    CampaignEvent<> GameControllerPreDeactivate;
    void FireGameControllerPreDeactivate();
    CampaignEvent<> ObjectiveChanged;
    void FireObjectiveChanged();
    // Its objectives.
    CampaignEvent<AdventureDef&> AdventureStatusChanged;
    void FireAdventureStatusChanged(AdventureDef& adventure);
    // A reset begins, also a simulated one.
    CampaignEvent<ResetInfo&> AdventureReset;
    void FireAdventureReset(ResetInfo& resetInfo);
    CampaignEvent<> ResetScreenClosed;
    void FireResetScreenClosed();
    CampaignEvent<> SaveStarted;
    void FireSaveStarted();
    CampaignEvent<> SaveFinished;
    void FireSaveFinished();
    CampaignEvent<SpecialEventHandler&> EventEffectsAdded;
    void FireEventEffectsAdded(SpecialEventHandler& handler);
    CampaignEvent<SpecialEventHandler&> EventEffectsRemoved;
    void FireEventEffectsRemoved(SpecialEventHandler& handler);
    // One of this party.
    CampaignEvent<Symbol> StatChanged;
    void FireStatChanged(Symbol statName);
    CampaignEvent<Quad> AchievementGlobalDPSRecalculated;
    void FireAchievementGlobalDPSRecalculated(Quad amount);
    // None: dropped.
    CampaignEvent<FormationSlot*> ConsoleDragHeroChanged;
    void FireConsoleDragHeroChanged(FormationSlot* dragSlot);
    // Granted at once.
    CampaignEvent<std::int32_t> OnSecondsWorthOfPlay;
    void FireOnSecondsWorthOfPlay(std::int32_t seconds);

    // --- Gold, damage, displayed values

    // The pass's change, not the gold; 0 at the start.
    CampaignEvent<Quad> GoldChanged;
    void FireGoldChanged(Quad amount);
    // The pass's sum.
    CampaignEvent<Quad, bool> GoldGained;
    void FireGoldGained(Quad amount, bool gainedAtCurrentTime);
    CampaignEvent<MonsterDef&, Quad> InstrumentMonsterGoldGained;
    void FireInstrumentMonsterGoldGained(MonsterDef& monsterDef, Quad amount);
    CampaignEvent<Quad> HoardedGoldChanged;
    void FireHoardedGoldChanged(Quad amount);
    // Before the drops appear; their number may be changed.
    CampaignEvent<Quad, std::int32_t&, Vector2> MonsterGold;
    void FireMonsterGold(Quad gold, std::int32_t& numberOfGoobers, Vector2 location);
    CampaignEvent<Hero&, Quad, IEffectSource*> KillingBlowGold;
    void FireKillingBlowGold(Hero& killer, Quad gold, IEffectSource* source);
    CampaignEvent<bool> DPSChanged;
    void FireDPSChanged(bool countUpNumbers);
    CampaignEvent<> AveragedDPSChanged;
    void FireAveragedDPSChanged();
    CampaignEvent<> ModifiedDPSChanged;
    void FireModifiedDPSChanged();
    CampaignEvent<bool> DisplayModifiedDPSChanged;
    void FireDisplayModifiedDPSChanged(bool countUpNumbers);
    CampaignEvent<> StaticDPSChanged;
    void FireStaticDPSChanged();
    // At each single hit and each whole second.
    CampaignEvent<> UltimateDPSChanged;
    void FireUltimateDPSChanged();
    CampaignEvent<bool> PowerScoreChanged;
    void FirePowerScoreChanged(bool countUpNumbers);
    CampaignEvent<std::int32_t> ClickLevelChanged;
    void FireClickLevelChanged(std::int32_t level);
    CampaignEvent<> ClickDamageChanged;
    void FireClickDamageChanged();
    CampaignEvent<> CritChanceChanged;
    void FireCritChanceChanged();
    CampaignEvent<> CritMultiplierChanged;
    void FireCritMultiplierChanged();
    CampaignEvent<> GoldMultiplierChanged;
    void FireGoldMultiplierChanged();
    // All of them, last.
    CampaignEvent<> DisplayValuesUpdated;
    void FireDisplayValuesUpdated();
    // A chain of crit values.
    CampaignEvent<Symbol, IEffectOwner*, Quad> CritChanged;
    void FireCritChanged(Symbol key, IEffectOwner* owner, Quad newPercent);

    // --- Areas, skips, catch-up

    // Not for the first area after loading.
    CampaignEvent<AreaLevel&, AreaLevel&, bool> AreaChanged;
    void FireAreaChanged(AreaLevel& from, AreaLevel& to, bool wasUserAction);
    // Raised by FireAreaChanged, after all listeners of AreaChanged.
    CampaignEvent<AreaLevel&, AreaLevel&, bool> PostAreaChanged;
    // Heroes begin to walk off; not in the catch-up.
    CampaignEvent<AreaLevel&> AreaChangedTransitionStart;
    void FireAreaChangedTransitionStart(AreaLevel& to);
    CampaignEvent<> HeroTransitionOffComplete;
    void FireHeroTransitionOffComplete();
    // They have walked on.
    CampaignEvent<AreaLevel&> AreaChangedTransitionComplete;
    void FireAreaChangedTransitionComplete(AreaLevel& area);
    // Before the heroes are healed.
    CampaignEvent<> AreaChangePreRestoreHeroes;
    void FireAreaChangePreRestoreHeroes();
    CampaignEvent<WeatherType, WeatherChangeSource> AreaWeatherChanged;
    void FireAreaWeatherChanged(WeatherType weather, WeatherChangeSource source);
    // Not in offline mode, but for each area that the catch-up credits.
    CampaignEvent<AreaLevel&> AreaCompleted;
    void FireAreaCompleted(AreaLevel& area);
    // Instead of it in offline mode.
    CampaignEvent<AreaLevel&> AreaCompletedOffline;
    void FireAreaCompletedOffline(AreaLevel& area);
    CampaignEvent<AreaLevel&> AreaFailed;
    void FireAreaFailed(AreaLevel& area);
    // Set, reset or advanced.
    CampaignEvent<AreaLevel&> AreaQuestUpdated;
    void FireAreaQuestUpdated(AreaLevel& area);
    CampaignEvent<AreaLevel&, const std::vector<EffectKey*>&> AreaQuestRequirementsChanged;
    void FireAreaQuestRequirementsChanged(AreaLevel& area, const std::vector<EffectKey*>& sources);
    CampaignEvent<AreaLevel&, const std::vector<EffectKey*>&> AreaQuestRewardsChanged;
    void FireAreaQuestRewardsChanged(AreaLevel& area, const std::vector<EffectKey*>& sources);
    // For each stack used.
    CampaignEvent<AreaSkipSourceFlag, std::int32_t> AreaSkippedWithSource;
    void FireAreaSkippedWithSource(AreaSkipSourceFlag source, std::int32_t area);
    // Raises AreasSkipped too when toLevel is higher.
    CampaignEvent<std::int32_t, std::int32_t, AreaSkipSourceFlag> BonusHighestAreaLevels;
    void FireBonusHighestAreaLevels(std::int32_t fromLevel, std::int32_t toLevel, AreaSkipSourceFlag skipSources);
    CampaignEvent<std::int32_t, std::int32_t, std::int32_t> AreasSkipped;
    void FireAreasSkipped(std::int32_t startArea, std::int32_t endArea, std::int32_t totalAreas);
    CampaignEvent<std::int32_t> BossAreaSkipped;
    void FireBossAreaSkipped(std::int32_t bossLevel);
    CampaignEvent<Goober&> BossLootSackOpened;
    void FireBossLootSackOpened(Goober& sack);
    CampaignEvent<std::int32_t, std::int32_t> OfflineAreaSeconds;
    void FireOfflineAreaSeconds(std::int32_t area, std::int32_t seconds);
    // Once, after the catch-up.
    CampaignEvent<std::int32_t, std::int32_t, std::int32_t> OfflineAreasCompleted;
    void FireOfflineAreasCompleted(std::int32_t startArea, std::int32_t endArea, std::int32_t totalAreas);
    CampaignEvent<std::int32_t, std::int32_t> OfflineSimulatedMonstersKilled;
    void FireOfflineSimulatedMonstersKilled(std::int32_t heroID, std::int32_t monsterCount);
    CampaignEvent<> BackgroundPausedScrolling;
    void FireBackgroundPausedScrolling();
    CampaignEvent<> BackgroundResumedScrolling;
    void FireBackgroundResumedScrolling();

    // --- Monsters

    CampaignEvent<bool, std::int32_t> WaveSpawned;
    void FireWaveSpawned(bool isBossArea, std::int32_t waveUniqueID);
    // Of a wave.
    CampaignEvent<std::int32_t> SimultaneousMonsterSpawned;
    void FireSimultaneousMonsterSpawned(std::int32_t count);
    Event<void(ActiveCampaignData&, IEffectSource*)> AdditionalMonsterSpawned;
    void FireAdditionalMonsterSpawned(IEffectSource* source); // beyond the wave
    // It has walked in; also raises the next two.
    CampaignEvent<Monster&> MonsterSpawned;
    void FireMonsterSpawned(Monster& monster);
    CampaignEvent<> NumMonstersChanged;
    void FireNumMonstersChanged();
    CampaignEvent<Monster&> MonsterPostSpawned;
    void FireMonsterPostSpawned(Monster& monster);
    CampaignEvent<std::int32_t> MonsterOnScreen;
    void FireMonsterOnScreen(std::int32_t countMonstersOnScreen);
    CampaignEvent<Monster&, float, float> MonsterMoved;
    void FireMonsterMoved(Monster& monster, float x, float y);
    CampaignEvent<Monster&> MonsterPushedBack;
    void FireMonsterPushedBack(Monster& monster);
    CampaignEvent<MonsterDef&> MonsterClicked;
    void FireMonsterClicked(MonsterDef& monsterDef);
    // Taken: the health it lost, which is already gone.
    CampaignEvent<Monster&, Quad, Quad, IEffectSource*, MonsterDamageCategory> MonsterDamaged;
    void FireMonsterDamaged(
        Monster& monster, Quad damageDealt, Quad damageTaken, IEffectSource* source, MonsterDamageCategory category);
    CampaignEvent<Quad, Quad, Hero*, HeroAttackInstance*> InstrumentMonsterDamage;
    void FireInstrumentMonsterDamage(Quad attempted, Quad actual, Hero* fromHero, HeroAttackInstance* attack);
    CampaignEvent<Quad, Quad> InstrumentFamiliarClickDamage;
    void FireInstrumentFamiliarClickDamage(Quad attempted, Quad actual);
    CampaignEvent<Monster&, IEffectSource*, MonsterStunState> MonsterStunnedChanged;
    void FireMonsterStunnedChanged(Monster& monster, IEffectSource* source, MonsterStunState state);
    CampaignEvent<Monster&, std::int32_t> MonsterStunStacksChanged;
    void FireMonsterStunStacksChanged(Monster& monster, std::int32_t stunStacks);
    CampaignEvent<Monster&, std::int32_t> MonsterSlowStacksChanged;
    void FireMonsterSlowStacksChanged(Monster& monster, std::int32_t slowStacks);
    CampaignEvent<Monster&, Symbol> MonsterDynamicTagsChanged;
    void FireMonsterDynamicTagsChanged(Monster& monster, Symbol tag);
    // Once a pass, from Update.
    CampaignEvent<> PowerBoostHappened;
    void FirePowerBoostHappened();
    CampaignEvent<> PowerBoostCleared;
    void FirePowerBoostCleared();
    CampaignEvent<IEffectSource*, Monster&, Effect*> GroundAreaEffectAddedToMonster;
    void FireGroundAreaEffectAddedToMonster(IEffectSource* source, Monster& monster, Effect* effect);
    CampaignEvent<IEffectSource*, Monster&, Effect*> GroundAreaEffectRemovedFromMonster;
    void FireGroundAreaEffectRemovedFromMonster(IEffectSource* source, Monster& monster, Effect* effect);
    CampaignEvent<Monster&, const Set<std::int32_t>&> MonsterReverseTaunted;
    void FireMonsterReverseTaunted(Monster& monster, const Set<std::int32_t>& sourceHeroIDs);
    CampaignEvent<Monster&, AttackDef&> PreMonsterAttack;
    void FirePreMonsterAttack(Monster& monster, AttackDef& attack);
    CampaignEvent<Monster&, MonsterSpecialAttackHandler&, Hero*> SpecialAttackCreated;
    void FireSpecialAttackCreated(Monster& monster, MonsterSpecialAttackHandler& attack, Hero* hero);
    CampaignEvent<Monster&, AttackDef&> MonsterAttackEnded;
    void FireMonsterAttackEnded(Monster& monster, AttackDef& attack);
    // First of three.
    CampaignEvent<Monster&, const LastHitInfo&, Quad> PreMonsterKilledPreDeactivate;
    void FirePreMonsterKilledPreDeactivate(Monster& monster, const LastHitInfo& killer, Quad gold);
    // Second; the monster still has place and effects.
    CampaignEvent<Monster&, const LastHitInfo&, Quad> MonsterKilledPreDeactivate;
    void FireMonsterKilledPreDeactivate(Monster& monster, const LastHitInfo& killer, Quad gold);
    // Third; it may be out of play.
    CampaignEvent<Monster&> MonsterKilled;
    void FireMonsterKilled(Monster& monster);
    // The sack will lie where it stands.
    CampaignEvent<Monster&> BossMonsterLootSpawnLocation;
    void FireBossMonsterLootSpawnLocation(Monster& monster);
    // Instead of dying.
    CampaignEvent<Monster&, std::int32_t> MonsterRespawned;
    void FireMonsterRespawned(Monster& monster, std::int32_t respawnIteration);
    CampaignEvent<std::int32_t> MonsterExplosionKills;
    void FireMonsterExplosionKills(std::int32_t numKills);
    CampaignEvent<Monster&, IEffectSource*> DOTKilledMonster;
    void FireDOTKilledMonster(Monster& monster, IEffectSource* source);
    CampaignEvent<Monster&> MonsterPreEffectKeysCleared;
    void FireMonsterPreEffectKeysCleared(Monster& monster);
    // It leaves play, dead or not; raises NumMonstersChanged too.
    CampaignEvent<Monster&> MonsterDeactivated;
    void FireMonsterDeactivated(Monster& monster);

    // --- Attacks

    CampaignEvent<Hero&, HeroAttackInstance&> HeroAttackStarted;
    void FireHeroAttackStarted(Hero& hero, HeroAttackInstance& attack);
    // Instead, for one that runs beside the hero's own.
    CampaignEvent<Hero&, HeroAttackInstance&> HeroAsyncAttackStarted;
    void FireHeroAsyncAttackStarted(Hero& hero, HeroAttackInstance& attack);
    // Before animation and hits.
    CampaignEvent<Hero&, HeroAttackInstance&> HeroAttackDamageCalculated;
    void FireHeroAttackDamageCalculated(Hero& hero, HeroAttackInstance& attack);
    CampaignEvent<Hero&, AttackFailReason> HeroAttackFailed;
    void FireHeroAttackFailed(Hero& hero, AttackFailReason reason);
    // Damage may be changed.
    CampaignEvent<Hero&, Monster&, HeroAttackInstance&, Quad&, HitType> PreAttemptingMonsterHit;
    void FirePreAttemptingMonsterHit(
        Hero& hero, Monster& monster, HeroAttackInstance& attack, Quad& damage, HitType hitType);
    CampaignEvent<Hero&, Monster&, HeroAttackInstance&, Quad> AttemptingMonsterHit;
    void FireAttemptingMonsterHit(Hero& hero, Monster& monster, HeroAttackInstance& attack, Quad damage);
    CampaignEvent<Hero&, Monster&, HeroAttackInstance&, const DamageResult&> AttemptedMonsterHit;
    void FireAttemptedMonsterHit(Hero& hero, Monster& monster, HeroAttackInstance& attack, const DamageResult& result);
    CampaignEvent<Hero&, Monster&, HeroAttackInstance&> MonsterMissed;
    void FireMonsterMissed(Hero& hero, Monster& monster, HeroAttackInstance& attack);
    CampaignEvent<HeroAttackInstance&, MonsterTarget&, Quad> HeroAttackSingleHit;
    void FireHeroAttackSingleHit(HeroAttackInstance& attack, MonsterTarget& target, Quad damage);
    CampaignEvent<Hero&, HeroAttackInstance&> HeroAttackEnded;
    void FireHeroAttackEnded(Hero& hero, HeroAttackInstance& attack);
    CampaignEvent<Hero&, HeroAttackInstance&> HeroAsyncAttackEnded;
    void FireHeroAsyncAttackEnded(Hero& hero, HeroAttackInstance& attack);
    CampaignEvent<Hero&, HeroAttackInstance&> InstrumentHeroAttackEnded;
    void FireInstrumentHeroAttackEnded(Hero& hero, HeroAttackInstance& attack);
    // The base attack.
    CampaignEvent<Hero&, AttackDef*> HeroAttackChanged;
    void FireHeroAttackChanged(Hero& hero, AttackDef* attack);
    // Its cooldown.
    CampaignEvent<Hero&, AttackDef*> HeroAttackTimeChanged;
    void FireHeroAttackTimeChanged(Hero& hero, AttackDef* attack);
    // None: removed.
    CampaignEvent<Hero&, AttackDef*> HeroUltimateAttackChanged;
    void FireHeroUltimateAttackChanged(Hero& hero, AttackDef* attack);
    CampaignEvent<Hero&, AttackDef*> HeroUltimateAttackTimerChanged;
    void FireHeroUltimateAttackTimerChanged(Hero& hero, AttackDef* attack);
    CampaignEvent<Hero&> HeroAttacksEnabledChanged;
    void FireHeroAttacksEnabledChanged(Hero& hero);
    CampaignEvent<AttackDef&, std::int32_t> RandomOrbStackCount;
    void FireRandomOrbStackCount(AttackDef& attack, std::int32_t count);
    CampaignEvent<Hero&, Monster&, AttackDef&> HeroAttackedPreDamage;
    void FireHeroAttackedPreDamage(Hero& hero, Monster& monster, AttackDef& attack);
    // Damaged already.
    CampaignEvent<Hero&, Monster&, AttackDef&, const CritInstance&> HeroAttacked;
    void FireHeroAttacked(Hero& hero, Monster& monster, AttackDef& attack, const CritInstance& crit);
    CampaignEvent<Hero*, FormationSlot&, std::int32_t, AttackingMonsterChangeType> NumAttackersChanged;
    void FireNumAttackersChanged(
        Hero* hero, FormationSlot& slot, std::int32_t numAttackers, AttackingMonsterChangeType type);
    // Monsters that have reached the formation.
    CampaignEvent<std::int32_t> FormationAttackersChanged;
    void FireFormationAttackersChanged(std::int32_t numAttackers);

    // --- Heroes

    CampaignEvent<Hero&> HeroKilled;
    void FireHeroKilled(Hero& hero);
    CampaignEvent<> AllHeroesKilled;
    void FireAllHeroesKilled();
    CampaignEvent<Hero&> HeroReplacedByEscort;
    void FireHeroReplacedByEscort(Hero& hero);
    CampaignEvent<Hero&> HeroAppearsDeadChanged;
    void FireHeroAppearsDeadChanged(Hero& hero);
    CampaignEvent<Hero&> HeroRevived;
    void FireHeroRevived(Hero& hero);
    CampaignEvent<Hero&, Hero&> HeroRevivedWithHealthTransfer;
    void FireHeroRevivedWithHealthTransfer(Hero& reviver, Hero& revived);
    // Real: what the health changed.
    CampaignEvent<Hero&, double, double> HeroHealed;
    void FireHeroHealed(Hero& hero, double amount, double realAmount);
    CampaignEvent<Hero&, double, double, Hero&> HealApplied;
    void FireHealApplied(Hero& fromHero, double amount, double realAmount, Hero& toHero);
    // A death comes later.
    CampaignEvent<Hero&, double, double> HeroDamaged;
    void FireHeroDamaged(Hero& hero, double amount, double realAmount);
    CampaignEvent<Hero&, IEffectSource*, HeroDamageType, double, double> FixedIncomingHeroDamageReduced;
    void FireFixedIncomingHeroDamageReduced(Hero& hero, IEffectSource* damageSource, HeroDamageType damageType,
        double damageModDiff, double finalDamageMod);
    CampaignEvent<IEffectSource*, Hero&, double> HeroGaveTemporaryHP;
    void FireHeroGaveTemporaryHP(IEffectSource* source, Hero& toHero, double amount);
    CampaignEvent<Hero&> HeroHealthChanged;
    void FireHeroHealthChanged(Hero& hero);
    CampaignEvent<Hero&> HeroMaxHealthChanged;
    void FireHeroMaxHealthChanged(Hero& hero);
    // None: of several.
    CampaignEvent<Hero*> HeroOverwhelmThresholdChanged;
    void FireHeroOverwhelmThresholdChanged(Hero* hero);
    CampaignEvent<Hero&, bool> HeroOverwhelmedChanged;
    void FireHeroOverwhelmedChanged(Hero& hero, bool overwhelmed);
    CampaignEvent<Hero&> HeroBenched;
    void FireHeroBenched(Hero& hero);
    CampaignEvent<Hero&> HeroUnbenched;
    void FireHeroUnbenched(Hero& hero);
    CampaignEvent<Hero&> HeroSkinChanged;
    void FireHeroSkinChanged(Hero& hero);
    CampaignEvent<Hero&> HeroNameChanged;
    void FireHeroNameChanged(Hero& hero);
    CampaignEvent<Hero&> HeroTagsChanged;
    void FireHeroTagsChanged(Hero& hero);
    // Its items' levels.
    CampaignEvent<Hero&> HeroEnchanted;
    void FireHeroEnchanted(Hero& hero);
    CampaignEvent<Hero&, LootDef&, std::int32_t> ItemLevelsGained;
    void FireItemLevelsGained(Hero& hero, LootDef& loot, std::int32_t levelsGained);
    // Gained.
    CampaignEvent<Hero&, std::int32_t> HeroLeveled;
    void FireHeroLeveled(Hero& hero, std::int32_t levels);
    CampaignEvent<Hero&, std::int32_t> HeroLevelChanged;
    void FireHeroLevelChanged(Hero& hero, std::int32_t newLevel);
    // What one click buys; −1: as the bottom bar says.
    CampaignEvent<std::int32_t> HeroLevelAmount;
    void FireHeroLevelAmount(std::int32_t levelAmount);
    CampaignEvent<> MaxHeroLevelChanged;
    void FireMaxHeroLevelChanged();
    CampaignEvent<bool> LevelToNextUpgradePressed;
    void FireLevelToNextUpgradePressed(bool buyUpgrade);
    // Or locked again.
    CampaignEvent<UpgradeDef&> UpgradeUnlocked;
    void FireUpgradeUnlocked(UpgradeDef& upgrade);
    CampaignEvent<UpgradeDef&> UpgradePurchased;
    void FireUpgradePurchased(UpgradeDef& upgrade);
    // Or given back.
    CampaignEvent<Hero&, UpgradeDef&> HeroUpgradeAdded;
    void FireHeroUpgradeAdded(Hero& hero, UpgradeDef& upgrade);
    CampaignEvent<Hero&, const std::vector<UpgradeDef*>&> ReSpecBuffUsed;
    void FireReSpecBuffUsed(Hero& hero, const std::vector<UpgradeDef*>& previouslyChosenSpecs);
    CampaignEvent<const std::vector<Hero*>&> AvailableHeroesChanged;
    void FireAvailableHeroesChanged(const std::vector<Hero*>& heroes);

    // --- Formation

    CampaignEvent<Hero&> FormationHeroClicked;
    void FireFormationHeroClicked(Hero& hero);
    // Its slot moved on the screen, also while dragged.
    CampaignEvent<Hero&> FormationHeroSlotMoved;
    void FireFormationHeroSlotMoved(Hero& hero);
    // Raised by FireHeroSlotChanged(Hero&, FormationSlot from, FormationSlot to), with the next two.
    CampaignEvent<Hero&> HeroSlotChanged;
    void FireHeroSlotChanged(Hero&, FormationSlot* from, FormationSlot* to);
    CampaignEvent<Hero&, FormationSlot*, FormationSlot*> HeroSlotChangedFromTo;
    void FireHeroSlotChangedFromTo(Hero& hero, FormationSlot* from, FormationSlot* to);
    // Once a pass for each hero, from Update.
    CampaignEvent<Hero&> Stats_HeroSlotChanged;
    void FireStats_HeroSlotChanged(Hero& hero);
    CampaignEvent<Hero&, Effect&> ActivePositionalAbilityAdded;
    void FireActivePositionalAbilityAdded(Hero& hero, Effect& parentEffect);
    CampaignEvent<Hero&, Effect&> ActivePositionalAbilityRemoved;
    void FireActivePositionalAbilityRemoved(Hero& hero, Effect& parentEffect);
    CampaignEvent<Familiar*> FamiliarsChanged;
    void FireFamiliarsChanged(Familiar* familiar);

    // --- Effects

    CampaignEvent<EffectKey&, EffectChangedType> EffectKeyChanged;
    void FireEffectKeyChanged(EffectKey& key, EffectChangedType type);
    CampaignEvent<EffectKeyHandler&> EffectKeyHandlerApplied;
    void FireEffectKeyHandlerApplied(EffectKeyHandler& handler);
    CampaignEvent<EffectKeyHandler&> EffectKeyHandlerUnapplied;
    void FireEffectKeyHandlerUnapplied(EffectKeyHandler& handler);
    CampaignEvent<Effect&> FormationAbilityActivated;
    void FireFormationAbilityActivated(Effect& effect);
    CampaignEvent<Effect&> FormationAbilityDeactivated;
    void FireFormationAbilityDeactivated(Effect& effect);
    CampaignEvent<Effect&> FormationAbilityTargetsChanged;
    void FireFormationAbilityTargetsChanged(Effect& ability);
    CampaignEvent<Effect&> FormationAbilityEffectScaleChanged;
    void FireFormationAbilityEffectScaleChanged(Effect& ability);
    // Its description.
    CampaignEvent<Effect&> FormationAbilityBonusChanged;
    void FireFormationAbilityBonusChanged(Effect& ability);
    CampaignEvent<EffectStacks&> FormationAbilityStacksChanged;
    void FireFormationAbilityStacksChanged(EffectStacks& stacks);
    CampaignEvent<EffectStacks&> FormationAbilityStacksMaxed;
    void FireFormationAbilityStacksMaxed(EffectStacks& stacks);
    CampaignEvent<EffectStacks&, double> EffectStacksChanged;
    void FireEffectStacksChanged(EffectStacks& stacks, double change);
    CampaignEvent<Effect&, std::int32_t> EffectTriggerTriggered;
    void FireEffectTriggerTriggered(Effect& ability, std::int32_t count);
    // To stack triggers of that name.
    CampaignEvent<Symbol, std::int32_t> BroadcastStacks;
    void FireBroadcastStacks(Symbol broadcastName, std::int32_t stackCount);
    CampaignEvent<Effect&> TrackedEffectActivated;
    void FireTrackedEffectActivated(Effect& effect);
    CampaignEvent<Effect&> TrackedEffectDeactivated;
    void FireTrackedEffectDeactivated(Effect& effect);
    CampaignEvent<Effect&> EffectDataChanged;
    void FireEffectDataChanged(Effect& effect);
    CampaignEvent<IEffectSource*, Hero&> NewHeroUnderDuplicateFormationAbilities;
    void FireNewHeroUnderDuplicateFormationAbilities(IEffectSource* source, Hero& hero);
    CampaignEvent<std::int32_t> ThingsTransformed;
    void FireThingsTransformed(std::int32_t thingCount);

    // --- Distractions and drops

    CampaignEvent<Distraction&> DistractionSpawned;
    void FireDistractionSpawned(Distraction& distraction);
    CampaignEvent<Distraction&> DistractionClicked;
    void FireDistractionClicked(Distraction& distraction);
    CampaignEvent<Distraction&> DistractionRemoved;
    void FireDistractionRemoved(Distraction& distraction);
    CampaignEvent<GooberPayload&> GooberCollected;
    void FireGooberCollected(GooberPayload& payload);
    CampaignEvent<std::int32_t, LootSourceType> GemGooberCollected;
    void FireGemGooberCollected(std::int32_t amount, LootSourceType source);
    CampaignEvent<> TimeGatePieceGooberCollected;
    void FireTimeGatePieceGooberCollected();

    // --- Abilities of single heroes

    CampaignEvent<std::int32_t> DoritheUltHits;
    void FireDoritheUltHits(std::int32_t hits);
    CampaignEvent<bool> YembraWeretiger;
    void FireYembraWeretiger(bool isWeretiger);
    CampaignEvent<std::int32_t> FeswickExtraAttacks;
    void FireFeswickExtraAttacks(std::int32_t attacks);
    CampaignEvent<> BratheHexedUniqueMonster;
    void FireBratheHexedUniqueMonster();
    CampaignEvent<Hero&> GharvoRapidStrikeTriggered;
    void FireGharvoRapidStrikeTriggered(Hero& hero);
    CampaignEvent<std::int32_t> GharvoMarkedEnemiesCountChanged;
    void FireGharvoMarkedEnemiesCountChanged(std::int32_t count);
    CampaignEvent<> DavrienneMarkedForDeathOrStunnedChanged;
    void FireDavrienneMarkedForDeathOrStunnedChanged();
    CampaignEvent<Monster&, Effect&> DavrienneMarkedMonster;
    void FireDavrienneMarkedMonster(Monster& monster, Effect& markDebuff);
    CampaignEvent<Monster&, Effect&> DavrienneUnmarkedMonster;
    void FireDavrienneUnmarkedMonster(Monster& monster, Effect& markDebuff);
    CampaignEvent<Monster&, std::int32_t> DavrienneGrievousWoundsStackCountChanged;
    void FireDavrienneGrievousWoundsStackCountChanged(Monster& monster, std::int32_t stackCount);
    CampaignEvent<> TumbekLifelongEnemiesUpdated;
    void FireTumbekLifelongEnemiesUpdated();
    CampaignEvent<std::int32_t> KiExplosionHits;
    void FireKiExplosionHits(std::int32_t hits);
    CampaignEvent<> PaidUpFrontUpdated;
    void FirePaidUpFrontUpdated();
    CampaignEvent<std::int32_t> TazraniImpSummoned;
    void FireTazraniImpSummoned(std::int32_t imp);
    CampaignEvent<std::int32_t> TazraniImpUnsummoned;
    void FireTazraniImpUnsummoned(std::int32_t imp);
    CampaignEvent<> OmbriscaReserveSporesChanged;
    void FireOmbriscaReserveSporesChanged();
    CampaignEvent<> OmbriscaSporesUsedChanged;
    void FireOmbriscaSporesUsedChanged();
    CampaignEvent<> NumValdrunsOfFessaliChanged;
    void FireNumValdrunsOfFessaliChanged();
    CampaignEvent<> NumZealotStacksChanged;
    void FireNumZealotStacksChanged();
    CampaignEvent<> TarvuSteelbonesChanged;
    void FireTarvuSteelbonesChanged();
    CampaignEvent<> SylvathProtectedKilled;
    void FireSylvathProtectedKilled();
    CampaignEvent<> SylvathBattleRageEnded;
    void FireSylvathBattleRageEnded();
    CampaignEvent<> ZelkaMonsterPartsChanged;
    void FireZelkaMonsterPartsChanged();
    CampaignEvent<Hero&, std::int32_t, std::int32_t> OneHeroIsManyHeroesPreSwitch;
    void FireOneHeroIsManyHeroesPreSwitch(Hero& hero, std::int32_t fromHeroIndex, std::int32_t toHeroIndex);
    CampaignEvent<Hero&, std::int32_t, std::int32_t> OneHeroIsManyHeroesPostSwitch;
    void FireOneHeroIsManyHeroesPostSwitch(Hero& hero, std::int32_t fromHeroIndex, std::int32_t toHeroIndex);
    CampaignEvent<> VelmiraTotalGivenPortentAmountChanged;
    void FireVelmiraTotalGivenPortentAmountChanged();
    CampaignEvent<EffectKeyHandler&, const std::vector<FormationSlot*>&> RosmerinaSocialiteBuffTargetsChanged;
    void FireRosmerinaSocialiteBuffTargetsChanged(
        EffectKeyHandler& handler, const std::vector<FormationSlot*>& targetSlots);
    CampaignEvent<> DevrinnaUltimateUsed;
    void FireDevrinnaUltimateUsed();
    CampaignEvent<> DevrinnaUltimateEnded;
    void FireDevrinnaUltimateEnded();
    CampaignEvent<> DulverSpiritAttackEnded;
    void FireDulverSpiritAttackEnded();
    CampaignEvent<> OsselMinuteMeteorCast;
    void FireOsselMinuteMeteorCast();
    CampaignEvent<Hero&> TeshkaZombieBodyguardDamageAbsorbed;
    void FireTeshkaZombieBodyguardDamageAbsorbed(Hero& target);
    CampaignEvent<std::int32_t, Vector2, float> OphriWildMagicEffectStarted;
    void FireOphriWildMagicEffectStarted(std::int32_t effectKeyIndex, Vector2 position, float duration);
    CampaignEvent<std::int32_t, Vector2, float> OphriWildMagicEffectRestarted;
    void FireOphriWildMagicEffectRestarted(std::int32_t effectKeyIndex, Vector2 position, float duration);
    CampaignEvent<std::int32_t> OphriWildMagicEffectEnded;
    void FireOphriWildMagicEffectEnded(std::int32_t effectKeyIndex);
    // A request to the graphic.
    CampaignEvent<QueniraGraphicState, bool> SetQueniraGraphicState;
    void FireSetQueniraGraphicState(QueniraGraphicState flags, bool set);
    CampaignEvent<QueniraGraphicState, QueniraGraphicState> QueniraGraphicStateUpdated;
    void FireQueniraGraphicStateUpdated(QueniraGraphicState oldState, QueniraGraphicState newState);
    CampaignEvent<std::int32_t> VorzakZombieCountChanged;
    void FireVorzakZombieCountChanged(std::int32_t count);
    CampaignEvent<float> VorzakZhervakkothsSymbolSummoned;
    void FireVorzakZhervakkothsSymbolSummoned(float duration);
    CampaignEvent<std::int32_t> TrabaskinFavoredFoeCountChanged;
    void FireTrabaskinFavoredFoeCountChanged(std::int32_t count);
    CampaignEvent<std::uint64_t> TrabaskinFavoredFoeScanned;
    void FireTrabaskinFavoredFoeScanned(std::uint64_t packedTags);
    CampaignEvent<> QuinnavelUltPowerup;
    void FireQuinnavelUltPowerup();
    CampaignEvent<> VoshkaiUltTransform;
    void FireVoshkaiUltTransform();
    CampaignEvent<Monster&, std::int32_t> VoshkaiUltMonsterDebuffed;
    void FireVoshkaiUltMonsterDebuffed(Monster& monster, std::int32_t stars);
    CampaignEvent<> VelthornaUltImmunity;
    void FireVelthornaUltImmunity();
    CampaignEvent<> VorrissaSoulCoinPowerup;
    void FireVorrissaSoulCoinPowerup();
    CampaignEvent<bool> VorrissaSoulCoinChanged;
    void FireVorrissaSoulCoinChanged(bool isSoulCoinActive);
    CampaignEvent<TransformType> VorthaneTransformed;
    void FireVorthaneTransformed(TransformType transformType);
    CampaignEvent<> VorthaneGrevauntResurrectionCasted;
    void FireVorthaneGrevauntResurrectionCasted();
    CampaignEvent<Symbol, Vector2> PDGenericProjectileMoveComplete;
    void FirePDGenericProjectileMoveComplete(Symbol name, Vector2 position);
};

}
