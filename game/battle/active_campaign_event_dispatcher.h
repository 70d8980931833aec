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

// Tells what happens in a party's battle. A field of its campaign data. Listeners get the campaign data first and may
// take fewer arguments:
//
//     events.HeroKilled.Add(Bind<&MyHandler::HeroKilled>(this));
//     void HeroKilled(ActiveCampaignData&, Hero&);
//
// Each event stands before the method that raises it; the method names the arguments. Listeners are called at once, in
// the order of subscribing.
//
// Its sources are split: active_campaign_event_dispatcher.cpp (party, gold, areas) and
// active_campaign_monster_events.cpp, active_campaign_hero_events.cpp and active_campaign_ability_events.cpp.
class ActiveCampaignEventDispatcher : public base::Object
{
public:
    explicit ActiveCampaignEventDispatcher(ActiveCampaignData&);

    // While false nothing is told but ObjectiveChanged, AdventureReset and ResetScreenClosed.
    bool Active = true;
    void Update(float elapsed); // once a pass: raises the events that are collected

    // A hero is about to die. Listeners are called by priority, the lowest first, with (ActiveCampaignData&, Hero&,
    // IEffectSource*, bool canRevive). Whoever heals the hero saves it: the others aren't asked, and HeroKilled doesn't
    // follow.
    using HeroPreKilledListener = Callback<void(ActiveCampaignData&, Hero&, IEffectSource*, bool canRevive)>;
    void AddHeroPreKilledListener(std::int32_t priority, HeroPreKilledListener);
    void RemoveHeroPreKilledListener(std::int32_t priority, const HeroPreKilledListener&);
    void FireHeroPreKilled(Hero&, IEffectSource*, bool canRevive);

    // --- Party and adventure

    // The party is set up and begins to play.
    CampaignEvent<> GameStarted;
    void FireGameStarted();
    CampaignEvent<> ActiveDataLoaded;
    void FireActiveDataLoaded();
    // The battle is about to be torn down.
    CampaignEvent<> GameControllerPreDeactivate;
    void FireGameControllerPreDeactivate();
    CampaignEvent<> ObjectiveChanged;
    void FireObjectiveChanged();
    // An objective of the adventure has changed.
    CampaignEvent<AdventureDef&> AdventureStatusChanged;
    void FireAdventureStatusChanged(AdventureDef& adventure);
    // A reset begins, or a simulated one.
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
    // Only the party's own statistics.
    CampaignEvent<Symbol> StatChanged;
    void FireStatChanged(Symbol statName);
    CampaignEvent<Quad> AchievementGlobalDPSRecalculated;
    void FireAchievementGlobalDPSRecalculated(Quad amount);
    // None when the hero was dropped.
    CampaignEvent<FormationSlot*> ConsoleDragHeroChanged;
    void FireConsoleDragHeroChanged(FormationSlot* dragSlot);
    // So many seconds of play were granted at once.
    CampaignEvent<std::int32_t> OnSecondsWorthOfPlay;
    void FireOnSecondsWorthOfPlay(std::int32_t seconds);

    // --- Gold, damage, displayed values

    // Once a pass, with the change. 0 when the party starts.
    CampaignEvent<Quad> GoldChanged;
    void FireGoldChanged(Quad amount);
    // Once a pass, with the sum.
    CampaignEvent<Quad, bool> GoldGained;
    void FireGoldGained(Quad amount, bool gainedAtCurrentTime);
    CampaignEvent<MonsterDef&, Quad> InstrumentMonsterGoldGained;
    void FireInstrumentMonsterGoldGained(MonsterDef& monsterDef, Quad amount);
    CampaignEvent<Quad> HoardedGoldChanged;
    void FireHoardedGoldChanged(Quad amount);
    // Before the drops appear. A listener may change their number.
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
    // At each hit of an ultimate and each whole second.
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
    // After all events of values that are shown.
    CampaignEvent<> DisplayValuesUpdated;
    void FireDisplayValuesUpdated();
    // `key` is the value chain.
    CampaignEvent<Symbol, IEffectOwner*, Quad> CritChanged;
    void FireCritChanged(Symbol key, IEffectOwner* owner, Quad newPercent);

    // --- Areas, skips, catch-up

    // Not raised for the first area after loading.
    CampaignEvent<AreaLevel&, AreaLevel&, bool> AreaChanged;
    void FireAreaChanged(AreaLevel& from, AreaLevel& to, bool wasUserAction);
    // FireAreaChanged raises it after AreaChanged.
    CampaignEvent<AreaLevel&, AreaLevel&, bool> PostAreaChanged;
    // The heroes begin to walk off. Not raised in the catch-up.
    CampaignEvent<AreaLevel&> AreaChangedTransitionStart;
    void FireAreaChangedTransitionStart(AreaLevel& to);
    CampaignEvent<> HeroTransitionOffComplete;
    void FireHeroTransitionOffComplete();
    // The heroes have walked on.
    CampaignEvent<AreaLevel&> AreaChangedTransitionComplete;
    void FireAreaChangedTransitionComplete(AreaLevel& area);
    // The heroes are about to be healed.
    CampaignEvent<> AreaChangePreRestoreHeroes;
    void FireAreaChangePreRestoreHeroes();
    CampaignEvent<WeatherType, WeatherChangeSource> AreaWeatherChanged;
    void FireAreaWeatherChanged(WeatherType weather, WeatherChangeSource source);
    // In offline mode it is raised only once, at the end of the catch-up, for its last area.
    CampaignEvent<AreaLevel&> AreaCompleted;
    void FireAreaCompleted(AreaLevel& area);
    // Raised instead of AreaCompleted in offline mode.
    CampaignEvent<AreaLevel&> AreaCompletedOffline;
    void FireAreaCompletedOffline(AreaLevel& area);
    CampaignEvent<AreaLevel&> AreaFailed;
    void FireAreaFailed(AreaLevel& area);
    // The area's quest was set, was reset or has advanced.
    CampaignEvent<AreaLevel&> AreaQuestUpdated;
    void FireAreaQuestUpdated(AreaLevel& area);
    CampaignEvent<AreaLevel&, const std::vector<EffectKey*>&> AreaQuestRequirementsChanged;
    void FireAreaQuestRequirementsChanged(AreaLevel& area, const std::vector<EffectKey*>& sources);
    CampaignEvent<AreaLevel&, const std::vector<EffectKey*>&> AreaQuestRewardsChanged;
    void FireAreaQuestRewardsChanged(AreaLevel& area, const std::vector<EffectKey*>& sources);
    // Once for each stack that was used.
    CampaignEvent<AreaSkipSourceFlag, std::int32_t> AreaSkippedWithSource;
    void FireAreaSkippedWithSource(AreaSkipSourceFlag source, std::int32_t area);
    // Raises AreasSkipped too if toLevel is the higher one.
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
    // Once, at the end of the catch-up.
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
    // How many monsters of a wave came together.
    CampaignEvent<std::int32_t> SimultaneousMonsterSpawned;
    void FireSimultaneousMonsterSpawned(std::int32_t count);
    Event<void(ActiveCampaignData&, IEffectSource*)> AdditionalMonsterSpawned;
    void FireAdditionalMonsterSpawned(IEffectSource* source); // beyond the wave
    // The monster has walked in. FireMonsterSpawned raises NumMonstersChanged and MonsterPostSpawned as well.
    CampaignEvent<Monster&> MonsterSpawned;
    void FireMonsterSpawned(Monster& monster);
    CampaignEvent<> NumMonstersChanged;
    CampaignEvent<Monster&> MonsterPostSpawned;
    CampaignEvent<std::int32_t> MonsterOnScreen;
    void FireMonsterOnScreen(std::int32_t countMonstersOnScreen);
    CampaignEvent<Monster&, float, float> MonsterMoved;
    void FireMonsterMoved(Monster& monster, float x, float y);
    CampaignEvent<Monster&> MonsterPushedBack;
    void FireMonsterPushedBack(Monster& monster);
    CampaignEvent<MonsterDef&> MonsterClicked;
    void FireMonsterClicked(MonsterDef& monsterDef);
    // `damageTaken` is the health that the monster has lost.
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
    // Once a pass.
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
    // A monster dies: the first of three events.
    CampaignEvent<Monster&, const LastHitInfo&, Quad> PreMonsterKilledPreDeactivate;
    void FirePreMonsterKilledPreDeactivate(Monster& monster, const LastHitInfo& killer, Quad gold);
    // The second: the monster still has its place and its effects.
    CampaignEvent<Monster&, const LastHitInfo&, Quad> MonsterKilledPreDeactivate;
    void FireMonsterKilledPreDeactivate(Monster& monster, const LastHitInfo& killer, Quad gold);
    // The third: the monster may be out of play already.
    CampaignEvent<Monster&> MonsterKilled;
    void FireMonsterKilled(Monster& monster);
    // The loot sack will lie where this monster stands.
    CampaignEvent<Monster&> BossMonsterLootSpawnLocation;
    void FireBossMonsterLootSpawnLocation(Monster& monster);
    // Raised instead of the events of its death.
    CampaignEvent<Monster&, std::int32_t> MonsterRespawned;
    void FireMonsterRespawned(Monster& monster, std::int32_t respawnIteration);
    CampaignEvent<std::int32_t> MonsterExplosionKills;
    void FireMonsterExplosionKills(std::int32_t numKills);
    CampaignEvent<Monster&, IEffectSource*> DOTKilledMonster;
    void FireDOTKilledMonster(Monster& monster, IEffectSource* source);
    CampaignEvent<Monster&> MonsterPreEffectKeysCleared;
    void FireMonsterPreEffectKeysCleared(Monster& monster);
    // The monster leaves play, dead or not. Raises NumMonstersChanged as well.
    CampaignEvent<Monster&> MonsterDeactivated;
    void FireMonsterDeactivated(Monster& monster);

    // --- Attacks

    CampaignEvent<Hero&, HeroAttackInstance&> HeroAttackStarted;
    void FireHeroAttackStarted(Hero& hero, HeroAttackInstance& attack);
    // Raised instead of HeroAttackStarted for an attack that runs beside the hero's own.
    CampaignEvent<Hero&, HeroAttackInstance&> HeroAsyncAttackStarted;
    void FireHeroAsyncAttackStarted(Hero& hero, HeroAttackInstance& attack);
    // Before the animation and the hits.
    CampaignEvent<Hero&, HeroAttackInstance&> HeroAttackDamageCalculated;
    void FireHeroAttackDamageCalculated(Hero& hero, HeroAttackInstance& attack);
    CampaignEvent<Hero&, AttackFailReason> HeroAttackFailed;
    void FireHeroAttackFailed(Hero& hero, AttackFailReason reason);
    // Listeners may change the damage.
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
    // The hero has another base attack.
    CampaignEvent<Hero&, AttackDef*> HeroAttackChanged;
    void FireHeroAttackChanged(Hero& hero, AttackDef* attack);
    // The cooldown of the base attack has changed.
    CampaignEvent<Hero&, AttackDef*> HeroAttackTimeChanged;
    void FireHeroAttackTimeChanged(Hero& hero, AttackDef* attack);
    // None when the hero has lost its ultimate.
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
    // A monster has attacked the hero; the damage is dealt.
    CampaignEvent<Hero&, Monster&, AttackDef&, const CritInstance&> HeroAttacked;
    void FireHeroAttacked(Hero& hero, Monster& monster, AttackDef& attack, const CritInstance& crit);
    CampaignEvent<Hero*, FormationSlot&, std::int32_t, AttackingMonsterChangeType> NumAttackersChanged;
    void FireNumAttackersChanged(
        Hero* hero, FormationSlot& slot, std::int32_t numAttackers, AttackingMonsterChangeType type);
    // How many monsters have reached the formation.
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
    // `realAmount` is the change of the health.
    CampaignEvent<Hero&, double, double> HeroHealed;
    void FireHeroHealed(Hero& hero, double amount, double realAmount);
    CampaignEvent<Hero&, double, double, Hero&> HealApplied;
    void FireHealApplied(Hero& fromHero, double amount, double realAmount, Hero& toHero);
    // If the hero dies of it, HeroKilled follows.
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
    // None when it concerns several heroes.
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
    // The level of one of the hero's items has changed.
    CampaignEvent<Hero&> HeroEnchanted;
    void FireHeroEnchanted(Hero& hero);
    CampaignEvent<Hero&, LootDef&, std::int32_t> ItemLevelsGained;
    void FireItemLevelsGained(Hero& hero, LootDef& loot, std::int32_t levelsGained);
    // `levels` were gained.
    CampaignEvent<Hero&, std::int32_t> HeroLeveled;
    void FireHeroLeveled(Hero& hero, std::int32_t levels);
    CampaignEvent<Hero&, std::int32_t> HeroLevelChanged;
    void FireHeroLevelChanged(Hero& hero, std::int32_t newLevel);
    // How many levels one click buys; −1: as the bottom bar says.
    CampaignEvent<std::int32_t> HeroLevelAmount;
    void FireHeroLevelAmount(std::int32_t levelAmount);
    CampaignEvent<> MaxHeroLevelChanged;
    void FireMaxHeroLevelChanged();
    CampaignEvent<bool> LevelToNextUpgradePressed;
    void FireLevelToNextUpgradePressed(bool buyUpgrade);
    // The upgrade was unlocked or locked again.
    CampaignEvent<UpgradeDef&> UpgradeUnlocked;
    void FireUpgradeUnlocked(UpgradeDef& upgrade);
    CampaignEvent<UpgradeDef&> UpgradePurchased;
    void FireUpgradePurchased(UpgradeDef& upgrade);
    // The upgrade was added or taken back.
    CampaignEvent<Hero&, UpgradeDef&> HeroUpgradeAdded;
    void FireHeroUpgradeAdded(Hero& hero, UpgradeDef& upgrade);
    CampaignEvent<Hero&, const std::vector<UpgradeDef*>&> ReSpecBuffUsed;
    void FireReSpecBuffUsed(Hero& hero, const std::vector<UpgradeDef*>& previouslyChosenSpecs);
    CampaignEvent<const std::vector<Hero*>&> AvailableHeroesChanged;
    void FireAvailableHeroesChanged(const std::vector<Hero*>& heroes);

    // --- Formation

    CampaignEvent<Hero&> FormationHeroClicked;
    void FireFormationHeroClicked(Hero& hero);
    // The hero's slot has moved on the screen, by dragging for example.
    CampaignEvent<Hero&> FormationHeroSlotMoved;
    void FireFormationHeroSlotMoved(Hero& hero);
    // The hero stands on another slot, or on none. FireHeroSlotChanged raises HeroSlotChangedFromTo as well.
    CampaignEvent<Hero&> HeroSlotChanged;
    void FireHeroSlotChanged(Hero&, FormationSlot* from, FormationSlot* to);
    CampaignEvent<Hero&, FormationSlot*, FormationSlot*> HeroSlotChangedFromTo;
    // Once a pass for each hero.
    CampaignEvent<Hero&> Stats_HeroSlotChanged;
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
    // The bonus in the ability's description has changed.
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
    // For stack triggers that wait for that name.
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
    // Asks the hero's figure to change.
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

private:
    template <class Event, class... A>
    void Raise(const Event& event, A&&... arguments)
    {
        if (Active)
            event(activeCampaign, std::forward<A>(arguments)...);
    }

    ActiveCampaignData& activeCampaign; // its owner
    std::vector<std::pair<std::int32_t, HeroPreKilledListener>> heroPreKilled; // by priority
    Set<Weak<Hero>> movedHeroes; // since the last Update
    bool powerBoostHappened = false; // since the last Update
    bool powerBoostCleared = false; // since the last Update
};

}
